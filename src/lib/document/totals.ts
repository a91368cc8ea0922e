// What is added up over a document's lines: the label and id of each sum, and the member that it adds.
import type { Doc } from './definition'

export const totalsOf = ({ count }: Doc) =>
  [
    { id: 'slhj', label: '数量', member: count?.quantity },
    { id: 'jshj', label: '件数', member: count?.pieces },
    { id: 'jehj', label: '金额', member: count?.amount },
  ].flatMap(({ member, ...total }) => (member ? { ...total, member } : []))
