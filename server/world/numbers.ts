// How documents are numbered.
import { between } from './chance'

// The first character of each initial, as dictionaries sort them by their sound.
const firsts = [...'啊芭擦搭蛾发噶哈击喀垃妈拿哦啪期然撒塌挖昔压匝']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
const initials = (title: string) =>
  [...title].map(letter => 'ABCDEFGHJKLMNOPQRSTWXYZ'[firsts.findLastIndex(first => compare(first, letter) <= 0)] ?? '').join('')
/** "销售订单" is numbered XSDD2601310001. */
export const numbered = (title: string, date: string, count: number) =>
  initials(title) + date.slice(2, 10).replaceAll('-', '') + String(count).padStart(4, '0')

/** The number by which goods are followed through the workshops. */
export const tracked = (...seed: unknown[]) => `T${between(1000, 9999, ...seed)}`
