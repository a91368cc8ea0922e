// How products are made: of which materials, by which processes, and in which sections that are handed to teams.
import type { Row } from '../../src/lib/document/definition'
import { between, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { bomsOf, partsOf, products } from '../world/goods'
import { numbered } from '../world/numbers'
import { suppliers } from '../world/partners'
import { people, staffOf } from '../world/people'
import { lists } from '../world/references'
import type { Phase, Writing } from './record'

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
    RemarkSub: '',
    IsQualityVerify: process === '调试',
    IsExecCommission: false,
    IsDestinationOutput: process === routing.at(-1)![0],
  }))

/** Who works where. */
const teams: Record<string, string> = { 加工中心: '机加工组', 装配中心: '装配甲组', 检测中心: '装配乙组' }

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
      ...row('ProductTeam', teams[own[0].WorkCenterName]),
      BeginProcessName: own[0].ProcessName,
      EndProcessName: own.at(-1)!.ProcessName,
      TaskQuantity: quantity,
      TaskDuration: round(own.reduce((sum, { WorkDuration }) => sum + WorkDuration, 0)),
    }
  })
}

/** What a product is made of, as lines. */
const materialsOf = ({ MatInCode }: Row, pieces: number): Row[] =>
  partsOf(MatInCode, pieces).map(({ part, quantity }) => ({ ...part, Quantity: quantity }))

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
  const hours = round(pieces * routing.reduce((sum, [, , , each]) => sum + each, 0))
  return { EWorkDuration: hours, EBillingDuration: hours, EValidityDuration: hours }
}

/** What is lacking is made from the next day on, and in two weeks if nobody waits for it. */
export function order({ header, seed }: Writing, date: string) {
  Object.assign(header, productOf(header, date, seed))
  Object.assign(header, spent(header.OrderQuantity))
  const start = day(1, date)
  Object.assign(header, row('PRCType', header.SellOrderCode ? '订单生产' : '库存生产'), { ManufactureDate: start })
  if (!(header.DeliveryDate > start)) header.DeliveryDate = day(14, date)
}

/** Which materials there isn't enough of. */
export function lacking({ MatInCode, OrderQuantity }: Row, inStock: (MatInCode: string) => number) {
  const missing = materialsOf({ MatInCode }, OrderQuantity).flatMap(({ MatInCode, MaterialDescribe, Quantity, UnitName }) => {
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
  // What orders call scrap, tasks call yield.
  Object.assign(
    header,
    row('CostCenter', '装配车间'),
    { ScrapRate: 1, AimReceiptQuantity: header.TaskQuantity },
    spent(header.TaskQuantity),
  )
}

/** A task's materials and processes. All materials are used up once it is `made`. */
export function plan({ header, tables }: Writing, made = false) {
  const { TaskQuantity } = header
  const needed = materialsOf(header, TaskQuantity).map(({ Quantity, ...material }): Row => {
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
  tables.SubTable = materialsOf(task, task.TaskQuantity)
}

/** The processes of the work centre that a section belongs to, in place of whatever the lines say. */
export function section({ header, tables }: Writing) {
  const own = processes(header.TaskQuantity, header).filter(({ WorkCenterCode }) => WorkCenterCode === header.WorkCenterCode)
  tables.SubTable = own.map((process, index) => ({
    ...process,
    TaskAssignSubID: index + 1,
    AssignDate: header.BillDate,
    DeliveryDate: header.DeliveryDate,
    // Whoever hands them to workers has them one by one.
    BeginProcessName: process.ProcessName,
    EndProcessName: process.ProcessName,
    TaskDuration: process.WorkDuration,
  }))
}

/** Each section that is handed to a team is a task of its own; what the form doesn't say, the section does. */
export const handOver = ({ header, tables, seed }: Writing): Writing[] =>
  tables.SubTable.map(line => {
    const said = Object.fromEntries(Object.entries(header).filter(([, value]) => value))
    const task = { header: { ...line, ...said, TaskQuantity: Number(line.AssignQuantity) }, tables: {}, seed }
    section(task)
    return task
  })

const hoursOf = (process: string) => routing.find(([name]) => name === process)?.[3] ?? 0

/** How long one piece takes is known by the process, as is who mostly does it. */
export function timed({ tables }: Writing) {
  const [, foreman, ...workers] = staffOf('SC')
  for (const line of tables.SubTable) {
    line.ProcessDuration = hoursOf(line.ProcessName)
    const { PersonCode, PersonName } = oneOf(workers, line.ProcessName)
    Object.assign(line, { PersonCode, PersonName, HandoverCode: foreman.PersonCode, HandoverName: foreman.PersonName })
  }
}

/** Even if nobody remembers the task or the order that a document was made of, it names them and their product. */
export function remember({ header, seed }: Writing) {
  if (header.GenerationTypeNumber !== 'ManuallyCreate') return
  const before = (title: string, days: number) => numbered(title, day(-days, header.BillDate), between(10, 99, seed, title))
  Object.assign(header, productOf(header, day(-6, header.BillDate), seed), { PRCOrderCode: before('生产计划', 6) })
  header.PRCTaskCode ||= before('生产任务', 2)
}

const inspector = people.find(({ DeptName }) => DeptName === '质量部')!

/** What workers are paid for. */
export function paid({ tables }: Writing) {
  for (const line of tables.SubTable) {
    const DeliveryDuration = round((line.DeliveryQuantity ?? 0) * hoursOf(line.ProcessName))
    Object.assign(line, { DeliveryDuration, ScrapDuration: 0, ElementMoney: round(DeliveryDuration * 25) })
  }
}

/** Who reports work has finished it on that day. */
export function reported({ tables }: Writing, date: string) {
  for (const line of tables.SubTable) line.DeliveryDate = date
}

/** What a worker does, if need be of a task that nobody remembers. What is finished was found good. */
export function work(document: Writing, phase: Phase) {
  const { header, tables, seed } = document
  const done = phase === 'done'
  if (!tables.SubTable.some(({ ProcessCode }) => ProcessCode)) {
    const quantity = between(1, 20, seed)
    header.TaskQuantity = quantity
    remember(document)
    tables.SubTable = processes(quantity, header)
      .slice(0, 2)
      .map(process => ({ ...process, IndividQuantity: quantity, DeliveryQuantity: quantity }))
  }
  timed(document)
  for (const line of tables.SubTable) {
    line.DeliveryQuantity ??= done ? line.IndividQuantity : 0
    const found = {
      VerifyDeliveryQuantity: line.DeliveryQuantity,
      VerifyerName: inspector.PersonName,
      VerifyDate: header.BillDate,
    }
    const open = { VerifyDeliveryQuantity: 0, VerifyerName: '', VerifyDate: '' }
    Object.assign(line, { VerifyScrapQuantity: 0 }, done ? found : open)
  }
  paid(document)
}

/** All is good until an inspector finds scrap, and says why. */
export function inspect({ header, tables }: Writing, date: string) {
  const { PersonCode, PersonName } = inspector
  Object.assign(header, { VerifyerCode: PersonCode, VerifyerName: PersonName, VerifyDate: date })
  Object.assign(header, { VerifyDeliveryQuantity: header.DeliveryQuantity, VerifyScrapQuantity: 0 })
  tables.SubTable = ['料废', '工废', '设备故障'].map((ScrapVerifyTypeName, index) => ({
    TaskVerifyResultID: index + 1,
    ScrapVerifyTypeCode: `0${index + 1}`,
    ScrapVerifyTypeName,
    ScrapVerifyQuantity: 0,
    ScrapVerifyDescribe: '',
    RemarkSub: '',
  }))
}
