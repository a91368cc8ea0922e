// Every screen that the app's definitions export, by its name.
import { documents } from '../src/documents'
import type { Screens } from './documents/kinds'

/** A file with a fault costs the company its own screens, not all. */
const files = await Promise.all(
  Object.entries(documents).map(([file, load]) =>
    load().catch(error => {
      console.error(`${file} can't be loaded:`, error)
      return {}
    }),
  ),
)
export const screens: Screens = Object.fromEntries(
  files.flatMap(file => Object.entries(file)).filter(([, value]) => Object(value).screen),
)
