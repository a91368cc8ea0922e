// How products are made: of which materials, by which processes, and in which sections that are handed to teams.
import type { Row } from '../../src/lib/document/definition'
import { between, oneOf, round } from '../world/chance'
import { bomsOf, goods } from '../world/goods'
import { suppliers } from '../world/partners'
import { lists } from '../world/references'
import type { Writing } from './record'

const row = (list: string, name: string) => lists[list].find(it => it[list + 'Name'] === name)!

/** Process, where it is done, on what, and the hours that a piece takes. */
const routing = [
  ['下料', '加工中心', '加工中心', 0.1],
  ['车削', '加工中心', '数控车床', 0.3],
  ['钻孔', '加工中心', '加工中心', 0.2],
  ['焊接', '加工中心', '焊接工位', 0.25],
  ['装配', '装配中心', '装配工位', 0.5],
  ['调试', '检测中心', '试验台', 0.3],
  ['包装', '检测中心', '装配工位', 0.1],
] as const

/** The processes that a number of pieces goes through. */
const processes = (quantity: number, unit: Row): Row[] =>
  routing.map(([process, center, resource, ProcessDuration], index) => ({
    ...row('Process', process),
    ...row('WorkCenter', center),
    ...row('Resource', resource),
    SequenceID: (index + 1) * 10,
    ROSTaskID: index + 1,
    WIPCode: `W0${index + 1}`,
    MeasureUnitCode: unit.UnitCode,
    MeasureUnitName: unit.UnitName,
    ProcessDuration,
    TaskQuantity: quantity,
    WorkDuration: round(quantity * ProcessDuration),
  }))

/** What is done at one work centre is one section; it tells what is made there. */
function sections(quantity: number, task: Row): Row[] {
  const all = processes(quantity, task)
  const { MatInCode, MaterialDescribe, BatchNumber, UnitCode, UnitName, RoutingID, DeliveryDate } = task
  return [...new Set(all.map(({ WorkCenterCode }) => WorkCenterCode))].map((WorkCenterCode, index) => {
    const own = all.filter(process => process.WorkCenterCode === WorkCenterCode)
    return {
      ...{ MatInCode, MaterialDescribe, BatchNumber, UnitCode, UnitName, RoutingID, DeliveryDate },
      SectionID: index + 1,
      WorkCenterCode,
      WorkCenterName: own[0].WorkCenterName,
      BeginProcessName: own[0].ProcessName,
      EndProcessName: own.at(-1)!.ProcessName,
      TaskQuantity: quantity,
      TaskDuration: round(own.reduce((sum, { WorkDuration }) => sum + WorkDuration, 0)),
    }
  })
}

const products = goods.filter(({ MatInCode }) => bomsOf(MatInCode).length)
const materials = goods.filter(({ MatInCode }) => !bomsOf(MatInCode).length)

/** What is bought isn't made; a product has its bill of materials, and a batch for each order. */
export function product({ header, seed }: Writing) {
  const item = products.find(({ MatInCode }) => MatInCode === header.MatInCode) ?? oneOf(products, seed)
  Object.assign(header, item, bomsOf(item.MatInCode)[0])
  header.BatchNumber = `P${header.BillDate.slice(2).replaceAll('-', '')}${between(10, 99, seed)}`
  header.TrackingCode = `T${between(1000, 9999, seed)}`
  Object.assign(header, { ScrapRate: 5, AimReceiptQuantity: round((header.OrderQuantity ?? 0) * 0.95) })
}

/** Whoever plans a task finds it on a line and in a shift, and knows how much to aim for. */
export function aim({ header, seed }: Writing) {
  for (const list of ['ProductLine', 'PartyEntry']) if (!header[list + 'Code']) Object.assign(header, oneOf(lists[list], seed))
  // What orders call scrap, tasks call yield.
  Object.assign(header, { ScrapRate: 0.95, AimReceiptQuantity: round(header.TaskQuantity * 0.95) })
}

