// Production: plans, tasks, what they need, what they yield and who works on them.
import { minus, sum } from '../../src/lib/document/figures'
import { day } from '../world/days'
import { aim, lacking, order, pick, plan, used } from './products'
import type { DocumentType, Origin, Phase, Types, Writing } from './record'
import { counted, found, handOver, inspect, reported, section, timed } from './workshop'

const states = ['Established', 'Confirmation', 'Release', 'Executive', 'Complete']
const phases: Phase[] = ['draft', 'waiting', 'open', 'open', 'done']
const moves = { Release: 3, Retract: 2, Technology: 5 }

/** What is ready is asked to be received, and then is. */
const produced: DocumentType['followers'] = {
  EDeliveryTaskQuantity: ['SCDeliveryOut', 'SCSimplifyOut'],
  EDeliveryDeliveryQuantity: ['SCDeliveryOut', 'SCSimplifyOut.VerifyDeliveryQuantity'],
  EDeliveryScrapQuantity: 'SCSimplifyOut.VerifyScrapQuantity',
  OutQuantity: 'KFDeliveryIn',
  EDeliveryDate: ['SCDeliveryOut', 'SCSimplifyOut'],
  // Work begins with the materials, where somebody asked for them.
  EManufactureDate: ['SCSimplifyOut', 'SCDeliveryOut', 'SCPickApprise'],
}
/** What inspectors found, on the line that they looked at. */
const verified = {
  VerifyDeliveryQuantity: 'SCTaskVerify',
  VerifyScrapQuantity: 'SCTaskVerify.VerifyScrapQuantity',
  DeliveryDuration: 'SCTaskVerify.DeliveryDuration',
  ScrapDuration: 'SCTaskVerify.ScrapDuration',
} as const
/** What workers made of it, and what inspectors found of that. */
const worked = {
  EDeliveryQuantity: 'SCTaskOutput',
  EDeliveryDate: 'SCTaskOutput',
  EVerifyDeliveryQuantity: verified.VerifyDeliveryQuantity,
  EVerifyScrapQuantity: verified.VerifyScrapQuantity,
  EVerifyerName: 'SCTaskVerify.VerifyerName',
  EVerifyDate: 'SCTaskVerify',
} as const

const ordered: Origin = { type: 'SCPRCOrder', whole: true }
/** Who works on it, materials and processes alike, counts at the task. */
const parts: DocumentType['parts'] = {
  FeedRequirementTable: {
    by: 'MatInCode',
    followers: {
      PickingQuantity: 'KFPickingOut',
      ProductNumber: 'KFPickingOut.ProductNumber',
      ReturnBackQuantity: 'KFPickingBack',
    },
  },
  ROSRequirementTable: {
    by: 'ProcessCode',
    followers: { AssignQuantity: 'SCTaskIndivid', FeedQuantity: 'SCTaskOutput', ...verified },
  },
  ProcessTaskTable: { by: 'ProcessCode', followers: { ...worked, EPersonName: 'SCTaskOutput.PersonName' } },
}
const task: DocumentType = {
  partner: 'whoever',
  makes: true,
  count: { quantity: 'TaskQuantity' },
  taken: true,
  followers: produced,
  draft: aim,
  received: plan,
  past: aim,
  told: used,
}

/** Each value once, where a header names all that its lines were made of. */
const join = (values: unknown[]) => [...new Set(values)].filter(Boolean).join()

/** All that came out is good but for what had to be scrapped. Nobody says of which task that was, so it counts at the first. */
function countYield({ header, tables }: Writing) {
  let scrap = header.VerifyScrapQuantity
  for (const line of tables.SubTable) {
    line.VerifyScrapQuantity = Math.min(scrap, line.Quantity)
    line.VerifyDeliveryQuantity = minus(line.Quantity, line.VerifyScrapQuantity)
    scrap = minus(scrap, line.VerifyScrapQuantity)
  }
  header.AcceptQuantity = sum(tables.SubTable, 'Quantity')
  header.VerifyDeliveryQuantity = sum(tables.SubTable, 'VerifyDeliveryQuantity')
}
function assemble(output: Writing) {
  const { header, tables } = output
  header.VerifyScrapQuantity = 0
  header.SimplifyMainID = join(tables.SubTable.map(({ SimplifyMainID }) => SimplifyMainID))
  header.PRCTaskCode = join(tables.SubTable.map(({ SimplifyCode }) => SimplifyCode))
  countYield(output)
}

