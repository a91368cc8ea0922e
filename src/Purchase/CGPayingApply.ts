// Payment requests: what is to be paid on orders, invoices, settlements, receipts or payables, or without any of them;
// submitted into approval.
import {
  cite,
  coded,
  create,
  dashed,
  date,
  dates,
  details,
  list,
  long,
  names,
  number,
  pick,
  remark,
  source,
  text,
  toggle,
  total,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Card, Control, Doc, Fields, Form, Hook, Lines } from '../lib/document/definition'
import { isNumber } from '../lib/document/figures'
import { paidBill, paidGoods, payingApply, pays } from './shared'

/**
 * Lets payment requests be listed, viewed and written. Five source pages offer bills of one kind
 * each under the codes 1 to 5, and CGPayingApplyCiteCreate maps the same numbers to drafts, so a
 * new source needs an entry in both places. The three forms share basic and form and override what
 * differs. Where a request has lines, its amount is their sum, kept in the header as ApplyMoney
 * and copied to ApplyMoneys for display; without lines it is typed in directly.
 */
const doc: Doc = { name: 'CGPayingApply', title: '付款申请', stem: 'Apply' }

/**
 * A function of the row, not a member name. The list calls it twice: to find out whether there is
 * a project at all, and to write it.
 */
const project = coded('Project')
/**
 * Uses the member twice: pays(member) decides whether a row shows it, long(member) how. The
 * invoice fields don't go through here, because both hang on pays('InvoiceCode') although the
 * second one shows OriginalInvoice.
 */
const bill = (member: string) => when(pays(member), long(member))

