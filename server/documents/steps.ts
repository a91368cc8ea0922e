// Who agreed to a document, and who still has to.
import { chance } from '../world/chance'
import { day } from '../world/days'
import { approver, named } from '../world/people'
import type { Person } from '../world/people'
import type { Document, Step } from './archive'
import type { Kind } from './kinds'
import { phaseOf } from './progress'

export function step(StepID: number, who: Person, StepStatusName: Step['StepStatusName'] = '待审批', date = ''): Step {
  const decided = StepStatusName === '同意' || StepStatusName === '不同意'
  return {
    ApprovalOrderID: StepID,
    // Nobody decides on what was changed since he saw it: he is asked anew.
    NodeID: crypto.randomUUID(),
    StepID,
    NodeName: StepID === 1 ? '部门经理审批' : '总经理审批',
    NodeApprovalName: who.PersonName,
    ApproveName: who.PersonName,
    StepStatusName,
    IsPass: StepStatusName === '同意',
    FinishApproveTime: decided ? date : '',
    ApproveText: decided ? StepStatusName : '',
  }
}

/** As the history shows them, with how long each took, or has waited so far. */
export function history({ header, steps }: Document): Step[] {
  let since = header.CheckDate
  return steps.map(step => {
    const until = step.FinishApproveTime || day()
    const days = since ? Math.round((Date.parse(until) - Date.parse(since)) / 86_400_000) : 0
    since = step.FinishApproveTime
    return { ...step, ApproveDuration: days ? `${days}天` : '不到1天' }
  })
}

export const waiting = ({ steps }: Document) => steps.find(({ StepStatusName }) => StepStatusName === '待审批')
export const decided = ({ steps }: Document) => steps.findLast(({ StepStatusName }) => /同意/.test(StepStatusName))
/** 1 to 4, as the inbox is divided. */
export function state({ steps }: Document): number {
  if (steps.some(({ StepStatusName }) => StepStatusName === '不同意')) return 4
  if (steps.every(({ IsPass }) => IsPass)) return 3
  return steps.some(({ IsPass }) => IsPass) ? 2 : 1
}

const needsApproval = ({ views }: Kind) => views.some(({ inbox }) => inbox)

/** What a submitted document has to go through. */
export const stepsFor = (kind: Kind) => (needsApproval(kind) ? [step(1, approver)] : [])

/** Where the approval of an older document stands. */
export function pastSteps(document: Document, ...seed: unknown[]): Step[] {
  const { kind, header } = document
  if (!needsApproval(kind)) return []
  const next = day(1, header.BillDate)
  const date = next < day() ? next : header.BillDate
  const agreed = step(1, approver, '同意', date)
  const odd = chance(...seed, 'steps') < 0.25
  switch (phaseOf(document)) {
    case 'draft':
      return odd ? [step(1, approver, '不同意', date)] : []
    case 'waiting':
      return odd ? [agreed, step(2, named('陈建国'))] : [step(1, approver)]
    default:
      return [agreed]
  }
}