export const production: Types = {
  SCPRCOrder: {
    from: {
      PlanOrder: { type: 'SCPlanOrder', whole: true, shows: { rest: 'OrderQuantity' } },
      SellOrder: { type: 'XSSellOrder', shortage: 'KFSellOut', as: 'SellOrder' },
      Product: { type: 'SCGap', whole: true },
    },
    partner: 'whoever',
    makes: true,
    count: { quantity: 'OrderQuantity' },
    draft: lack => order(lack, day()),
    past: it => order(it, it.header.BillDate),
    followers: { ETaskQuantity: ['SCPRCTask', 'SCSimplifyTask'], ...produced },
    rest: { ENoAssignQuantity: 'ETaskQuantity' },
    told: used,
    answers: { CompletelyCheck: lacking },
    phases,
    states,
    moves,
  },

  SCPRCTask: { ...task, from: { PRCOrder: ordered }, parts, phases, states, moves },
  SCSimplifyTask: { ...task, from: { PRCOrder: ordered } },

  SCPickApprise: {
    from: { Task: { type: 'SCPRCTask', whole: true, by: 'once' } },
    draft: pick,
    followers: { EPickQuantity: 'KFPickingOut', EOutQuantity: 'KFPickingOut', EOutDrawTime: 'KFPickingOut' },
  },

  SCDeliveryOut: {
    from: {
      Task: { type: 'SCPRCTask', whole: true, shows: { all: 'Quantity', taken: 'ApplyQuantity', rest: 'SurplusQuantity' } },
    },
    makes: true,
    drafts: 'PU',
    followers: { EMoveInQuantity: 'KFDeliveryIn' },
  },

  SCSimplifyOut: {
    from: { Task: { type: 'SCSimplifyTask', whole: true } },
    drafts: 'PU',
    draft: assemble,
    // Of a new output only the header knows its tasks, in the order of the lines.
    received(output) {
      const tasks = String(output.header.SimplifyMainID).split(',')
      output.tables.SubTable.forEach((line, index) => (line.SimplifyMainID ||= tasks[index] ?? tasks[0]))
      countYield(output)
    },
  },

  // A section of a task that is handed to a team; its lines are the processes of the section.
  SCTaskAssign: {
    makes: true,
    from: {
      Section: {
        type: 'SCPRCTask',
        into: 'MainTable',
        table: { name: 'SectionTable', key: 'SectionID' },
        shows: { taken: 'EAssignQuantity', rest: 'RemainingQuantity' },
      },
    },
    count: { quantity: 'TaskQuantity' },
    draft({ tables }) {
      for (const line of tables.SubTable) line.AssignQuantity = line.TaskQuantity
    },
    becomes: handOver,
    past: section,
    followers: { ...worked, EIndividQuantity: 'SCTaskIndivid', EPersonName: 'SCTaskIndivid.PersonName' },
    rest: { RemainingQuantity: 'EIndividQuantity' },
  },

  SCTaskIndivid: {
    makes: true,
    from: { Assign: { type: 'SCTaskAssign', shows: { taken: 'EAssignQuantity', rest: 'RemainingQuantity' } } },
    count: { quantity: 'IndividQuantity' },
    byLine: true,
    draft: timed,
    followers: { ...worked, ...verified, DeliveryQuantity: 'SCTaskOutput' },
  },

  SCTaskOutput: {
    makes: true,
    from: { Individ: { type: 'SCTaskIndivid' } },
    count: { quantity: 'DeliveryQuantity' },
    byLine: true,
    draft: report => reported(report, day()),
    received: counted,
    past(report) {
      timed(report)
      reported(report, report.header.BillDate)
    },
    followers: {
      ...verified,
      ElementMoney: 'SCTaskVerify.ElementMoney',
      VerifyerName: 'SCTaskVerify.VerifyerName',
      VerifyDate: 'SCTaskVerify',
    },
  },

  SCTaskVerify: {
    from: { Output: { type: 'SCTaskOutput', by: 'once', into: 'MainTable' } },
    count: { quantity: 'VerifyDeliveryQuantity' },
    phases: ['draft', 'done', 'nobody'],
    draft: inspection => inspect(inspection, day()),
    received: found,
    past: inspection => inspect(inspection, inspection.header.BillDate),
  },

  SCPlanOrder: {
    unseen: { title: '生产需求', stem: 'PlanOrder', key: 'PlanOrderID' },
    partner: 'whoever',
    makes: true,
    count: { quantity: 'OrderQuantity' },
    past(demand) {
      demand.header.AssignDate = demand.header.BillDate
      order(demand, demand.header.BillDate)
    },
  },
  SCGap: { gaps: true, unseen: { title: '生产缺口', stem: 'Gap' } },
  SCReturn: {
    from: { Picking: { type: 'KFPickingOut', back: true } },
    count: { quantity: 'OutQuantity' },
    followers: { EMoveInQuantity: 'KFPickingBack' },
    unseen: { title: '车间退回', stem: 'Ingoing' },
  },
}
