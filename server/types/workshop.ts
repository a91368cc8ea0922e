// Who makes it: sections that are handed to teams, and what single workers do of them.
import type { Row } from '../../src/lib/document/definition'
import { minus, sum } from '../../src/lib/document/figures'
import { Refusal } from '../wire'
import { oneOf, round } from '../world/chance'
import { people, staffOf } from '../world/people'
import { lists } from '../world/references'
import { hoursOf, processes } from './processes'
import type { Writing } from './record'

/** The processes of the work centre that a section belongs to, in place of whatever the lines say. */
export function section({ header, tables }: Writing) {
  const own = processes(header.TaskQuantity, header).filter(({ WorkCenterCode }) => WorkCenterCode === header.WorkCenterCode)
  header.TaskDuration = sum(own, 'WorkDuration')
  tables.SubTable = own.map((process, index) => ({
    ...process,
    TaskAssignSubID: index + 1,
    AssignDate: header.BillDate,
    DeliveryDate: header.DeliveryDate,
    // Whoever hands them to workers has them one by one.
    BeginProcessName: process.ProcessName,
    EndProcessName: process.ProcessName,
    TaskDuration: process.WorkDuration,
    RemarkSub: header.RemarkSub ?? '',
  }))
}

/** Each section that is handed to a team is a task of its own; what the form doesn't say, the section does. */
export const handOver = ({ header, tables, seed }: Writing): Writing[] =>
  tables.SubTable.map(line => {
    const said = Object.fromEntries(Object.entries(header).filter(([, value]) => value))
    const { AssignQuantity: TaskQuantity, DeliveryDate } = line
    const task = { header: { ...line, ...said, TaskQuantity, DeliveryDate }, tables: {}, seed }
    section(task)
    return task
  })

/** How long the pieces take is known by the process, as is who mostly does it. */
export function timed({ tables }: Writing) {
  const [, foreman, ...workers] = staffOf('SC')
  for (const line of tables.SubTable) {
    line.ProcessDuration = hoursOf(line.ProcessName)
    line.WorkDuration = round(line.IndividQuantity * line.ProcessDuration)
    const { PersonCode, PersonName } = oneOf(workers, line.ProcessName)
    Object.assign(line, { PersonCode, PersonName, HandoverCode: foreman.PersonCode, HandoverName: foreman.PersonName })
  }
}

/** Nobody finds more scrap than was made. */
function limit({ DeliveryQuantity, VerifyScrapQuantity }: Row) {
  if (VerifyScrapQuantity > DeliveryQuantity) throw new Refusal(`废品量不能超过完工量${DeliveryQuantity}`)
}
export const counted = ({ tables }: Writing) => tables.SubTable.forEach(limit)

const inspector = people.find(({ DeptName }) => DeptName === '质量部')!

/** Who reports work has finished it on that day; nobody has looked at it yet. */
export function reported({ tables }: Writing, DeliveryDate: string) {
  for (const line of tables.SubTable) Object.assign(line, { DeliveryDate, VerifyDeliveryQuantity: 0, VerifyScrapQuantity: 0 })
}

/** All is good but for what the worker counted as scrap, until an inspector finds more, and says why. */
export function inspect(inspection: Writing, date: string) {
  const { header, tables } = inspection
  const { PersonCode, PersonName } = inspector
  Object.assign(header, { VerifyerCode: PersonCode, VerifyerName: PersonName, VerifyDate: date })
  header.VerifyDeliveryQuantity = minus(header.DeliveryQuantity, header.VerifyScrapQuantity)
  tables.SubTable = lists.ScrapVerifyType.map((reason, index) => ({
    ...reason,
    TaskVerifyResultID: index + 1,
    ScrapVerifyQuantity: 0,
    ScrapVerifyDescribe: '',
    RemarkSub: '',
  }))
  found(inspection)
}

/** What is good is paid for. */
export function found({ header }: Writing) {
  limit(header)
  const { VerifyDeliveryQuantity, VerifyScrapQuantity } = header
  const [good, scrap] = [VerifyDeliveryQuantity, VerifyScrapQuantity].map(part => round(part * hoursOf(header.ProcessName)))
  Object.assign(header, { DeliveryDuration: good, ScrapDuration: scrap, ElementMoney: round(good * 25) })
}
