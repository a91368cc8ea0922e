// What the company has to know of each document type beyond its definition: one record each, in the file of its module.
//
//   XSReject: {
//     partner: 'customer',
//     from: {                                              // XSRejectReferOrder lists what was sent on sales orders
//       Order: { type: 'XSSellOrder', back: true, after: 'KFSellOut' },
//     },
//     drafts: 'PS',                                        // draft lines say PSUnitName and ReferQuantity
//     followers: { TReturnQuantity: 'KFSellExit' },        // this member of a line counts what was really returned
//   },
//
// How far a document has come, how much of it can still be taken and by whom, and every figure that tells of it follow from these
// records and the documents that there are: nothing is written into a source.
//
// `record.ts` explains every word. Keys, tabs, members and draft actions come from the definition. A type without a record
// works too: it is made by hand, deals with nobody and is the source of nothing. New names belong in `names.ts`.
import { approvals } from './approvals'
import { expenses } from './expenses'
import type { Name } from './names'
import { production } from './production'
import { purchase } from './purchase'
import type { DocumentType, Types } from './record'
import { sales } from './sales'
import { warehouse } from './warehouse'

export const types: Types = { ...sales, ...purchase, ...warehouse, ...production, ...expenses, ...approvals }

export const typeOf = (name: string): DocumentType => types[name as Name] ?? {}
