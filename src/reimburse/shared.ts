// What loans and expenses have in common: where they are asked, how payments are checked, and what there is to know of each, for
// their own details and for those who approve them.
import { actions, date, dates, isSet, long, names, number, pick, remark, text, wheel } from '../lib/document/definition'
import type { Actions, Card, Check, Control, Doc, Facts, Fields, Lines, Records, Row } from '../lib/document/definition'

/** What the server calls these actions here. */
const called: Record<string, string> = {
  getStatusDetail: 'StatusDetail',
  getList: 'QueryCondition',
  getOne: 'QueryOne',
  Check: 'submit',
  Abandon: 'Recall',
}
/**
 * `LoanHandle` is read at /admin/BX_LoanHandle_QueryOne, and what it can be made from at /admin/BX_LoanHandle/ReferApply. The
 * actions in `odd` are asked by their own names, and without the slash.
 */
export const bx = (stem: string, title: string, ...odd: string[]): Doc => ({
  name: 'BX' + stem,
  title,
  stem,
  countIds: names('dtj dsp dzf yzf'),
  path(action) {
    const joint = /^Refer|.Create$/.test(action) && !odd.includes(action) ? '/' : '_'
    return `/admin/BX_${stem}${joint}${odd.includes(action) ? action : (called[action] ?? action)}`
  },
})

/** The two bounds of a filter. */
export const billDates: Control = { ...dates, name: 'BillDate' }
/** Who asks for money, or brings it back. */
export const applicant = {
  申请部门: { ...pick('Dept'), button: 'sqbm' },
  申请人: { ...pick('BXPerson', 'Person'), button: 'sqr' },
}
/** Finds whose money it is. */
export const duty = (dept: string, person: string): Record<string, Control> => ({
  [dept]: pick('Dept', 'DutyDept'),
  [person]: pick('BXPerson', 'DutyPerson'),
})

const isUnclosed = ({ ClosedownFlag }: Row) => ClosedownFlag != null && !isSet(ClosedownFlag)
/** Payments pass through no approver's inbox: they are checked on their own details, and then once more. */
export const reviewed: Actions = {
  删除: actions.删除,
  修改: actions.修改,
  审核: { ...actions.提交, done: '审核成功!' },
  撤回: actions.撤回,
  复审: {
    when: header => header.Checker !== '' && isUnclosed(header),
    path: 'Close',
    unasked: true,
    done: '复审完成!',
    then: 'back',
  },
}

/** Who handles a payment, and for whom; `dept` and `person` say what these two are called. */
export const handling = (dept: string, person: string): Fields => ({
  办理日期: date('BillDate'),
  '*部门': pick('Dept'),
  '*经办人': pick('BXPerson', 'Person'),
  [dept]: pick('DutyDept'),
  [person]: pick('BXDutyPerson', 'DutyPerson'),
})
/** What is written about a repayment. `remarking` stands above the sheet for its remark, if not "备注". */
export const repayNotes = (remarking?: string): Fields => ({
  还款说明: remark('RepayDescribe', '编辑'),
  备注: remark('Remark', remarking),
})
/** The account that money goes out of or comes in on, and the bank that it is at. */
export const account: Control = { ...wheel('TradingAccount'), also: names('BankCode BankName') }

/** Where the money goes. Nobody's goes to somebody else's account. */
export const payee: Fields = {
  支行: { ...text('BranchBankName'), needs: 'DutyPersonCode' },
  银行账号: { ...text('BankAccount'), needs: 'DutyPersonCode' },
}

/** What is lent must be said, and can't be less than nothing; whether it can be nothing is the server's to say. */
export const moneyCheck = (member: string, called: string): Record<string, Check> => ({
  [member](row) {
    const money = row[member] ?? ''
    if (money === '') return `请填写${called}！`
    return Number(money) < 0 ? `请正确填写${called}！` : undefined
  },
})

const bearer: Card = [{ 费用部门: 'DutyDeptName', 工程项目: 'DutyProjectName' }]
const bills: Card = [{ 单据数: 'NumberBills', 税额: 'TaxMoney' }, { 备注: long('RemarkSub') }]

