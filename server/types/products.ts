// What workshops are asked to make, and what that takes.
import type { Row } from '../../src/lib/document/definition'
import { minus, over, plus, times } from '../../src/lib/document/figures'
import { between, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { bomsOf, partsOf, products } from '../world/goods'
import { suppliers } from '../world/partners'
import { lists, rowOf } from '../world/references'
import { hours, processes, sections } from './processes'
import type { Content, Writing } from './record'

/** A product has its bill of materials, its costs, and a batch for each order. Nobody plans for scrap. */
function productOf({ MatInCode, OrderQuantity }: Row, date: string, seed: string): Row {
  const item = products.find(item => item.MatInCode === MatInCode) ?? oneOf(products, seed)
  return {
    ...item,
    ...bomsOf(item.MatInCode)[0],
    ...rowOf('CostObject', item.MaterialName),
    BatchNumber: `P${date.slice(2).replaceAll('-', '')}${between(10, 99, seed)}`,
    ScrapRate: 0,
    AimReceiptQuantity: OrderQuantity,
  }
}

/**
 * What went into all that was made so far, whether or not somebody wrote down each step: hours, its part of the materials, and every
 * process.
 */
export function used({ header, tables }: Content) {
  const made = header.EDeliveryTaskQuantity
  const all = round(made * hours)
  Object.assign(header, { EWorkDuration: all, EBillingDuration: all, EValidityDuration: all })
  if (!tables.FeedRequirementTable) return
  const atLeast = (process: Row, ...members: string[]) =>
    Object.fromEntries(members.map(member => [member, Math.max(process[member] ?? 0, made)]))
  tables.ROSRequirementTable = tables.ROSRequirementTable.map(process => ({
    ...process,
    ...atLeast(process, 'AssignQuantity', 'FeedQuantity', 'VerifyDeliveryQuantity'),
    DeliveryDuration: Math.max(process.DeliveryDuration ?? 0, round(made * process.ProcessDuration)),
  }))
  tables.ProcessTaskTable = tables.ProcessTaskTable.map(process => ({
    ...process,
    ...atLeast(process, 'EVerifyDeliveryQuantity'),
  }))
  tables.FeedRequirementTable = tables.FeedRequirementTable.map(material => {
    const needed = round((material.RequirementQuantity * made) / header.TaskQuantity)
    const PickingQuantity = Math.max(material.PickingQuantity, needed)
    // What went back wasn't used.
    const FeedQuantity = Math.min(needed, minus(PickingQuantity, material.ReturnBackQuantity))
    return { ...material, PickingQuantity, FeedQuantity }
  })
  tables.PickingTable = tables.FeedRequirementTable.filter(({ PickingQuantity }) => PickingQuantity).map(material => ({
    ...material,
    MatInName: material.MaterialName,
    SupplierName: suppliers[Number(material.MaterialSortCode) - 1].BaccName,
    BackflushQuantity: material.FeedQuantity,
    ScrapQuantity: 0,
    RemainingQuantity: minus(material.PickingQuantity, plus(material.FeedQuantity, material.ReturnBackQuantity)),
  }))
}

/** What is lacking is made from the next day on, and in two weeks if nobody waits for it. */
export function order({ header, seed }: Writing, date: string) {
  Object.assign(header, productOf(header, date, seed))
  const start = day(1, date)
  Object.assign(header, rowOf('PRCType', header.SellOrderCode ? '订单生产' : '库存生产'), { ManufactureDate: start })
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

/** Whoever plans a task finds it on a line and in a shift, and knows how much to aim for and what that takes. */
export function aim(task: Writing) {
  const { header, seed } = task
  for (const list of ['ProductLine', 'PartyEntry']) if (!header[list + 'Code']) Object.assign(header, oneOf(lists[list], seed))
  if (!header.TaskTypeCode) Object.assign(header, rowOf('TaskType', '正常生产'))
  if (header.ManufactureDate < header.BillDate) header.ManufactureDate = header.BillDate
  // Who planned the order knew how much of it is scrap.
  const AimReceiptQuantity = times(header.TaskQuantity, minus(1, over(header.ScrapRate, 100)))
  Object.assign(header, rowOf('CostCenter', '装配车间'), { AimReceiptQuantity })
  plan(task)
}

/** A task's materials and processes. What is ready lies beside the line. */
export function plan({ header, tables }: Writing) {
  const { TaskQuantity } = header
  Object.assign(header, lists.ShopStore[0])
  Object.assign(tables, {
    FeedRequirementTable: partsOf(header.MatInCode, TaskQuantity).map(({ Quantity, ...material }) => ({
      ...material,
      RequirementQuantity: Quantity,
      PickingQuantity: 0,
      ReturnBackQuantity: 0,
    })),
    ROSRequirementTable: processes(TaskQuantity, header).map(process => ({ ...process, ScrapDuration: 0, ExtantQuantity: 0 })),
    ProcessTaskTable: processes(TaskQuantity, header),
    SectionTable: sections(TaskQuantity, header),
  })
}

/** Materials are asked for as the task needs them. */
export function pick({ header, tables }: Writing, task: Row) {
  Object.assign(header, rowOf('PickingType', '生产领料'))
  tables.SubTable = partsOf(task.MatInCode, task.TaskQuantity)
}