export const CGPayingApply = list({
  doc,
  tabs: ['待提交', '审批中', '待执行', '已执行', '已关闭'],
  filter: {
    申请日期: dates,
    申请部门: pick('Dept'),
    申请人: pick('Person', 'ApplyPerson'),
    付款单位: pick('Bacc'),
    工程编号: pick('Project'),
    申请编号: text('ApplyCode'),
  },
  heading: { 申请单号: 'ApplyCode' },
  badge: 'ApplyStatusName',
  card: [
    { 申请日期: 'BillDate' },
    { 付款单位: 'BaccName' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 申请金额: 'ApplyMoney', 申请人: 'ApplyPersonName' },
    { 付款金额: 'EPayingMoney', 创建方式: 'GenerationTypeName' },
    { 期望日期: 'PayingDate' },
    { 费用类别: 'ExpenseSortName' },
    { 项目名称: when(row => !!project(row), project) },
    {
      订单编号: bill('OrderCode'),
      应付单号: bill('PayablesCode'),
      入库单号: bill('InOutCode'),
      结算单号: bill('SettleOutCode'),
    },
    { 发票编号: when(pays('InvoiceCode'), 'InvoiceCode'), 发票号码: when(pays('InvoiceCode'), 'OriginalInvoice') },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  create: true,
})

/**
 * The whole layout comes from payingApply in ./shared, so changes to it belong there and reach
 * whatever else uses it.
 */
export const CGPayingApplyDetails = details({ doc, ...payingApply })

/** Bills of one supplier, found by their date and number. */
const bills = (day: string, filter: Record<string, Control>, card: Card) => ({
  doc,
  filter: { [day]: dates, ...filter },
  card: [{ [day]: 'BillDate' }, { 供应商: long('BaccName') }, ...card],
})
/**
 * Spread into the filters of all five sources below. The place where it is spread sets its place
 * on the page: after 业务员 for orders, right after the date for the others.
 */
const supplier = { 供应商: pick('Supplier', 'Bacc') }

/**
 * The first argument of bills becomes a label twice: here the filter opens with 订单日期 as a range of
 * dates, and the card with 订单日期 showing BillDate. The spread brings doc, filter and card and comes
 * last, so any of these written above it would be overwritten.
 */
export const CGPayingApplyReferOrder = source({
  title: '采购订单创建',
  code: 1,
  key: 'OrderMainID,OrderSubID',
  heading: { 采购订单: 'OrderCode' },
  ...bills('订单日期', { 订单部门: pick('Dept'), 业务员: pick('Person'), ...supplier, 订单编号: text('OrderCode') }, [
    { 采购部门: 'DeptName', 业务员: 'PersonName' },
    { 合同编号: 'ContractCode', 采购类型: 'PurchaseTypeName' },
    { 付款条件: 'PaymentTermName', 结算方式: 'SettleName' },
    { 订单金额: 'OrderMoney', 申请次数: 'ReferTimes' },
    { 已申请额: 'EApplyMoney', 未申请额: 'ReferMoney' },
    { 已开票额: 'EInvoiceMoney', 未开票额: 'ENoInvoiceMoney' },
    { 已付款额: 'EPaymentMoney', 需求日期: 'RequireDate' },
  ]),
})

export const CGPayingApplyReferInvoice = source({
  title: '采购发票创建',
  code: 2,
  key: 'InvoiceMainID,InvoiceSubID',
  heading: { 发票编号: 'InvoiceCode' },
  ...bills('开票日期', { ...supplier, 发票号码: text('OriginalInvoice'), 发票编号: text('InvoiceCode') }, [
    { 发票号码: 'OriginalInvoice', 采购类型: 'PurchaseTypeName' },
    { 合同编号: 'ContractCode', 付款日期: 'PayingDate' },
    { 结算方式: 'SettleName', 开票金额: 'PayingInvoiceMoney' },
    { 申请次数: 'ReferTimes', 已申请额: 'EPayingApplyMoney' },
    { 未申请额: 'ReferMoney', 已付款额: 'EPayingPaymentMoney' },
  ]),
})

export const CGPayingApplyReferSettleOut = source({
  title: '合同结算创建',
  code: 3,
  key: 'SettleOutMainID,SettleOutSubID',
  heading: { 结算编号: 'SettleOutCode' },
  ...bills('结算日期', { ...supplier, 结算单号: text('SettleOutCode') }, [
    { 合同名称: long(coded('Contract')) },
    { 未申请额: 'ReferMoney', 已申请额: 'EApplyMoney' },
    { 申请次数: 'ReferTimes', 已开票额: 'EInvoiceMoney' },
    { 未付款额: 'ENoPaymentMoney', 已付款额: 'EPaymentMoney' },
    { 结算方式: 'SettleName' },
    { 工程项目: 'ProjectName' },
  ]),
})

export const CGPayingApplyReferStock = source({
  title: '采购入库创建',
  code: 4,
  key: 'InOutMainID,InOutSubID',
  heading: { 入库单号: 'InOutCode' },
  ...bills('入库日期', { ...supplier, 入库单号: text('InOutCode') }, [
    { 采购类型: 'PurchaseTypeName', 结算方式: 'SettleName' },
    { 采购金额: 'PayingPurchaseMoney', 已申请额: 'EPayingApplyMoney' },
    { 申请次数: 'ReferTimes', 未申请额: 'ReferMoney' },
    { 已付款额: 'EPayingPaymentMoney', 付款日期: 'PayingDate' },
  ]),
})

/**
 * The key pairs PayablesID with InOutCode, unlike the other four sources, which pair a main with a
 * sub identifier.
 */
export const CGPayingApplyReferPayables = source({
  title: '日常应付创建',
  code: 5,
  key: 'PayablesID,InOutCode',
  heading: { 应付单号: 'PayablesCode' },
  ...bills('应付日期', { ...supplier, 应付单号: text('PayablesCode') }, [
    { 采购类型: 'PurchaseTypeName', 创建方式: 'GenerationTypeName' },
    { 结算方式: 'SettleName', 应付金额: 'PayablesMoney' },
    { 已付金额: 'EPaymentMoney', 未付金额: 'NoPaymentMoney' },
    { 在申请额: 'EApplyMoney', 付款期限: 'PayingDate' },
  ]),
})

/**
 * The amount is a plain member name, so it can't be typed here; showMoney fills it.
 * CGPayingApplyCreate sets the label '*申请金额' again after spreading this, which swaps in a number
 * control but leaves the field in its place between contract and urgency. The label must therefore
 * stay the same in both, or the form would show two amounts.
 */
const basic: Fields = {
  申请单号: 'ApplyCode',
  '*申请日期': date('BillDate'),
  创建方式: 'GenerationTypeName',
  '*部门': pick('Dept'),
  '*经办人': pick('Person'),
  '*申请人': pick('ApplyPerson'),
  '*供应商': pick('Supplier', 'Bacc'),
  '*付款账号': wheel('TradingAccount'),
  '*费用类别': wheel('ExpenseSort'),
  工程项目: pick('Project'),
  结算方式: wheel('Settle'),
  合同编号: text('ContractCode'),
  '*申请金额': 'ApplyMoneys',
  紧急采购: toggle('ExigenceFlag'),
  备注: remark('Remark'),
}

/** The sum is shown under a name of its own. */
const showMoney: Hook = ({ header }) => void (header.ApplyMoneys = header.ApplyMoney)
/**
 * Used in two places: whenever the amount of a line changes, and once when a cited draft has
 * loaded, so that the header has its sum before anybody types.
 */
const addMoney: Hook = (form, record) => {
  // Has to come first, because showMoney only copies what it finds in header.ApplyMoney. With
  // lines of 100 and 50 the sum becomes 150 and then the copy does; the other way round, the form
  // would go on showing the sum from before the change.
  void total('ApplyMoney')(form, record)
  void showMoney(form, record)
}

/**
 * Only the amount and the remark have controls; date, department and applicant are read from the
 * bill. The format for ApplyMainID ignores the line and gives a single space, so the identifier it
 * was loaded with doesn't go out.
 */
const lines: Lines = {
  section: '申请信息',
  heading: paidBill,
  fixed: true,
  card: [
    { 单据日期: 'ApplyBillDate', 付款日期: 'PayingDate' },
    { 申请部门: 'ApplyDeptName', 申请人: 'ApplyPersonName' },
    { '*申请金额': number('ApplyMoney') },
    { 备注: remark('RemarkSub') },
  ],
  sends: names(`ApplyMainID ApplySubID ApplyDeptCode ApplyPersonCode ApplyBillDate PayablesID PayablesCode OrderMainID OrderCode
    InvoiceMainID InvoiceCode OriginalInvoice InOutMainID InOutCode SettleOutMainID SettleOutCode PayingDate ApplyMoney RemarkSub`),
  format: { ApplyMainID: () => ' ' },
  renumber: true,
  changed: { ApplyMoney: addMoney },
}

/** What the bills were written for. */
const billed = (number: string) => ({
  货品信息: {
    table: 'DetailTable',
    number,
    heading: dashed('MaterialName', 'MaterialCode'),
    card: paidGoods,
  },
})

/**
 * ApplyMoney is sent and checked, not ApplyMoneys: the copy exists for display alone. A hook that
 * changes the amount has to set ApplyMoney and then call showMoney.
 */
const form: Form = {
  doc,
  header: { 基本信息: basic },
  lines,
  sends:
    names(`BillDate ApplyMainID ApplyCode GenerationTypeNumber DeptCode PersonCode ApplyPersonCode BaccCode TradingAccountCode
    SettleCode ApplyMoney ExpenseSortCode PayingDate ProjectCode ContractCode ExigenceFlag Remark`),
  checks: {
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    ApplyPersonCode: '请填写申请人',
    BaccCode: '请填写供应商',
    TradingAccountCode: '请填写付款账号',
    ExpenseSortCode: '请填写费用类别',
    // Compares with the empty string instead of testing for truth, so that a 0 isn't taken for a
    // missing amount.
    ApplyMoney: ({ ApplyMoney }) => (ApplyMoney === '' || !isNumber(ApplyMoney) ? '请填写申请金额' : undefined),
  },
}

/**
 * The keys of drafts are the codes of the source pages: bills picked in
 * CGPayingApplyReferSettleOut, code 3, lead to SettleOutCreate. The goods are numbered by
 * OrderSubID here, but by InvoiceSubID in the update.
 */
export const CGPayingApplyCiteCreate = cite({
  ...form,
  tables: billed('OrderSubID'),
  drafts: { 1: 'OrderCreate', 2: 'InvoiceCreate', 3: 'SettleOutCreate', 4: 'StockCreate', 5: 'PayablesCreate' },
  // When money is expected is said by line.
  keeps: ['PayingDate'],
  loaded: addMoney,
})

/**
 * Adds MakeDate and Maker in a new array, so form.sends stays as it was for the form below. On
 * loading the stored amount is copied and not added up again; that waits for lines.changed.
 */
export const CGPayingApplyUpdate = update({
  ...form,
  tables: billed('InvoiceSubID'),
  sends: [...form.sends, 'MakeDate', 'Maker'],
  // What was asked for stands until a line asks for something else.
  loaded: showMoney,
})

/** Nothing but a header. The server still wants a line, and takes one that says nothing. */
export const CGPayingApplyCreate = create({
  ...form,
  header: { 基本信息: { ...basic, '*申请金额': number('ApplyMoney') } },
  lines: { card: [], sends: [] },
  // Leaves exactly one empty record in lines, and void keeps the new length that push returns from
  // becoming the hook's result. The lines above replace those of form entirely, addMoney included,
  // so nothing overwrites the amount typed into the header.
  loaded: ({ lines }) => void lines.push({}),
})
