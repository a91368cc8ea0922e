/*
 * Checks what the screens for loans and repayments send to the server and ask of it. Tables of
 * cases take the four kinds of document through the same steps: draft, change, missing fields,
 * list, and actions on a stored document. The answers come from one header, in which own gives
 * most fields their own name as value, so a value that travels under a wrong name stands out. The
 * last part covers the screen on which somebody's loans are paid back together, which sends its
 * data in another form.
 */
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { names } from '../src/lib/document/definition'
import type { Row } from '../src/lib/document/definition'
import {
  answer,
  asked,
  button,
  element,
  empty,
  lines,
  open,
  own,
  person,
  refused,
  said,
  sent,
  take,
  texts,
  today,
  type,
} from './app'

const documentOf = (header: Row, ...lines: Row[]) => ({ code: 200, data: { MainTable: [header], SubTable: lines } })

// What the forms offer to choose from. The account comes with the bank it belongs to, which the
// test of accounts relies on.
beforeEach(() =>
  answer({
    '/admin/getExpenseSort_Help': { code: 200, rows: [{ ExpenseSortCode: '1', ExpenseSortName: '差旅费' }] },
    '/admin/getTradingAccount_Help': {
      code: 200,
      rows: [{ TradingAccountCode: '2', TradingAccountName: '基本户', BankCode: '3', BankName: '工商银行' }],
    },
  }),
)

// ---- What travels -------------------------------------------------------------------------------

/** A document as a server may send it, with more than any form wants. */
const header: Row = {
  ...own(`LoanApplyMainID LoanApplyCode LoanHandleMainID LoanHandleCode RepayApplyMainID RepayApplyCode RepayHandleMainID
    RepayHandleCode DeptCode DeptName PersonCode PersonName DutyDeptCode DutyPersonCode ProjectCode ExpenseSortCode SettleCode BankCode
    TradingAccountCode PayDraftNumber BranchBankName BankAccount LoanDate RepayDate LoanDescribe RepayDescribe Remark ClosedownFlag`),
  ...{ BillDate: '2020-01-01', LoanMoney: 1000.5, HandleMoney: 1000.5, RepayMoney: 80 },
}
/**
 * A line of a repayment; `more` comes last and so can replace the defaults.
 */
const loan = (more: Row): Row => ({ LoanHandleMainID: 'L', LoanHandleCode: 'JK1', HandleMoney: 500, ...more })
/**
 * What remains adds up to 100.1 + 0.2 = 100.3, what is repaid to 50 + 30 = 80. The two differ so
 * that a total shows where it came from: a draft sends 100.30, a stored application 80.00.
 */
const repaid = [
  loan({ RepayApplyMainID: 'old', RepayApplySubID: 5, RepayMoney: 50, ERemainderMoney: 100.1 }),
  loan({ RepayApplyMainID: 'old', RepayApplySubID: 7, RepayMoney: 30, ERemainderMoney: 0.2 }),
]

/**
 * These sets list what a kind of document should send. They are compared as a whole, so a further
 * field of the header that travelled with a value would fail the test. Amounts are numbers in the
 * header and texts here.
 */
const applied = own('ProjectCode ExpenseSortCode LoanDate LoanDescribe RepayDate Remark')
const paid = {
  ...own(`ProjectCode ExpenseSortCode SettleCode BankCode TradingAccountCode PayDraftNumber DutyDeptCode DutyPersonCode
    BranchBankName BankAccount LoanApplyMainID LoanApplyCode LoanDescribe RepayDate Remark`),
  HandleMoney: '1000.5',
}
const repayment = own('RepayApplyMainID RepayApplyCode RepayDescribe Remark')
const received = {
  ...own(`RepayHandleMainID RepayHandleCode SettleCode BankCode TradingAccountCode ExpenseSortCode PayDraftNumber DutyDeptCode
    DutyPersonCode`),
  ...{ ...repayment, HandleMoney: '1000.5' },
}
/**
 * The line takes its document ID from the header and not the 'old' it arrived with. In a draft the
 * lines are numbered anew, 1 and 2; a stored document keeps its 5 and 7.
 */
const repaidLine = (RepayApplySubID: string, RepayMoney: string) => ({
  ...{ RepayApplyMainID: 'RepayApplyMainID', LoanHandleMainID: 'L' },
  ...{ RepayApplySubID, RepayMoney },
})

/**
 * These must replace the DeptCode, the PersonCode and the date of 2020 that the draft's header
 * brings.
 */
