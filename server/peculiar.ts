// What some kinds of documents have to themselves: contracts, comparisons, payments, loans and expenses. Everything that is
// the same for all is written around it.
import type { Row } from '../src/lib/document/definition'
import { lines, numbered } from './archive'
import type { Document } from './archive'
import { between, chance, oneOf, round } from './chance'
import { day } from './days'
import { goodsOf, outlook, priceFor, rangeOf, usualQuantity } from './goods'
import type { Kind } from './kinds'
import { cities, suppliers } from './partners'
import { lists } from './references'

/** Some of the goods that a partner deals in, at the partner's prices. */
export function goodsLines(kind: Kind, BaccCode: string, count: number, ...seed: unknown[]): Row[] {
  const items = Array.from({ length: count }, (_, index) => oneOf(rangeOf(BaccCode), ...seed, index))
  return [...new Set(items)].map(item => {
    const quantity = usualQuantity(item, ...seed)
    const price = priceFor(item, BaccCode)
    return {
      MatInCode: item.MatInCode,
      [kind.quantity]: quantity,
      [kind.pieces]: round(quantity / item.UnitBaseRate),
      [kind.price]: price,
      [kind.amount]: round(quantity * price),
      TaxRate: 13,
      SellingPrice: item.StandardPrice,
      DiscountRate: round(100 - (100 * price) / item.StandardPrice, 1),
      ...outlook(item, BaccCode),
    }
  })
}

const sum = (rows: Row[], member: string) => round(rows.reduce((sum, row) => sum + row[member], 0))

/** Money that was spent, with the tax in it. */
const spent = (member: string, money: number, TaxRate: number) => ({
  [member]: money,
  TaxRate,
  TaxMoney: round(money - money / (1 + TaxRate / 100)),
})

function loan(date: string, ...seed: unknown[]): Row {
  const HandleMoney = between(2, 8, ...seed, 'loan') * 500
  return {
    LoanHandleCode: numbered('借款办理', day(-between(20, 60, ...seed), date), between(100, 999, ...seed)),
    HandleMoney,
    ERemainderMoney: HandleMoney / between(1, 2, ...seed, 'rest'),
    LoanDescribe: '预支差旅费',
  }
}

const clauses = {
  质量标准: '产品符合国家现行标准和双方确认的图纸，随货提供合格证和检测报告。',
  交货验收: '卖方送货至买方指定地点并承担运费，买方在到货后三个工作日内完成验收。',
  质量保证: '质保期为验收合格之日起十二个月，期内免费维修或更换。',
  违约责任: '逾期交货或逾期付款的，每日按逾期金额的万分之五支付违约金。',
}

/** Paid in parts that add up to what the goods cost. */
function contract({ kind, header, tables }: Document) {
  const money = sum(tables.SubTable, kind.amount)
  const [deposit, delivery] = [0.3, 0.6].map(part => round(money * part))
  const plan = { 预付款: [7, deposit], 到货款: [40, delivery], 质保金: [365, round(money - deposit - delivery)] }
  Object.assign(header, { ContractName: header.ProjectName + kind.doc.title, PaymentTermName: '分期付款' })
  tables.PlanTable = Object.entries(plan).map(([PaymentTermName, [days, PlanMoney]]) => ({
    PaymentTermName,
    PlanDate: day(days, header.BillDate),
    PlanMoney,
  }))
  tables.ClauseTable = Object.entries(clauses).map(([ClauseName, ClauseDescribe]) => ({ ClauseName, ClauseDescribe }))
}

/** Goods that somebody bought on the way, or a trip: there and back, nights, and a sum for each day. */
function expenses({ kind, header, tables }: Document) {
  const seed = [kind.doc.name, header[kind.number]]
  const date: string = header.BillDate
  const empty = ['SubsidyTable', 'ExpenseTable', 'JourneyTable', 'LoanTable', 'PurchaseTable', 'DetailTable']
  Object.assign(tables, Object.fromEntries(empty.map(table => [table, []])))
  header.ReimburseApplyCode ||= numbered('报销申请', day(-1, date), between(100, 999, ...seed))

  if (chance(...seed, 'goods') < 0.25) {
    header.ReimburseDescribe = '垫付采购货款'
    tables.DetailTable = goodsLines(kind, oneOf(suppliers, ...seed).BaccCode, 2, ...seed)
    const InOutCode = numbered('采购入库', day(-4, date), between(100, 999, ...seed))
    tables.PurchaseTable = [{ InOutCode, ...spent('PurchaseMoney', sum(tables.DetailTable, 'PurchaseMoney'), 13) }]
    return
  }

  const [home] = cities
  // Far enough to stay the night.
  const { CityCode, CityName } = oneOf(cities.slice(5), ...seed, 'city')
  const days = between(2, 5, ...seed, 'days')
  const [start, end] = [day(-days - 2, date), day(-3, date)]
  const fare = between(15, 40, CityCode) * 10
  const journey = (StartingPoint: string, TerminalPoint: string, date: string) => ({
    StartingPoint,
    TerminalPoint,
    StartingTime: date,
    TerminalDate: date,
    ReimburseItemName: '交通费',
    TrafficTypeName: '火车',
    NumberBills: 1,
    ...spent('JourneyMoney', fare, 9),
  })
  header.ProjectName ??= oneOf(lists.Project, ...seed).ProjectName
  header.ReimburseDescribe = `${header.ProjectName}，赴${CityName}出差`
  tables.JourneyTable = [journey(home.CityName, CityName, start), journey(CityName, home.CityName, end)]
  tables.SubsidyTable = [
    {
      ReimburseItemName: '出差补助',
      CityCode,
      SubsidyQuantity: days,
      SubsidyPrice: 100,
      SubsidyMoney: days * 100,
      // What a day may cost hangs on the city.
      LimitSubsidyPrice: oneOf([120, 100, 150, 80], CityCode),
      NumberBills: 1,
    },
  ]
  tables.ExpenseTable = [
    { ReimburseItemName: '住宿费', NumberBills: 1, ...spent('ExpenseMoney', (days - 1) * between(24, 42, ...seed) * 10, 6) },
    { ReimburseItemName: '交通费', NumberBills: days, ...spent('ExpenseMoney', days * between(20, 60, ...seed, 'taxi'), 3) },
  ]
  if (chance(...seed, 'loan') < 0.4) tables.LoanTable = [loan(date, ...seed)]
}

