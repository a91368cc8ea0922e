// Every document type of the company, whether the app has screens for it yet or not.

/** Those of the app, by the names of their lists. */
type Seen =
  | `XS${'Quote' | 'SellOrder' | 'Delivery' | 'Reject' | 'SellOut' | 'SellExit'}`
  | `CG${'BuyOrder' | 'Requisite' | 'Planning' | 'Rewinding' | 'Inspect' | 'PayingApply'}`
  | `KF${'StockIn' | 'StockExit' | 'SellOut' | 'SellExit' | 'DeliveryIn' | 'PickingBack' | 'PickingApply' | 'PickingOut'}`
  | `KF${'ApplyMove' | 'MoveOut' | 'MoveIn'}`
  | `SC${'PRCOrder' | 'PRCTask' | 'PickApprise' | 'DeliveryOut' | 'SimplifyTask' | 'SimplifyOut'}`
  | `SC${'TaskAssign' | 'TaskIndivid' | 'TaskOutput' | 'TaskVerify'}`
  | `BX${'ReimburseApply' | 'ClaimingExpense' | 'ReimburseHandle'}`
  | `BX${'LoanApply' | 'LoanHandle' | 'RepayApply' | 'RepayHandle'}`
  | `PH${'SellOrder' | 'BuyOrder' | 'Requisite' | 'PayingApply' | 'Parity'}`
  | `PH${'BuyContract' | 'SellContract' | 'PayContract' | 'RecContract'}`
  | `PH${'ReimburseApply' | 'ClaimingExpense' | 'LoanApply' | 'RepayApply'}`

/** Those that only the server keeps: other documents are made from them, or approvers decide on them. */
type Unseen =
  | `XS${'SellContract' | 'RecContract'}`
  | `CG${'BuyContract' | 'PayContract' | 'Inquiry' | 'Parity' | 'Invoice' | 'SettleOut' | 'Payables'}`
  | `CG${'ReturnNotify' | 'MentNotify'}`
  | `SC${'PlanOrder' | 'Gap' | 'Return'}`

export type Name = Seen | Unseen
