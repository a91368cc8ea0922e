// Who agreed to a document, who still has to, and the inbox in which an approver decides.
import type { Row } from '../src/lib/document/definition'
import { pathOf } from '../src/lib/document/keys'
import { phaseOf, sign, statusRows } from './archive'
import type { Archive, Document, Step } from './archive'
import { chance } from './chance'
import { day } from './days'
import { filtered } from './filter'
import type { Kind, View } from './kinds'
import type { Lineage } from './lineage'
import { approver, coded, named } from './people'
import type { Person } from './people'
import type { Sources } from './sources'
import { key, page, Refusal, texts } from './wire'
import type { Params, Service } from './wire'

const states = ['待审批', '审批中', '已通过', '未通过']

function step(StepID: number, who: Person, StepStatusName: Step['StepStatusName'] = '待审批', date = ''): Step {
  // Only a decided step carries a finishing date and a text; waiting ones, and those not yet
  // reached, leave both empty.
  const decided = StepStatusName === '同意' || StepStatusName === '不同意'
  return {
    ApprovalOrderID: StepID,
    NodeID: `N${StepID}`,
    StepID,
    NodeName: StepID === 1 ? '部门经理审批' : '总经理审批',
    NodeApprovalName: who.PersonName,
    ApproveName: who.PersonName,
    StepStatusName,
    IsPass: StepStatusName === '同意',
    ApproveDuration: decided ? '3小时' : '1天',
    FinishApproveTime: decided ? date : '',
    ApproveText: decided ? StepStatusName : '',
  }
}

const waiting = ({ steps }: Document) => steps.find(({ StepStatusName }) => StepStatusName === '待审批')
/**
 * The pattern also matches 不同意, so this finds the latest decision whichever way it went.
 */
const decided = ({ steps }: Document) => steps.findLast(({ StepStatusName }) => /同意/.test(StepStatusName))
/** 1 to 4, as the inbox is divided. */
function state({ steps }: Document): number {
  // One refusal outweighs all else. One agreed step and one waiting give 2; a document without
  // steps gives 3, since `every` holds for an empty list.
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
  // The decision is dated a day after the bill only if that day is already past, else with the
  // bill's own date.
  const after = day(1, header.BillDate) < day() ? day(1, header.BillDate) : header.BillDate
  const ways = [
    [step(1, approver)],
    [step(1, approver, '同意', after), step(2, named('陈建国'))],
    [step(1, approver, '同意', after)],
    [step(1, approver, '不同意', after)],
  ]
  if (!needsApproval(kind)) return []
  // About a quarter of the documents take the rarer way: a draft that was refused, or a waiting
  // document whose first step is agreed and whose second is open.
  const odd = chance(...seed, 'steps') < 0.25
  if (phaseOf(document) === 'draft') return odd ? ways[3] : []
  if (phaseOf(document) === 'waiting') return odd ? ways[1] : ways[0]
  return ways[2]
}

/**
 * Serves the inbox from the steps kept on each document. No approval state is stored: it is worked
 * out from the steps whenever needed, so deciding and recalling change the steps in place and then
 * call `settle` to bring the document's tab into line.
 */
