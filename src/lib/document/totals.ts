// What is added up over a document's lines: the label and id of each sum, and the member that it adds.
import type { Doc } from './definition'

/** `others` are a screen's own, by their labels. */
export function totalsOf({ count }: Doc, others?: Record<string, string>) {
  const usual = [
    { id: 'slhj', label: '数量', member: count?.quantity },
    { id: 'jshj', label: '件数', member: count?.pieces },
    { id: 'jehj', label: '金额', member: count?.amount },
  ].flatMap(({ member, ...total }) => (member ? { ...total, member } : []))
  if (!others) return usual
  const idOf = (member: string) => usual.find(total => total.member === member)?.id ?? member
  return Object.entries(others).map(([label, member]) => ({ id: idOf(member), label, member }))
}