const user = { BillDate: today, DeptCode: 'D1', PersonCode: 'P1' }
test.each([
  ['LoanHandle', 'ApplyCreate', '新增完成!', { map: paid }],
  [
    'RepayApply',
    'LoanHandleCreate',
    '创建成功!',
    // All that is left comes back, until somebody says otherwise.
    { map: { ...repayment, RepayMoney: '100.30' }, lines: [repaidLine('1', '50.00'), repaidLine('2', '30.00')] },
  ],
  ['RepayHandle', 'ApplyCreate', '创建成功!', { map: received }],
])('a %s takes from its draft what is the document’s, and nothing that is the user’s', async (name, draft, done, saved) => {
  answer({ [`/admin/BX_${name}/${draft}`]: documentOf(header, ...repaid) })
  // The promise settles once the screen is left, so it is kept here and awaited after saving.
  const closed = open(`BX${name}Create`, { id: ['1', '2'] })
  // Saving before the draft has arrived would send a form without its values.
  await expect.poll(() => texts('#LoanApplyCode, .record')).not.toEqual([])
  await button('保存').click()
  await said(done)
  expect(sent(`/admin/BX_${name}_Insert`)).toEqual([{ ...saved, map: { ...user, ...saved.map } }])
  await closed
})

/**
 * Unlike a new document, a changed one keeps the department and person it was stored with; the
 * date alone becomes today's.
 */
const stored = { BillDate: today, ...own('DeptCode PersonCode') }
test.each([
  [
    'LoanApply',
    'LoanApplyMainID',
    '修改完成!',
    { map: { ...own('LoanApplyMainID LoanApplyCode'), ...applied, LoanMoney: '1000.5' } },
  ],
  ['LoanHandle', 'id', '修改完成!', { map: { LoanHandleMainID: 'LoanHandleMainID', ...paid } }],
  [
    'RepayApply',
    'id',
    '修改成功!',
    { map: { ...repayment, RepayMoney: '80.00' }, lines: [repaidLine('5', '50.00'), repaidLine('7', '30.00')] },
  ],
  ['RepayHandle', 'id', '修改成功!', { map: received }],
])('a %s that is changed sends back all that was stored, dated today', async (name, key, done, saved) => {
  answer({ [`/admin/BX_${name}_QueryOne`]: documentOf(header, ...repaid) })
  void open(`BX${name}Update`, { id: 'M1' })
  await expect.poll(() => texts(`#${name}Code`)).toEqual([`${name}Code`])
  await button('保存').click()
  await said(done)
  // A loan application is asked for by its LoanApplyMainID, the other kinds by a plain id.
  expect(asked(`/admin/BX_${name}_QueryOne`)).toEqual([{ [key]: 'M1' }])
  expect(sent(`/admin/BX_${name}_Update`)).toEqual([{ ...saved, map: { ...stored, ...saved.map } }])
})

test.each([
  [
    'LoanApply',
    `DeptCode 请填写申请部门 PersonCode 请填写申请人 LoanMoney 请填写借款金额！ ExpenseSortCode 请填写费用类别
      LoanDate 请填写借款日期 RepayDate 请填写还款日期`,
  ],
  [
    'LoanHandle',
    `DeptCode 请填写部门 PersonCode 请填写经办人 DutyDeptCode 请填写借款部门 DutyPersonCode 请填写借款人
      HandleMoney 请填写支付金额！ ExpenseSortCode 请填写费用类别 RepayDate 请填写还款日期 TradingAccountCode 请填写付款账户`,
  ],
  ['RepayApply', 'DeptCode 请填写部门 PersonCode 请填写经办人'],
  ['RepayHandle', 'DeptCode 请填写部门 PersonCode 请填写经办人 ExpenseSortCode 请填写费用类别 TradingAccountCode 请填写收款账号'],
])('of what a %s lacks, the first is told', async (name, told) => {
  // A copy, as the fields are blanked one after another and the header serves other cases too.
  const record = { ...header }
  const checks = names(told)
  // The names alternate between field and message, so the loop goes back in twos from the last
  // pair. The fields blanked before stay blank. For RepayApply, PersonCode goes first and 请填写经办人
  // is told; then DeptCode goes as well, and 请填写部门 must be told although the person is still
  // missing.
  for (let at = checks.length - 2; at >= 0; at -= 2) {
    record[checks[at]!] = ''
    answer({ [`/admin/BX_${name}_QueryOne`]: documentOf(record) })
    void open(`BX${name}Update`, { id: 'M1' })
    await expect.poll(() => texts(`#${name}Code`)).toEqual([`${name}Code`])
    await refused(checks[at + 1]!)
    await button('返回').click()
    // The form has to be gone before the next one opens, or the next round could find the old one.
    await expect.element(button('保存')).not.toBeInTheDocument()
  }
  expect(asked(`/admin/BX_${name}_Update`)).toEqual([])
})

