// Which kinds of documents are made from which, and how they remember it.
import { buys, kindOf, membersOf } from './kinds'
import type { Kind, SourceScreen } from './kinds'
import { reference } from './references'

export interface Link {
  kind: Kind
  from: Kind
  /** As actions call the source: `Order` in `/XSDelivery/OrderCreate`. */
  name: string
  title: string
  /** The members in which the source's key, line key and number are kept. */
  main: string
  sub: string
  number: string
  /** Documents are taken as they are, not by their lines. */
  whole: boolean
  /** Lines are taken bit by bit; otherwise each is taken once. */
  counted: boolean
  /** Goods that were delivered go back; everything else is made of what is under way. */
  back: boolean
  /** Who sold it isn't who buys it. */
  otherPartner: boolean
}

/** No screen tells what these are made from. */
const origins: Record<string, string> = { XSSellOut: 'XSDelivery', XSSellExit: 'XSReject' }

const isReturn = ({ doc }: Kind) => /Reject|Exit|Back$/.test(doc.name)

/** Contracts and the like are kept by the server alone: only the screen that lists their lines tells of them. */
function unseen(kind: Kind, name: string, title: string, screen: SourceScreen): Kind {
  const [key, ...rest] = screen.key.split(',')
  const stem = key.replace(/(Main)?ID$/, '')
  const found = kindOf({ name: kind.module + name, title, stem, ...(key.endsWith('ID') && { key }) }, {})
  const members = [...membersOf(screen).MainTable, ...rest]
  // What an order has to know, its contract knows.
  const terms = [...kind.tables.MainTable].filter(member => reference(member))
  const whole = rest.every(part => part === key)
  const ofLines = (member: string) => !whole && /Quantity|Price|InTax|Material|MatIn|Speci|Unit|SubID|SequenceID/.test(member)
  found.tables.MainTable = new Set([...members, ...terms].filter(member => !ofLines(member)))
  if (!whole)
    found.tables.SubTable = new Set([...members.filter(ofLines), 'MatInCode', found.quantity, found.price, found.amount])
  return found
}

/** Several kinds may have the key that a source screen names: the name decides, then who deals with the same partners. */
function sourceOf(kind: Kind, name: string, title: string, screen: SourceScreen, all: Kind[]): Kind {
  const [key] = screen.key.split(',')
  const rank = (other: Kind) =>
    4 * Number(other.doc.name.endsWith(name)) + 2 * Number(buys(other) === buys(kind)) + Number(other.module === kind.module)
  const [best] = all
    .filter(other => other !== kind && other.key === key && !other.approves && other.list)
    .sort((one, other) => rank(other) - rank(one))
  return best ?? unseen(kind, name, title, screen)
}

function link(kind: Kind, from: Kind, name: string, title: string, key = ''): Link {
  // An order is a `SellOrder` or a `PurchaseOrder` where its own name is taken.
  const own = [kind.key, kind.lineKey, kind.number]
  const members = [...(kind.tables.SubTable ?? kind.tables.MainTable)].filter(member => !own.includes(member))
  const called = (member: string) => members.find(other => other.endsWith(member)) ?? member
  const whole = !from.tables.SubTable || key.split(',').every(part => part === from.key)
  return {
    kind,
    from,
    name,
    title,
    main: called(from.key),
    sub: called(from.lineKey),
    number: called(from.number),
    whole,
    counted: !whole && [kind, from].every(({ tables, quantity }) => tables.SubTable?.has(quantity)),
    back: isReturn(kind) && !isReturn(from),
    otherPartner: buys(kind) !== buys(from),
  }
}

export function linksOf(kinds: Map<string, Kind>): Map<Kind, Link[]> {
  const all = [...kinds.values()]
  return new Map(
    all.map(kind => {
      const origin = kinds.get(origins[kind.doc.name])
      if (origin) return [kind, [link(kind, origin, origin.doc.stem, origin.doc.title)]]
      const links = Object.entries(kind.sources).map(([name, screen]) => {
        const title = screen.title.replace(/创建$/, '')
        return link(kind, sourceOf(kind, name, title, screen, all), name, title, screen.key)
      })
      return [kind, links]
    }),
  )
}
