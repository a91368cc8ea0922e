// Production: plans, tasks, what they need, what they yield and who works on them.
import type { Types } from './record'

const states = ['Established', 'Confirmation', 'Release', 'Executive', 'Complete']
const moves = { Release: 3, Retract: 2, Technology: 5 }

export const production: Types = {
  SCPRCOrder: {
    from: {
      PlanOrder: { type: 'SCPlanOrder', whole: true, by: 'once' },
      SellOrder: { type: 'XSSellOrder', shortage: true, as: 'SellOrder' },
      Product: { type: 'SCGap', whole: true },
    },
    states,
    moves,
  },

  SCPRCTask: { from: { PRCOrder: { type: 'SCPRCOrder', whole: true, by: 'once' } }, states, moves },

  SCSimplifyTask: { from: { PRCOrder: { type: 'SCPRCOrder', whole: true, by: 'once' } } },

  SCPickApprise: { from: { Task: { type: 'SCPRCTask', whole: true, by: 'once' } } },

  SCDeliveryOut: { from: { Task: { type: 'SCPRCTask', whole: true } }, drafts: 'PU' },

  SCSimplifyOut: { from: { Task: { type: 'SCSimplifyTask', whole: true } }, drafts: 'PU' },

  SCTaskAssign: { from: { Section: { type: 'SCPRCTask', whole: true, by: 'once' } } },

  SCTaskIndivid: { from: { Assign: { type: 'SCTaskAssign' } } },

  SCTaskOutput: { from: { Individ: { type: 'SCTaskIndivid' } } },

  SCTaskVerify: { from: { Output: { type: 'SCTaskOutput' } } },

  SCPlanOrder: { unseen: { title: '生产需求', stem: 'PlanOrder', key: 'PlanOrderID' } },
  SCGap: { gaps: true, unseen: { title: '生产缺口', stem: 'Gap' } },
  SCReturn: { unseen: { title: '车间退回', stem: 'Ingoing' } },
}
