// Every screen that the app's definitions export, by its name.
import type { Screens } from './kinds'

const files = import.meta.glob<Record<string, unknown>>('../src/{Sell,approve,Purchase,WareHouse,Production,reimburse}/*.ts', {
  eager: true,
})

export const screens = Object.fromEntries(
  Object.values(files)
    .flatMap(file => Object.entries(file))
    .filter(([, value]) => typeof value === 'object' && value !== null && 'screen' in value),
) as Screens