test('whoever applies for a loan says how much, what for and until when', async () => {
  answer({ '/admin/BX_LoanApply_Insert': { code: 500, message: '还有未还的借款' } })
  const closed = open('BXLoanApplyCreate')
  await expect.poll(() => texts('#DeptName, #PersonName, #BillDate')).toEqual([today, person.DeptName, person.PersonName])
  await refused('请填写借款金额！')
  // A negative amount is refused, but zero passes: with 0 the complaint moves on to the expense
  // sort.
  await type('LoanMoney', '-1')
  await refused('请正确填写借款金额！')
  await type('LoanMoney', '0')
  await refused('请填写费用类别')
  element('ExpenseSort').click()
  await take('差旅费')
  for (const id of ['Loan', 'Repay']) {
    element(`inpt_${id}Date`).click()
    // The wheel is confirmed without being turned, which gives today.
    await button('确认').click()
    await expect.poll(() => texts(`#inpt_${id}Date`)).toEqual([today])
  }
  // The form is complete now, so this refusal is the server's. What was typed must survive it,
  // since the next save sends the same once more.
  await refused('还有未还的借款')

  // A code that comes as text counts as success, too.
  answer({ '/admin/BX_LoanApply_Insert': { code: '200' } })
  await button('保存').click()
  await said('新增完成!')
  await closed
  const map = { ...user, ...empty('ProjectCode LoanDescribe Remark'), ExpenseSortCode: '1', LoanMoney: '0' }
  const all = { map: { ...map, LoanDate: today, RepayDate: today } }
  expect(sent('/admin/BX_LoanApply_Insert')).toEqual([all, all])
})

test('an account brings its bank', async () => {
  answer({ '/admin/BX_LoanHandle/ApplyCreate': documentOf(header) })
  void open('BXLoanHandleCreate', { id: ['1'] })
  await expect.poll(() => texts('#LoanApplyCode')).toEqual(['LoanApplyCode'])
  element('TradingAccount').click()
  await take('基本户')
  await expect.poll(() => texts('#TradingAccountName, #BankName')).toEqual(['基本户', '工商银行'])
  await button('保存').click()
  await said('新增完成!')
  // The draft held the field names as codes; choosing the account has replaced both.
  expect(sent('/admin/BX_LoanHandle_Insert')[0]!.map).toMatchObject({ TradingAccountCode: '2', BankCode: '3' })
})

// The first total differs by kind: a repayment application adds up what remains of the loans,
// while a receipt shows the HandleMoney of its header.
test.each([
  ['BXRepayApplyCreate', '/admin/BX_RepayApply/LoanHandleCreate', () => texts('#RepayMoney')[0], '100.3'],
  ['BXRepayHandleCreate', '/admin/BX_RepayHandle/ApplyCreate', () => element('HandleMoney').value, '1000.5'],
])('the total of %s follows its lines once one of them changes', async (screen, draft, total, first) => {
  answer({ [draft]: documentOf(header, ...repaid) })
  void open(screen, { id: ['1'] })
  await expect.poll(lines).toEqual(['1 JK1', '2 JK1'])
  expect(total()).toBe(first)
  // From here on the lines decide: 0.1 + 0.2 shows as 0.3, without a rounding error, and an
  // emptied amount counts as nothing, which leaves 0.1.
  await type('1RepayMoney', '0.1')
  await type('2RepayMoney', '0.2')
  await expect.poll(total).toBe('0.3')
  await type('2RepayMoney', '')
  await expect.poll(total).toBe('0.1')
})

// ---- What is asked --------------------------------------------------------------------------------

const dates = 'BillDateStart BillDateEnd'
/**
 * The conditions by which a list can be filtered. They go along blank from the first request on,
 * so the names have to match in full.
 */
