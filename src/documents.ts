// Every file in which document types describe their screens. The app loads one when it is needed, the practice company all.
import type { Screen } from './lib/document/definition'

export const documents = import.meta.glob<Record<string, Screen>>([
  './{Sell,approve,Purchase,WareHouse,Production,reimburse}/*.ts',
  '!./**/shared.ts',
])
