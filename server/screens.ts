// Every screen that the app's definitions export, by its name.
import { documents } from '../src/documents'
import type { Screens } from './documents/kinds'

const files = await Promise.all(Object.values(documents).map(load => load()))
export const screens: Screens = Object.fromEntries(
  files.flatMap(file => Object.entries(file)).filter(([, value]) => Object(value).screen),
)
