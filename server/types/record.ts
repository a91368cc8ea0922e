// The words in which the table of document types is written.
import type { Doc, Row } from '../../src/lib/document/definition'
import type { Name } from './names'

/** What a new document is made of. */
export interface Origin {
  type: Name
  /** Documents are taken as they are, not by their lines. */
  whole?: true
  /** Taken once, however much it is, or until its money is used up; otherwise until its quantity is. */
  by?: 'once' | 'money'
  /** Goods that came or went go back: it isn't used up by that. */
  back?: true
  /** Only as much can be taken as such documents have brought, sent or found good. */
  after?: Name
  /** Only what stock doesn't cover can be taken, of what such vouchers haven't sent yet. */
  shortage?: Name
  /** Where the source screen shows how much there is, was taken, how often, and can be taken beside `MayReferQuantity`. */
  shows?: { all?: string; taken?: string; times?: string; rest?: string }
  /** The table of the new document that holds what was taken: `MainTable` is its header. Usually it is the lines. */
  into?: string
  /** Takes records of another table than the lines, known by this member of theirs. */
  table?: { name: string; key: string }
  /**
   * Stem of the members in which the new document keeps where it comes from: `SellOrder` for `SellOrderMainID`,
   * `SellOrderSubID` and `SellOrderCode`. Without it they are called as the source calls its own.
   */
  as?: string
  /** How the new document says so in `GenerationTypeNumber`, if not `OrderCreate` for `Order`. */
  number?: string
}

/** What a document says. */
export interface Content {
  header: Row
  /** `SubTable` holds the lines. */
  tables: Record<string, Row[]>
}

/** A document while it is written: for a draft, or as one of the company's past. */
export interface Writing extends Content {
  /** Makes `chance` and its like give each document its own values. */
  seed: string
}

export type Follower = Name | `${Name}.${string}`
export interface Part {
  by: string
  followers: Record<string, Follower>
}

export interface DocumentType {
  /** Who stands on the other side; nobody, unless it is said. `whoever` is the one that its source deals with, if any. */
  partner?: 'customer' | 'supplier' | 'whoever'
  /** Money is one person's: what people call them who apply for it, or owe it. */
  whose?: '申请人' | '借款人'
  /** The department that writes it, if not that of its module. */
  writers?: string
  /** It is about our own products, and not about what we buy. */
  makes?: true
  /** What it is made from, by the name of the source screen: `Order` for `XSDeliveryReferOrder`. */
  from?: Record<string, Origin>
  /** Drafts call the unit `PSUnitCode` for `PS`, and the quantity `ReferQuantity`. Without it, both have their own names. */
  drafts?: 'PS' | 'PR' | 'PU' | 'PD'
  /** Adds to a draft what its sources don't know, or say by other names; `first` is the first record that was taken. */
  draft?: (draft: Writing, first: Row) => void
  /** Completes what a form sent, with all that a changed document had before, ahead of anything else that is done with it. */
  received?: (sent: Writing) => void
  /** What a new document becomes when it is saved, if not just what was sent. */
  becomes?: (sent: Writing) => Writing[]
  /** Adds to a document of the past what neither `draft` knows nor can be made up after its members' names. */
  past?: (document: Writing, phase: Phase) => void
  /** How much of the money that it lent was neither paid back nor set off yet. */
  remainder?: string
  /** How much of its money is to be paid, if not all. */
  due?: (document: Content) => number
  /** Lists show each of its lines, not each document. */
  byLine?: true
  /** What its lines count, or its header where it has no lines, as far as the definition has no `count`. */
  count?: Partial<Doc['count']>
  /** Header members that add up others, if these are called otherwise: `{ OrderMoney: ['InTaxMoney'] }`. */
  sums?: Record<string, string[]>
  /**
   * Members that say what became of a line, or of the whole: how much later documents of a type took, or of several, what these
   * say in a member of theirs (`CGInspect.MustReturnQuantity`), or when they did so.
   */
  followers?: Record<string, Follower | Follower[]>
  /** The same for records of other tables, to which those later ones belong that agree with them in the member `by`. */
  parts?: Record<string, Part>
  /** Its lines' member that says whether they are inspected before anybody can have them. */
  inspected?: string
  /** Its lines' member that says how much of them was refused. */
  refused?: string
  /** Its lines' member that says how much of them was given up when they were closed. */
  closed?: string
  /** It is done once all of it was taken. Others are when that is done, too. */
  taken?: true
  /** Members that say what is left beside one of those. */
  rest?: Record<string, string>
  /** Adds what follows from all that, such as the hours that went into what was made. */
  told?: (document: Content) => void
  /** Tables that list the later documents of a type, whole: `{ RepayApplyTable: 'BXRepayApply' }`. */
  shown?: Record<string, Name>
  /** Moves stock once it is submitted: which header member names the warehouse that goods come into or go out of. */
  stock?: { in: string } | { out: string }
  /** The header member that names the warehouse which it asks for goods. */
  asks?: string
  /** Where documents stand under each tab, if the labels don't tell. */
  phases?: Phase[]
  /** What details call the state under each tab, if not `01`, `02`… */
  states?: string[]
  /** Its own actions, and the tab that they take a document to, from 1. */
  moves?: Record<string, number>
  /** What such an action has to say against a document, if anything; `inStock` tells how much there is of some goods. */
  answers?: Record<string, (header: Row, inStock: (MatInCode: string) => number) => string | undefined>
  /** Header members that such an action sets: `{ Close: { ClosedownFlag: 1 } }`. */
  marks?: Record<string, Row>
  /** The same documents as another type's, for others to look at or to approve. */
  shows?: Name
  /** Nobody writes such documents: there is one for each of the goods that stock and orders under way don't cover. */
  gaps?: true
  /** Only the server keeps such documents, so no definition tells how they are called. */
  unseen?: Omit<Doc, 'name'>
}

/**
 * A draft can be changed, what waits is submitted; what is open can be taken for later documents; the rest is finished. Under some
 * tabs stands nobody.
 */
export type Phase = 'draft' | 'waiting' | 'nobody' | 'open' | 'done' | 'closed'

export type Types = Partial<Record<Name, DocumentType>>