/** What is paid for, by how the request says so, and the member that holds its number. */
const payable = [
  ['PayingApply01', '应付单', 'PayablesCode'],
  ['PayingApply02', '采购入库', 'InOutCode'],
  ['PayingApply03', '采购发票', 'InvoiceCode'],
  ['PayingApply07', '采购订单', 'OrderCode'],
  ['PayingApply08', '合同结算', 'SettleOutCode'],
]

/** By name without the module. Runs when the header is written; what the records lack is added afterwards. */
export const peculiar: Record<string, (document: Document) => void> = {
  BuyContract: contract,
  SellContract: contract,
  PayContract: contract,
  RecContract: contract,
  ReimburseApply: expenses,

  ClaimingExpense(document) {
    expenses(document)
    const { header } = document
    // Everybody has an account where the wages come from.
    const BankAccount = `622202110200000${header.PersonCode}`
    Object.assign(header, { BankName: '工商银行', BranchBankName: '苏州园区支行', BankAccount })
  },

  /** Sources know a contract's lines by their order, too. */
  Contract(document) {
    lines(document).forEach((line, index) => (line.SequenceID = index + 1))
  },

  /** For each line its own trade and two others named a price; the lowest was chosen. */
  Parity(document) {
    const { kind, id, header, tables } = document
    header.ParityDescribe = '三家供应商报价，均含税含运费，选定最低价'
    tables.ParitySourceTable = lines(document).flatMap((line, index) => {
      const inquiry = { InquiryMainID: id, InquirySubID: index + 1 }
      Object.assign(line, inquiry)
      const sort = Number(goodsOf(line.MatInCode)!.MaterialSortCode)
      return [sort - 1, 8 + (id % 4), 8 + ((id + 1) % 4)].map((place, offer) => {
        const { BaccName } = suppliers[place]
        const rank = (id + index + offer) % 3
        if (!rank) line.BaccName = BaccName
        return { ...inquiry, BaccName, [kind.price]: round(line[kind.price] * [1, 1.04, 1.09][rank]) }
      })
    })
  },

  PayingApply({ kind, header, tables }) {
    const seed = [kind.doc.name, header[kind.number]]
    const [GenerationTypeNumber, title, member] = oneOf(payable, ...seed)
    Object.assign(header, { GenerationTypeNumber, GenerationTypeName: title + '创建', ExpenseSortName: '材料款' })
    const bills = Array.from({ length: between(1, 3, ...seed, 'bills') }, (_, index) => {
      const ApplyBillDate = day(-between(5, 30, ...seed, index), header.BillDate)
      const bought = goodsLines(kind, header.BaccCode, 2, ...seed, index)
      const number = numbered(title, ApplyBillDate, between(100, 999, ...seed, index))
      const printed = member === 'InvoiceCode' && { OriginalInvoice: `${between(10000000, 99999999, ...seed, index)}` }
      return { bought, line: { [member]: number, ...printed, ApplyBillDate, ApplyMoney: sum(bought, kind.amount) } }
    })
    tables.SubTable = bills.map(({ line }) => line)
    tables.DetailTable = bills.flatMap(({ bought }) => bought).map((row, index) => ({ ...row, InvoiceSubID: index + 1 }))
  },

  LoanApply({ kind, header }) {
    header.LoanMoney = between(2, 12, header[kind.number]) * 500
    header.LoanDescribe = '预支' + header.ExpenseSortName
  },

  RepayApply({ kind, header, tables }) {
    header.RepayDescribe = '归还预支差旅费的余款'
    const owed = loan(header.BillDate, header[kind.number])
    tables.SubTable = [{ ...owed, RepayMoney: owed.ERemainderMoney }]
  },
}
