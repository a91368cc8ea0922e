// What follows from a document's name and stem.
import { trimmed } from './definition'
import type { Doc, Query, Source } from './definition'

export const keyOf = ({ key, stem }: Doc) => key ?? stem + 'MainID'
export const lineKeyOf = ({ lineKey, stem }: Doc) => lineKey ?? stem + 'SubID'
export const numberOf = ({ number, stem }: Doc) => number ?? stem + 'Code'
export const pathOf = (doc: Doc, action: string) => doc.path?.(action) ?? `/${doc.name}/${action}`
/** Where a list, a query or a source screen of this name asks for its records. */
export const listPathOf = (name: string, { path, doc, screen }: Pick<Query, 'path' | 'doc'> & { screen: string }) =>
  path ?? (doc ? pathOf(doc, screen === 'source' ? name.slice(doc.name.length) : 'getList') : `/${name}/getList`)
/** The form that a source screen opens. */
export const openedBy = ({ doc, code, opens }: Pick<Source, 'doc' | 'code' | 'opens'>) =>
  opens ?? doc.name + (code ? 'CiteCreate' : 'Create')

/** "确认要提交报价BJ001吗？" */
export const questionOf = (doc: Doc, verb: string, record: Record<string, any>) =>
  `确认要${verb}${doc.noun ?? '申请'}${trimmed(record[doc.named ?? numberOf(doc)])}吗？`
