// What people spend for the company, and what they borrow for it.
import { names } from '../../src/lib/document/definition'
import type { Row } from '../../src/lib/document/definition'
import { minus, plus, sum } from '../../src/lib/document/figures'
import { between, oneOf, round } from '../world/chance'
import { day } from '../world/days'
import { cities } from '../world/partners'
import { lists } from '../world/references'
import type { Content, Writing } from './record'

/** Money that was spent, with the tax in it. */
const spent = (member: string, money: number, TaxRate: number) => ({
  [member]: money,
  TaxRate,
  TaxMoney: round(money - money / (1 + TaxRate / 100)),
})

/** Goods that somebody paid for, with the tax in them. */
const laidOut = (goods: Row[]) => goods.map(row => ({ ...row, ...spent('PurchaseMoney', row.PurchaseMoney, 13) }))

/** What people get back, each in a table of its own. */
export const refunds = names('SubsidyMoney ExpenseMoney JourneyMoney PurchaseMoney')
const claimed = (tables: Writing['tables']) =>
  refunds.reduce((total, money) => plus(total, sum(tables[money.replace('Money', 'Table')] ?? [], money)), 0)

/** Whoever borrowed money for a trip owes less by what it cost. */
export function setOff({ tables }: Writing) {
  let left = claimed(tables)
  for (const loan of tables.LoanTable ?? []) {
    loan.OffsetMoney = Math.min(left, loan.ERemainderMoney ?? 0)
    left = minus(left, loan.OffsetMoney)
  }
}

/** What a day may cost hangs on the city. */
export const dailyLimit = (CityCode: unknown) => oneOf([120, 100, 150, 80], CityCode)

/** Goods that somebody paid for, or a trip: there and back, nights, and a sum for each day. */
export function spend(document: Writing) {
  const { header, tables, seed } = document
  const date: string = header.BillDate
  const { PurchaseTable = [], LoanTable = [] } = tables
  const empty = names('SubsidyTable ExpenseTable JourneyTable LoanTable PurchaseTable DetailTable ImageNoMarkingTable')
  Object.assign(tables, Object.fromEntries(empty.map(table => [table, []])))
  if (PurchaseTable.length) {
    header.ReimburseDescribe = '垫付采购货款'
    tables.PurchaseTable = laidOut(PurchaseTable)
    return
  }

  const [home] = cities
  // Far enough to stay the night.
  const { CityCode, CityName } = oneOf(cities.slice(5), seed, 'city')
  const days = between(2, 5, seed, 'days')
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
  header.ProjectName ??= oneOf(lists.Project, seed).ProjectName
  header.ReimburseDescribe = `${header.ProjectName}，赴${CityName}出差`
  tables.JourneyTable = [journey(home.CityName, CityName, start), journey(CityName, home.CityName, end)]
  const limit = dailyLimit(CityCode)
  tables.SubsidyTable = [
    {
      ReimburseItemName: '出差补助',
      CityCode,
      SubsidyQuantity: days,
      SubsidyPrice: limit,
      SubsidyMoney: days * limit,
      LimitSubsidyPrice: limit,
      NumberBills: 1,
    },
  ]
  tables.ExpenseTable = [
    { ReimburseItemName: '住宿费', NumberBills: 1, ...spent('ExpenseMoney', (days - 1) * between(24, 42, seed) * 10, 6) },
    { ReimburseItemName: '交通费', NumberBills: days, ...spent('ExpenseMoney', days * between(20, 60, seed, 'taxi'), 3) },
  ]
  tables.LoanTable = LoanTable
  setOff(document)
}

/** Whoever borrowed money sets it off. The form shows the receipts that were cited where others have their loans. */
export function reimburse({ header, tables }: Writing, first: Row) {
  if (first.DutyPersonCode) Object.assign(header, borrowerOf(first))
  if (!tables.PurchaseTable?.length) return
  // The buyer laid the money out, not who keeps the goods.
  Object.assign(header, { PersonCode: first.CountermanCode, PersonName: first.CountermanName })
  tables.LoanTable = laidOut(tables.PurchaseTable)
}

const somebody = names('DeptCode DeptName PersonCode PersonName')

/** Money goes to whoever applied, or comes from them, where their wages go; on our side it is mostly the first account. */
export function transfer({ header }: Writing) {
  for (const member of somebody) header['Duty' + member] ||= header[member]
  const account = lists.TradingAccount.find(({ TradingAccountCode }) => TradingAccountCode === header.TradingAccountCode)
  Object.assign(header, account ?? lists.TradingAccount[0], {
    BranchBankName: '苏州园区支行',
    BankAccount: `622202110200000${header.DutyPersonCode}`,
  })
  for (const list of ['Settle', 'ExpenseSort']) if (!header[list + 'Code']) Object.assign(header, lists[list][0])
}

/** What somebody had borrowed they have already. */
export const payable = ({ header, tables }: Content) => minus(header.ClaimingMoney, sum(tables.LoanTable ?? [], 'OffsetMoney'))

/** Who pays less than was claimed pays a part of each claim. */
export function spread({ header, tables }: Writing) {
  const claims = tables.SubTable
  const all = sum(claims, 'HandleMoney')
  if (!all) return
  const paid = header.HandleMoney || all
  for (const claim of claims) claim.HandleMoney = round((claim.HandleMoney * paid) / all)
  claims.at(-1)!.HandleMoney = plus(claims.at(-1)!.HandleMoney, minus(paid, sum(claims, 'HandleMoney')))
}

export function claim(document: Writing) {
  transfer(document)
  document.header.ClaimingMoney = claimed(document.tables)
}

/** What was lent comes back from whom it was lent to, not from who paid it out. */
export const borrowerOf = (loan: Row) => Object.fromEntries(somebody.map(member => [member, loan['Duty' + member]]))

export function borrow({ header, seed }: Writing) {
  header.LoanMoney = between(2, 12, seed) * 500
  header.LoanDescribe = '预支' + header.ExpenseSortName
}

/** One form calls its lines loans. */
export function repaid({ tables }: Writing) {
  if (!tables.LoanTable) return
  tables.SubTable = tables.LoanTable
  delete tables.LoanTable
}

export function repay({ header }: Writing) {
  header.RepayDescribe = '归还预支差旅费的余款'
}