const loans = `${dates} LoanHandleCode LoanApplyCode DutyDeptCode DutyPersonCode ProjectCode ExpenseSortCode`
const repayments = `${dates} RepayHandleCode RepayApplyCode DutyDeptCode DutyPersonCode`
const ofApplicants = `${dates} DeptCode PersonCode`
test.each([
  ['BXLoanApply', 'LoanApply_QueryCondition', 'ApplyStatusCode', `${ofApplicants} LoanApplyCode ProjectCode ExpenseSortCode`],
  ['BXLoanHandle', 'LoanHandle_QueryCondition', 'HandleStatusCode', loans],
  ['BXRepayApply', 'RepayApply_QueryCondition', 'ApplyStatusCode', `${ofApplicants} RepayApplyCode`],
  ['BXRepayHandle', 'RepayHandle_QueryCondition', 'HandleStatusCode', repayments],
])('the list of %s asks for its first state', async (name, path, status, filter) => {
  // The name of the count follows from that of the code: ApplyStatusCode gives ApplyStatusCount.
  // The code is sent with a space behind it, and its 3 must still reach the second tab.
  answer({
    [`/admin/${name.replace('BX', 'BX_')}_StatusDetail`]: {
      code: 200,
      data: [{ [status]: '02 ', [status.replace('Code', 'Count')]: 3 }],
    },
  })
  void open(name)
  await expect.poll(() => asked('/admin/BX_' + path)).toEqual([{ page: 1, [status]: '01', ...empty(filter) }])
  await expect.poll(() => texts('#dtj, #dsp')).toEqual(['', '3'])
})

test.each([
  ['BXLoanPayment', 'LoanApply_getLoanPayment', loans, null, { jehj: '0.3', bfhj: '7' }],
  ['BXRepayPayment', 'RepayApply_getRepayPayment', repayments, '', { jehj: '7' }],
])('%s asks without a start, whatever that is called, and adds up what came last', async (name, path, filter, unset, sums) => {
  // The remainders give 0.3; of the HandleMoney, the text '7' counts and null adds nothing.
  const rows = [
    { ERemainderMoney: 0.1, HandleMoney: '7' },
    { ERemainderMoney: 0.2, HandleMoney: null },
  ]
  answer({ ['/admin/BX_' + path]: { code: 200, rows, total: 2, pageCount: 1 } })
  void open(name)
  const first = { page: 1, ApplyStatusCode: '', ...empty(filter), BillDateStart: null }
  await expect.poll(() => asked('/admin/BX_' + path)).toEqual([first])
  for (const [id, sum] of Object.entries(sums)) await expect.poll(() => texts('#' + id)).toEqual([sum])
  await button('筛选').click()
  await button('确认').click()
  // The start is null in the first request of both lists. Confirming the untouched panel leaves it
  // null for loans but makes it an empty text for repayments.
  await expect.poll(() => asked('/admin/BX_' + path)).toEqual([first, { ...first, BillDateStart: unset }])
})

test.each([
  ['BXLoanHandleReferApply', 'LoanHandle/ReferApply', 'LoanHandle/ApplyCreate', 'LoanApplyMainID'],
  ['BXRepayApplyReferLoanHandle', 'RepayApply_ReferLoanHandle', 'RepayApply/LoanHandleCreate', 'LoanHandleMainID'],
  ['BXRepayHandleReferApply', 'RepayHandle/ReferApply', 'RepayHandle/ApplyCreate', 'RepayApplyMainID'],
])('%s leads to the draft of what was ticked', async (screen, list, draft, key) => {
  answer({ ['/admin/BX_' + list]: { code: 200, rows: [{ [key]: 7 }, { [key]: 8 }], total: 2, pageCount: 1 } })
  void open(screen)
  await page.getByRole('checkbox', { name: '全选' }).click()
  await button('创建(2)').click()
  // The IDs arrive as numbers and go on as texts.
  await expect.poll(() => asked('/admin/BX_' + draft)).toEqual([{ id: ['7', '8'] }])
})

/**
 * What differs between the two states is the Checker: without one, a document is offered for 提交 or
 * 审核, with one for 撤回 or 复审. The flag is zero in both, once as a number and once as text. Inside
 * some tests a promise of the same name hides this constant.
 */
