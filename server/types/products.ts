// What workshops are asked to make, and what that takes.
import type { Row } from '../../src/lib/document/definition'
import { between, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { bomsOf, partsOf, products } from '../world/goods'
import { numbered } from '../world/numbers'
import { suppliers } from '../world/partners'
import { lists } from '../world/references'
import { hours, processes, row, sections } from './processes'
import type { Writing } from './record'

/** The number by which an order is followed through the workshops. */
export const tracked = (...seed: unknown[]) => ({ TrackingCode: `T${between(1000, 9999, ...seed)}` })

/** A product has its bill of materials, its costs, and a batch for each order. Nobody plans for scrap. */
function productOf({ MatInCode, OrderQuantity }: Row, date: string, seed: string): Row {
  const item = products.find(item => item.MatInCode === MatInCode) ?? oneOf(products, seed)
  return {
    ...item,
    ...bomsOf(item.MatInCode)[0],
    ...row('CostObject', item.MaterialName),
    BatchNumber: `P${date.slice(2).replaceAll('-', '')}${between(10, 99, seed)}`,
    ...tracked(seed),
    ScrapRate: 0,
    AimReceiptQuantity: OrderQuantity,
  }
}

/** The hours that so many pieces take, as finished orders and tasks tell them. */
function spent(pieces: number): Row {
  const all = round(pieces * hours)
  return { EWorkDuration: all, EBillingDuration: all, EValidityDuration: all }
}

/** What is lacking is made from the next day on, and in two weeks if nobody waits for it. */
export function order({ header, seed }: Writing, date: string) {
  Object.assign(header, productOf(header, date, seed), spent(header.OrderQuantity))
  const start = day(1, date)
  Object.assign(header, row('PRCType', header.SellOrderCode ? '订单生产' : '库存生产'), { ManufactureDate: start })
  if (!(header.DeliveryDate > start)) header.DeliveryDate = day(14, date)
}

/** Which materials there isn't enough of. */
export function lacking({ MatInCode, OrderQuantity }: Row, inStock: (MatInCode: string) => number) {
  const missing = partsOf(MatInCode, OrderQuantity).flatMap(({ MatInCode, MaterialDescribe, Quantity, UnitName }) => {
    const rest = round(Quantity - inStock(MatInCode))
    return rest > 0 ? `${MaterialDescribe}缺${rest}${UnitName}` : []
  })
  return missing.join('，') || undefined
}

/** Whoever plans a task finds it on a line and in a shift, and knows how much to aim for. */
export function aim({ header, seed }: Writing) {
  for (const list of ['ProductLine', 'PartyEntry']) if (!header[list + 'Code']) Object.assign(header, oneOf(lists[list], seed))
  if (!header.TaskTypeCode) Object.assign(header, row('TaskType', '正常生产'))
  if (header.ManufactureDate < header.BillDate) header.ManufactureDate = header.BillDate
  const { TaskQuantity } = header
  Object.assign(header, row('CostCenter', '装配车间'), { ScrapRate: 0, AimReceiptQuantity: TaskQuantity }, spent(TaskQuantity))
}

/** A task's materials and processes. All materials are used up once it is `made`. */
export function plan({ header, tables }: Writing, made = false) {
  const { TaskQuantity } = header
  const needed = partsOf(header.MatInCode, TaskQuantity).map(({ Quantity, ...material }): Row => {
    const used = made ? Quantity : 0
    return { ...material, RequirementQuantity: Quantity, PickingQuantity: used, FeedQuantity: used, ReturnBackQuantity: 0 }
  })
  Object.assign(tables, {
    FeedRequirementTable: needed,
    PickingTable: (made ? needed : []).map(material => ({
      ...material,
      MatInName: material.MaterialName,
      SupplierName: suppliers[Number(material.MaterialSortCode) - 1].BaccName,
      BackflushQuantity: material.FeedQuantity,
      ScrapQuantity: 0,
      RemainingQuantity: 0,
    })),
    ROSRequirementTable: processes(TaskQuantity, header).map(process => {
      const [pieces, hours] = made ? [TaskQuantity, process.WorkDuration] : [0, 0]
      const good = { VerifyDeliveryQuantity: pieces, DeliveryDuration: hours }
      const scrap = { VerifyScrapQuantity: 0, ScrapDuration: 0, ExtantQuantity: 0 }
      return { ...process, ...good, ...scrap, AssignQuantity: pieces, FeedQuantity: pieces }
    }),
    ProcessTaskTable: processes(TaskQuantity, header),
    SectionTable: sections(TaskQuantity, header),
  })
}

/** Materials are asked for as the task needs them. */
export function pick({ header, tables }: Writing, task: Row) {
  Object.assign(header, row('PickingType', '生产领料'))
  tables.SubTable = partsOf(task.MatInCode, task.TaskQuantity)
}

/** Even if nobody remembers the task or the order that a document was made of, it names them and their product. */
export function remember({ header, seed }: Writing) {
  if (header.GenerationTypeNumber !== 'ManuallyCreate') return
  const before = (title: string, days: number) => numbered(title, day(-days, header.BillDate), between(10, 99, seed, title))
  Object.assign(header, productOf(header, day(-6, header.BillDate), seed), { PRCOrderCode: before('生产计划', 6) })
  header.PRCTaskCode ||= before('生产任务', 2)
}