export function createApprovals(archive: Archive, lineage: Lineage, sources: Sources) {
  /** What the inbox knows beyond the document. */
  function withApproval(document: Document, user: Person): Row {
    // With no step waiting, or none decided, the name compared is undefined, and the matching
    // permission comes out false.
    const next = waiting(document)
    const last = decided(document)
    return {
      ...sources.headerOf(document),
      ApprovalStatusCode: `0${state(document)}`,
      ApprovalStatusName: states[state(document) - 1],
      NodeID: next?.NodeID ?? '',
      StepID: next?.StepID ?? '',
      IsCanApprove: next?.ApproveName === user.PersonName,
      IsCanUndoneApproval: last?.ApproveName === user.PersonName && !isHandled(document),
    }
  }

  /** An approved document that others were made of can't go back, nor one that its maker submitted anew. */
  const isHandled = (document: Document) =>
    lineage.isCited(document) || document.tab > 3 || (state(document) === 4 && document.tab !== 1)

  /** Moves the document itself along with what was decided. */
  function settle(document: Document) {
    // States 1 and 2 keep the document under tab 2, full agreement moves it to 3, and a refusal
    // sends it back to 1 as a draft.
    document.tab = [2, 2, 3, 1][state(document) - 1]
    // A draft has no submitter. When a refusal is recalled, the document leaves tab 1 with that
    // field empty, so it is signed again in its maker's name.
    if (document.tab === 1) sign(document)
    else if (!document.header.Checker) sign(document, coded(document.header.Maker), day())
  }

  /** Everything that passes through the user's hands. */
  const routed = (kind: Kind, user: Person) =>
    archive.of(kind).filter(({ steps }) => steps.some(({ ApproveName }) => ApproveName === user.PersonName))

  function services({ kind, doc, list }: View): Record<string, Service<Person>> {
    // An id alone isn't enough: the user must be named in one of the document's steps, whether
    // that step is decided or not.
    const own = (params: Params, user: Person, member: string) => {
      const document = archive.find(kind, key(params, member))
      if (!routed(kind, user).includes(document)) throw new Refusal('单据不在您的审批范围内')
      return document
    }

    const actions: Record<string, Service<Person>> = {
      getStatusDetail: (_, user) => ({ data: statusRows('Approval', states.length, routed(kind, user).map(state)) }),

      getList(params, user) {
        const [code] = texts(params, ['ApprovalStatusCode'])
        const found = routed(kind, user).filter(document => `0${state(document)}` === code)
        // `found` is a filtered copy, so reversing it to put the latest first leaves the archive's
        // order alone.
        const rows = found.reverse().map(document => withApproval(document, user))
        return page(filtered(rows, list!.filter, params), params)
      },

      getOne(params, user) {
        const document = own(params, user, doc.loadedBy ?? 'id')
        return { data: { MainTable: [withApproval(document, user)], ...sources.tablesOf(document) } }
      },

      approval(params, user) {
        const document = own(params, user, kind.key)
        const [text] = texts(params, ['ApproveText'])
        const next = waiting(document)
        if (next?.ApproveName !== user.PersonName) throw new Refusal('单据已审批，请刷新后重试')
        // The client sends back the step it was showing, so a decision made on an outdated screen
        // can't land on another step.
        if (key(params, 'NodeID') !== next.NodeID || key(params, 'StepID') !== String(next.StepID)) {
          throw new Refusal('审批节点已变化，请刷新后重试')
        }
        const pass = key(params, 'IsPass')
        if (!['0', '1'].includes(pass)) throw new Refusal('参数应为 0 或 1：IsPass')
        // Overwrites the waiting step with a decided one. The user's text is assigned last and
        // replaces the default wording, even when it is empty.
        Object.assign(next, step(next.StepID, user, pass === '1' ? '同意' : '不同意', day()), { ApproveText: text })
        // Step numbers count from 1 and indexes from 0, so the number of this step is the index of
        // the next: after step 1 comes `steps[1]`.
        const later = document.steps[next.StepID]
        if (next.IsPass && later) later.StepStatusName = '待审批'
        settle(document)
        return {}
      },

      recall(params, user) {
        const document = own(params, user, kind.key)
        const last = decided(document)
        // Only whoever decided last can take it back, and only while nothing has been built on the
        // decision.
        if (last?.ApproveName !== user.PersonName || isHandled(document)) throw new Refusal('单据已处理，不能撤回审批')
        Object.assign(last, step(last.StepID, user))
        // Later steps must stop waiting, or two would be open at once. If step 1 is recalled while
        // step 2 waits, step 1 waits again, step 2 is put on hold and the state falls from 2 to 1.
        for (const later of document.steps.slice(last.StepID)) later.StepStatusName = '待流转'
        settle(document)
        return {}
      },
    }
    // Keys each service by the path under which this view's document calls the action.
    return Object.fromEntries(Object.entries(actions).map(([action, service]) => [pathOf(doc, action), service]))
  }

  return {
    services,
    // Counts documents on which nobody has decided yet; after a first agreement the state is 2 and
    // they drop out.
    waiting: (kind: Kind, user: Person) => routed(kind, user).filter(document => state(document) === 1).length,
  }
}