/** A task's materials and processes, and how far both are used. */
export function plan({ header, tables, seed }: Writing) {
  const quantity = header.TaskQuantity
  const needed = [0, 1, 2].map(index => ({
    ...oneOf(materials, seed, index),
    RequirementQuantity: quantity * between(1, 4, seed, index),
  }))
  const given = needed.map(({ RequirementQuantity }) => ({
    PickingQuantity: RequirementQuantity,
    ReturnBackQuantity: 0,
    FeedQuantity: RequirementQuantity,
  }))
  Object.assign(tables, {
    FeedRequirementTable: needed.map((material, index) => ({ ...material, ...given[index] })),
    PickingTable: needed.map(({ RequirementQuantity, ...material }, index) => ({
      ...material,
      ...given[index],
      MatInName: material.MaterialName,
      SupplierName: suppliers[Number(material.MaterialSortCode) - 1].BaccName,
      BackflushQuantity: RequirementQuantity,
      ScrapQuantity: 0,
      RemainingQuantity: 0,
    })),
    ROSRequirementTable: processes(quantity, header),
    ProcessTaskTable: processes(quantity, header),
    SectionTable: sections(quantity, header),
  })
}

/** Materials are asked for as the task needs them. */
export function pick({ header, tables, seed }: Writing) {
  tables.SubTable = [0, 1, 2].map(index => {
    const material = oneOf(materials, seed, index)
    return { ...material, Quantity: (header.TaskQuantity || 10) * between(1, 4, seed, index) }
  })
}

/** The processes of the work centre that a section belongs to, in place of whatever the lines say. */
export function section({ header, tables }: Writing) {
  const own = processes(header.TaskQuantity, header).filter(({ WorkCenterCode }) => WorkCenterCode === header.WorkCenterCode)
  tables.SubTable = own.map(process => ({ ...process, AssignDate: header.BillDate }))
}

/** Each section that is handed to a team is a task of its own. */
export const handOver = ({ header, tables, seed }: Writing): Writing[] =>
  tables.SubTable.map(line => {
    const said = Object.fromEntries(Object.entries(line).filter(([, value]) => value))
    const task = { header: { ...header, ...said, TaskQuantity: Number(line.AssignQuantity) }, tables: {}, seed }
    section(task)
    return task
  })

/** How long one piece takes is known by the process. */
export function timed({ tables }: Writing) {
  for (const line of tables.SubTable) {
    line.ProcessDuration = routing.find(([process]) => process === line.ProcessName)?.[3] ?? 0
  }
}

/** What a worker does, if need be of a task that nobody remembers. Reports and inspections tell what came of it. */
export function work({ header, tables, seed }: Writing) {
  if (!tables.SubTable.some(({ ProcessCode }) => ProcessCode)) {
    const quantity = between(1, 20, seed)
    product({ header, tables, seed })
    Object.assign(header, { TaskQuantity: quantity })
    tables.SubTable = processes(quantity, header)
      .slice(0, 2)
      .map(process => ({ ...process, IndividQuantity: quantity, DeliveryQuantity: quantity }))
  }
  timed({ header, tables, seed })
  for (const line of tables.SubTable) {
    const DeliveryQuantity = line.DeliveryQuantity ?? 0
    const DeliveryDuration = round(DeliveryQuantity * line.ProcessDuration)
    const inspected = { VerifyDeliveryQuantity: 0, VerifyScrapQuantity: 0, VerifyerName: '', VerifyDate: '' }
    const worth = { DeliveryDuration, ScrapDuration: 0, ElementMoney: round(DeliveryDuration * 25) }
    Object.assign(line, { DeliveryQuantity }, inspected, worth)
  }
}

/** All is good until an inspector finds scrap, and says why. */
export function inspect({ header, tables }: Writing) {
  header.VerifyDate ||= header.BillDate
  Object.assign(header, { VerifyDeliveryQuantity: header.DeliveryQuantity, VerifyScrapQuantity: 0 })
  tables.SubTable = ['料废', '工废', '设备故障'].map((ScrapVerifyTypeName, index) => ({
    TaskVerifyResultID: index + 1,
    ScrapVerifyTypeCode: `0${index + 1}`,
    ScrapVerifyTypeName,
    ScrapVerifyQuantity: 0,
  }))
}