const subsidies: Records = {
  table: 'SubsidyTable',
  heading: 'ReimburseItemName',
  card: [
    { 出差城市: 'CityName', 出差天数: 'SubsidyQuantity' },
    { 补助标准: 'SubsidyPrice', 标准上限: 'LimitSubsidyPrice' },
    { 补助金额: 'SubsidyMoney', 单据数: 'NumberBills' },
    ...bearer,
    { 备注: long('RemarkSub') },
  ],
}
const expenses: Records = {
  table: 'ExpenseTable',
  heading: 'ReimburseItemName',
  card: [{ 费用金额: 'ExpenseMoney', '税率%': 'TaxRate' }, ...bearer, ...bills],
}
const journeys: Records = {
  table: 'JourneyTable',
  heading: row => `${row.StartingPoint ?? ''} → ${row.TerminalPoint ?? ''}`,
  card: [
    { 出发日期: 'StartingTime', 到达日期: 'TerminalDate' },
    { 报销项目: 'ReimburseItemName', 交通工具: 'TrafficTypeName' },
    { 行程金额: 'JourneyMoney', '税率%': 'TaxRate' },
    ...bearer,
    ...bills,
  ],
}
const loans: Records = {
  table: 'LoanTable',
  heading: 'LoanHandleCode',
  card: [{ 借款金额: 'HandleMoney', 未还金额: 'ERemainderMoney' }, { 借款说明: long('LoanDescribe') }],
}
const receipts: Records = {
  table: 'PurchaseTable',
  heading: 'InOutCode',
  card: [{ 采购金额: 'PurchaseMoney', 税额: 'TaxMoney' }, { 备注: long('RemarkSub') }],
}
const purchased: Records = {
  table: 'DetailTable',
  card: [
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 数量: 'Quantity', 金额: 'PurchaseMoney' },
  ],
}

/** What is claimed, and what for. */
const claimed: Card = [
  { 报销说明: long('ReimburseDescribe') },
  { 补助金额: 'SubsidyMoney', 费用金额: 'ExpenseMoney' },
  { 行程金额: 'JourneyMoney', 报销金额: 'ClaimingMoney' },
]

/** What an application asks for, wherever it is looked at. */
export const spent: Record<string, Records> = {
  报销补助: subsidies,
  报销费用: expenses,
  行程费用: journeys,
  冲抵借款: loans,
  采购入库: receipts,
  采购物资: purchased,
}
export const regions = {
  报销补助: 'ccbz',
  报销费用: 'ccfy',
  行程费用: 'xcfy',
  冲抵借款: 'jkxx',
  采购入库: 'cgxx',
  采购物资: 'hpmx',
  付款信息: 'zfxx',
  审批信息: 'zfxx',
}

export const reimburseApply: Facts = {
  header: [
    { 申请单号: 'ReimburseApplyCode', 申请日期: 'BillDate' },
    { 部门: 'DeptName', 申请人: 'PersonName' },
    ...claimed,
    { 备注: long('Remark') },
  ],
  sections: { ...spent, 审批信息: 'approvals' },
}

export const claimingExpense: Facts = {
  header: [
    { 报销单号: 'ClaimingExpenseCode', 报销日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 报销部门: 'DutyDeptName', 报销人: 'DutyPersonName' },
    { 申请单号: 'ReimburseApplyCode' },
    ...claimed,
    { 备注: long('Remark') },
  ],
  sections: {
    ...spent,
    付款信息: [
      { 付款账号: 'TradingAccountName', 结算方式: 'SettleName' },
      { 开户银行: 'BankName', 支行: 'BranchBankName' },
      { 银行账号: 'BankAccount' },
    ],
    审批信息: 'approvals',
  },
}

export const loanApply: Facts = {
  header: [
    { 申请单号: 'LoanApplyCode', 申请日期: 'BillDate' },
    { 申请部门: 'DeptName', 申请人: 'PersonName' },
    { 费用类别: 'ExpenseSortName', 工程项目: 'ProjectName' },
  ],
  sections: {
    借款信息: [
      { 借款金额: 'LoanMoney' },
      { 借款日期: 'LoanDate', 还款日期: 'RepayDate' },
      { 借款说明: long('LoanDescribe') },
      { 备注: long('Remark') },
    ],
    审批信息: 'approvals',
  },
}

/** A loan that is paid back, and what is left of it. */
export const owed = { heading: 'LoanHandleCode', card: [{ 借款金额: 'HandleMoney', 未还金额: 'ERemainderMoney' }] satisfies Card }

export const repayApply: Facts = {
  header: [
    { 申请单号: 'RepayApplyCode', 申请日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 还款金额: 'RepayMoney' },
  ],
  sections: {
    还款明细: { ...owed, card: [...owed.card, { 还款金额: 'RepayMoney' }] },
    还款说明: [{ 还款说明: long('RepayDescribe') }, { 备注: long('Remark') }],
    审批信息: 'approvals',
  },
}

/** The same on forms, where people say how much of each they pay back. */
export const repaid: Omit<Lines, 'sends'> = {
  section: '还款明细',
  region: 'jkxx',
  heading: owed.heading,
  card: [...owed.card, { 还款金额: number('RepayMoney') }],
  fixed: true,
}
