// Who agreed to a document, and who still has to.
import { chance } from '../world/chance'
import { day } from '../world/days'
import { approver, named } from '../world/people'
import type { Person } from '../world/people'
import type { Document, Step } from './archive'
import type { Kind } from './kinds'
import { phaseOf } from './progress'

/** Whoever is asked is asked anew each time, so that nobody decides on what was changed since he saw it. */
let nodes = 0

export function step(StepID: number, who: Person, StepStatusName: Step['StepStatusName'] = '待审批', date = ''): Step {
  const decided = StepStatusName === '同意' || StepStatusName === '不同意'
  return {
    ApprovalOrderID: StepID,
    NodeID: `N${(nodes += 1)}`,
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
  const after = day(1, header.BillDate) < day() ? day(1, header.BillDate) : header.BillDate
  const ways = [
    [step(1, approver)],
    [step(1, approver, '同意', after), step(2, named('陈建国'))],
    [step(1, approver, '同意', after)],
    [step(1, approver, '不同意', after)],
  ]
  if (!needsApproval(kind)) return []
  const odd = chance(...seed, 'steps') < 0.25
  if (phaseOf(document) === 'draft') return odd ? ways[3] : []
  if (phaseOf(document) === 'waiting') return odd ? ways[1] : ways[0]
  return ways[2]
}