const closed = { Checker: '', ClosedownFlag: 0 }
const checked = { Checker: 'P1', ClosedownFlag: '0' }
test.each([
  ['LoanApply', closed, '提交', '确认要提交申请LoanApplyCode吗？', 'submit', '提交成功!'],
  ['RepayApply', closed, '提交', '确认要提交申请RepayApplyCode吗？', 'Check', '提交成功!'],
  ['RepayApply', checked, '撤回', '确认要撤回申请RepayApplyCode吗？', 'Recall', '撤回成功!'],
  ['LoanHandle', closed, '审核', '确认要审核申请LoanHandleCode吗？', 'submit', '审核成功!'],
  ['LoanHandle', checked, '复审', '', 'Close', '复审完成!'],
  ['RepayHandle', checked, '复审', '', 'Close', '复审完成!'],
])('a %s that is %o can be taken on: %s', async (name, state, action, question, path, done) => {
  answer({ [`/admin/BX_${name}_QueryOne`]: documentOf({ ...header, ...state }) })
  void open(`BX${name}Details`, { id: 'M1' })
  await expect.poll(() => texts('#mianTable')).not.toEqual([])
  await button('操作').click()
  await button(action).click()
  // 复审 comes without a question, so there is nothing to confirm.
  if (question) {
    await said(question)
    await button('确定').click()
  }
  await said(done)
  expect(asked(`/admin/BX_${name}_${path}`)).toEqual([{ [name + 'MainID']: 'M1' }])
})

// ---- All that somebody owes on one screen --------------------------------------------------------------

const initialize = (LoanTable: Row[]) => ({
  '/admin/BX_RepayApply_Initialize': {
    code: 200,
    data: { MainTable: [{ PersonCode: 'P9', PersonName: '许静', DeptCode: 'D9', DeptName: '质量部' }], LoanTable },
  },
})
/**
 * These requests carry the whole document as JSON text in one field, which is parsed to compare
 * it.
 */
const data = (path: string) => asked(path).map(it => JSON.parse(it.data))

test('loans are paid back loan by loan, as typed, and handed in at once', async () => {
  answer({
    ...initialize([loan({ LoanHandleMainID: ' L1 ', RepayMoney: 100.1 }), loan({ LoanHandleMainID: 'L2', RepayMoney: 0.2 })]),
    '/admin/BX_RepayApply_InsertSubmit': { code: 500, message: '超出未还金额' },
  })
  const closed = open('AddRepayApply')
  await expect.poll(() => texts('#RepayMoney, #PersonName')).toEqual(['许静', '100.3'])
  const money = page.getByLabelText('还款金额')
  // Full-width digits and a Chinese full stop must be read as 100.5. Leaving the field with the
  // tab key completes the entry.
  await money.nth(1).fill('１００。５')
  await userEvent.tab()
  // One tap adds 100, so the first loan goes from 100.1 to 200.1, and the total is 200.1 + 100.5 =
  // 300.6.
  await page.getByLabelText('增加').first().click()
  await expect.poll(() => texts('#RepayMoney')).toEqual(['300.6'])
  await button('保存并提交').click()
  await said('超出未还金额')

  // The refusal has left the screen as it was. An emptied loan is still sent, with a blank amount,
  // and the total falls to 100.5.
  await money.first().fill('')
  await button('保存').click()
  await said('还款申请保存完成!')
  await closed

  const line = (LoanHandleMainID: string, RepayMoney: string) => ({
    ...{ RepayApplySubID: '', RepayApplyMainID: '', LoanHandleMainID },
    RepayMoney,
  })
  // The date carries a time here, whose hour and minute may have one digit, so its shape is
  // checked and not its value.
  const whole = (RepayMoney: string, ...LoanTable: Row[]) => ({
    title: '',
    LoanTable,
    MainTable: [
      {
        ...empty('RepayApplyMainID RepayApplyCode RepayDescribe Remark'),
        BillDate: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d?:\d\d?$/),
        ...{ PersonCode: 'P9', DeptCode: 'D9', RepayMoney },
      },
    ],
  })
  expect(data('/admin/BX_RepayApply_InsertSubmit')).toEqual([whole('300.6', line('L1', '200.1'), line('L2', '100.5'))])
  expect(data('/admin/BX_RepayApply_Insert')).toEqual([whole('100.5', line('L1', ''), line('L2', '100.5'))])
})

test('who owes nothing sees so; who can’t be told anything can ask again', async () => {
  answer({ '/admin/BX_RepayApply_Initialize': { code: 500, message: '账套已锁定' } })
  const closed = open('AddRepayApply')
  await said('账套已锁定')
  // The new answer has to be set before the tap that asks again.
  answer(initialize([]))
  await button('重新加载').click()
  await said('没有未还的借款')
  // Without loans the total reads 0 and is not left blank.
  expect(texts('#RepayMoney')).toEqual(['0'])
  await button('返回').click()
  await closed
})
