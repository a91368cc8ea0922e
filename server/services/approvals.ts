// The inbox in which an approver decides.
import type { Row } from '../../src/lib/document/definition'
import { pathOf } from '../../src/lib/document/keys'
import { sign } from '../documents/archive'
import type { Archive, Document } from '../documents/archive'
import type { Kind, View } from '../documents/kinds'
import { tablesOf, wholeOf } from '../documents/outcomes'
import { decided, state, step, waiting } from '../documents/steps'
import { key, page, Refusal, statusRows, texts } from '../wire'
import type { Params, Services } from '../wire'
import { day } from '../world/days'
import { coded } from '../world/people'
import type { Person } from '../world/people'
import { filtered } from './filter'

/**
 * In the order of the state numbers, which start at 1: state 3 has the code 03 and the name 已通过.
 */
const states = ['待审批', '审批中', '已通过', '未通过']

export function createApprovals(archive: Archive) {
  /** What the inbox knows beyond the document. */
  function withApproval(document: Document, user: Person): Row {
    // The first is the step that is to be decided next, the second the one decided last. Either
    // may be absent, hence the empty texts and the optional chaining below.
    const next = waiting(document)
    const last = decided(document)
    return {
      ...wholeOf(document),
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
    document.takes.length > 0 || document.tab > 3 || (state(document) === 4 && document.tab !== 1)

  /** Moves the document itself along with what was decided. */
  function settle(document: Document) {
    // States 1 and 2 put the document on tab 2, state 3 on tab 3, and a refusal, state 4, back on
    // tab 1. The steps must be up to date before this runs, as the state is read from the
    // document.
    document.tab = [2, 2, 3, 1][state(document) - 1]
    // Back on tab 1 the document is signed without a person. If a recall then takes it off that
    // tab and Checker is empty, the maker signs again.
    if (document.tab === 1) sign(document)
    else if (!document.header.Checker) sign(document, coded(document.header.Maker), day())
  }

  /** Everything that passes through the user's hands. */
  const routed = (kind: Kind, user: Person) =>
    archive.of(kind).filter(({ steps }) => steps.some(({ ApproveName }) => ApproveName === user.PersonName))

  function services({ kind, doc, list }: View): Services {
    const own = (params: Params, user: Person, member: string) => {
      const document = archive.find(kind, key(params, member))
      // A document without steps passes through nobody's hands, so this test has to precede the
      // next one for the user to learn that it was withdrawn.
      if (!document.steps.length) throw new Refusal('单据已撤回')
      if (!routed(kind, user).includes(document)) throw new Refusal('单据不在您的审批范围内')
      return document
    }

    const actions: Services = {
      getStatusDetail: (_, user) => ({ data: statusRows('Approval', states.length, routed(kind, user).map(state)) }),

      getList(params, user) {
        const [code] = texts(params, ['ApprovalStatusCode'])
        const found = routed(kind, user).filter(document => `0${state(document)}` === code)
        // The filter has made a new array, so reversing it in place doesn't disturb the archive's
        // order.
        const rows = found.reverse().map(document => withApproval(document, user))
        return page(filtered(rows, list!, params), params)
      },

      getOne(params, user) {
        const document = own(params, user, doc.loadedBy ?? 'id')
        return { data: { MainTable: [withApproval(document, user)], ...tablesOf(document) } }
      },

      approval(params, user) {
        const document = own(params, user, kind.key)
        const [text] = texts(params, ['ApproveText'])
        const next = waiting(document)
        // If no step is waiting, next is undefined and the comparison fails too, so a second
        // decision on a finished document is refused here.
        if (next?.ApproveName !== user.PersonName) throw new Refusal('单据已审批，请刷新后重试')
        // The screen sends back the NodeID and StepID it got from withApproval. If the same user
        // has since come to be asked at another step, the decision isn't applied to that one by
        // mistake.
        if (key(params, 'NodeID') !== next.NodeID || key(params, 'StepID') !== String(next.StepID)) {
          throw new Refusal('审批节点已变化，请刷新后重试')
        }
        const pass = key(params, 'IsPass')
        if (!['0', '1'].includes(pass)) throw new Refusal('参数应为 0 或 1：IsPass')
        // The step is overwritten in place, so next.IsPass below already holds the new decision.
        Object.assign(next, step(next.StepID, user, pass === '1' ? '同意' : '不同意', day()), { ApproveText: text })
        // StepID counts from 1 while the array counts from 0, so the StepID of a step is the index
        // of the one after it. Past the last step this is undefined.
        const later = document.steps[next.StepID]
        if (next.IsPass && later) later.StepStatusName = '待审批'
        settle(document)
      },

      recall(params, user) {
        const document = own(params, user, kind.key)
        const last = decided(document)
        // The same rule as IsCanUndoneApproval, tested again because the document may have moved
        // on since the list was shown.
        if (last?.ApproveName !== user.PersonName || isHandled(document)) throw new Refusal('单据已处理，不能撤回审批')
        // Made without a decision or a date, the step is open again. Those after it return to 待流转:
        // recalling step 1 of 3 resets steps 2 and 3.
        Object.assign(last, step(last.StepID, user))
        for (const later of document.steps.slice(last.StepID)) later.StepStatusName = '待流转'
        settle(document)
      },
    }
    return Object.fromEntries(Object.entries(actions).map(([action, service]) => [pathOf(doc, action), service]))
  }

  return {
    services,
    // Counts the documents in state 1 alone; those already partly approved, in state 2, are left
    // out.
    waiting: (kind: Kind, user: Person) => routed(kind, user).filter(document => state(document) === 1).length,
  }
}
