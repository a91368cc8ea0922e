// What follows from a document's name and stem.
import type { Doc } from './definition'

export const keyOf = ({ key, stem }: Doc) => key ?? stem + 'MainID'
export const lineKeyOf = ({ lineKey, stem }: Doc) => lineKey ?? stem + 'SubID'
export const numberOf = ({ number, stem }: Doc) => number ?? stem + 'Code'
export const pathOf = (doc: Doc, action: string) => doc.path?.(action) ?? `/${doc.name}/${action}`

/** "确认要提交报价BJ001吗？" */
export const questionOf = (doc: Doc, verb: string, record: Record<string, any>) =>
  `确认要${verb}${doc.noun ?? '申请'}${record[doc.named ?? numberOf(doc)] ?? ''}吗？`
