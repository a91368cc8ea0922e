// The way that every product takes through the workshops.
import type { Row } from '../../src/lib/document/definition'
import { sum } from '../../src/lib/document/figures'
import { round } from '../world/chance'
import { rowOf } from '../world/references'

/** Process, where it is done, on what, and the hours that a piece takes. */
const routing = (
  [
    ['下料', '加工中心', '加工中心', 0.1],
    ['车削', '加工中心', '数控车床', 0.3],
    ['钻孔', '加工中心', '加工中心', 0.2],
    ['焊接', '加工中心', '焊接工位', 0.25],
    ['装配', '装配中心', '装配工位', 0.5],
    ['调试', '检测中心', '试验台', 0.3],
    ['包装', '检测中心', '装配工位', 0.1],
  ] as const
).map(([process, center, resource, ProcessDuration], index, { length }): Row => ({
  ...rowOf('Process', process),
  ...rowOf('WorkCenter', center),
  ...rowOf('Resource', resource),
  SequenceID: (index + 1) * 10,
  ROSTaskID: index + 1,
  WIPCode: `W0${index + 1}`,
  ProcessDuration,
  RemarkSub: '',
  IsQualityVerify: process === '调试',
  IsExecCommission: false,
  IsDestinationOutput: index === length - 1,
}))

/** The processes that a number of pieces goes through. */
export const processes = (TaskQuantity: number, { UnitCode, UnitName }: Row): Row[] =>
  routing.map(process => ({
    ...process,
    TaskQuantity,
    MeasureUnitCode: UnitCode,
    MeasureUnitName: UnitName,
    WorkDuration: round(TaskQuantity * process.ProcessDuration),
  }))

/** How long one piece takes, in one process or in all. */
export const hoursOf = (process: string): number => routing.find(it => it.ProcessName === process)?.ProcessDuration ?? 0
export const hours = sum(routing, 'ProcessDuration')

/** Who works where. */
const teams: Record<string, string> = { 加工中心: '机加工组', 装配中心: '装配甲组', 检测中心: '装配乙组' }

/** What is done at one work centre is one section; it tells what is made there. */
export function sections(quantity: number, task: Row): Row[] {
  const all = processes(quantity, task)
  const { MatInCode, MaterialDescribe, BatchNumber, UnitCode, UnitName, RoutingID, DeliveryDate } = task
  return [...new Set(all.map(({ WorkCenterCode }) => WorkCenterCode))].map((WorkCenterCode, index) => {
    const own = all.filter(process => process.WorkCenterCode === WorkCenterCode)
    return {
      ...{ MatInCode, MaterialDescribe, BatchNumber, UnitCode, UnitName, RoutingID, DeliveryDate },
      SectionID: index + 1,
      WorkCenterCode,
      WorkCenterName: own[0].WorkCenterName,
      ...rowOf('ProductTeam', teams[own[0].WorkCenterName]),
      BeginProcessName: own[0].ProcessName,
      EndProcessName: own.at(-1)!.ProcessName,
      TaskQuantity: quantity,
      TaskDuration: sum(own, 'WorkDuration'),
    }
  })
}
