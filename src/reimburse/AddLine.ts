// The lines of a reimbursement application, each entered on a screen of its own: a trip's daily allowance, an expense, a journey.
import { date, names, number, pick, remark, trimmed, when } from '../lib/document/definition'
import type { Fields, FormState, Row } from '../lib/document/definition'
import { times, written } from '../lib/document/figures'

/** How a change asks the server, and tells the user. */
interface Talk {
  ask: FormState['ask']
  say: (text: string) => void
}
type Change = (line: Row, talk: Talk) => unknown

export interface Line {
  /** Draws it. It is opened by its name, as the screens of documents are. */
  view: 'LineScreen'
  title: string
  /** Under this name the screen tells the line to the application, and is told one that is to be changed. */
  event: string
  table: string
  /** The member that the application adds up, in its header under the same name. */
  money: string
  /** On the application: the heading with their number, the button for a new one, the list, and in it the lines. */
  ids: { heading: string; add: string; list: string; line: string }
  /** How the application lists it: what it is, and more in small print. */
  heading: (line: Row) => string
  notes: (line: Row) => string[]
  /** What stands together on the screen. */
  card: Fields[]
  sends: string[]
  /** Those of them that may stay empty. */
  optional: string[]
  changed: Record<string, Change>
}

const filled = (...texts: unknown[]) => texts.filter(Boolean).map(String)
const bills = ({ NumberBills }: Row) => Number(NumberBills) > 0 && `${NumberBills} 张单据`
const tax = ({ TaxRate }: Row) => Number(TaxRate) > 0 && `税率 ${TaxRate}%`

const item: Fields = { '*报销项目': { ...pick('ReimburseItem'), button: 'bxxm' } }
/** Who bears the cost. */
const bearer: Fields = {
  '*工程项目': { ...pick('Project', 'DutyProject'), button: 'gcxm' },
  '*费用部门': { ...pick('Dept', 'DutyDept'), button: 'fybm' },
}
const taxed: Fields = { '*税率%': number('TaxRate'), '*税额': number('TaxMoney') }
const receipts: Fields = { '*单据数': number('NumberBills') }
const notes: Fields = { 备注: remark('RemarkSub', '输入') }
const unneeded = names('ReimburseItemName DutyDeptName DutyProjectName RemarkSub')

// ---- Daily allowance ----------------------------------------------------------------------------

function earn(line: Row) {
  const { SubsidyQuantity: days, SubsidyPrice: price } = line
  if ([days, price].every(figure => figure !== '' && Number(figure) >= 0)) line.SubsidyMoney = written(times(days, price))
}

/** What a standard says besides the price. */
const limits = names('AreaLevelCode PostLevelCode ControlModeCode LimitSubsidyPrice')

/** Lines whose price was typed after their standard was asked for, or their tax after their rate: that is left alone. */
const typedSince = new WeakSet<Row>()

/** What a day may cost hangs on the item, the city and the project. */
const standard: Change = async (line, { ask, say }) => {
  const { ReimburseItemCode, CityCode, DutyProjectCode } = line
  if (!ReimburseItemCode || !CityCode || !DutyProjectCode) return
  // The price of another standard must not stand for this one. What was typed holds where none comes.
  if (isFixed(line)) line.SubsidyPrice = line.SubsidyMoney = ''
  typedSince.delete(line)
  const answer = await ask('/admin/BX_ReimburseApply_PriceOperation', { ReimburseItemCode, CityCode, DutyProjectCode })
  // Overtaken by a newer question.
  if (!answer) return
  const found: Row | undefined = answer.data?.[0]
  if (!found && !isFixed(line)) return
  for (const member of limits) line[member] = found?.[member]
  if (found?.ControlModeCode != null && !modeOf(found)) {
    for (const stem of ['ReimburseItem', 'City', 'DutyProject']) line[stem + 'Code'] = line[stem + 'Name'] = ''
    return say('未找到适合的报销标准，请重新填写')
  }
  if (isFixed(line)) {
    line.SubsidyPrice = String(found?.SubsidyPrice ?? '')
    earn(line)
  } else if (['Limit', 'Fact'].includes(modeOf(line)) && !typedSince.has(line)) line.SubsidyPrice = line.SubsidyMoney = ''
}
const modeOf = ({ ControlModeCode }: Row) => trimmed(ControlModeCode)
const isFixed = (line: Row) => modeOf(line) === 'Norm'

const notNegative =
  (member: string, said: string): Change =>
  (line, { say }) => {
    if (Number(line[member]) < 0) {
      say(said)
      line[member] = ''
    }
    earn(line)
  }

export const AddSubsidy: Line = {
  view: 'LineScreen',
  title: '报销补助',
  event: 'Subsidy',
  table: 'SubsidyTable',
  money: 'SubsidyMoney',
  ids: { heading: '02', add: 'bztj', list: 'Order', line: 'edit' },
  heading: ({ ReimburseItemName, CityName }) => filled(ReimburseItemName, CityName).join(' · '),
  notes: ({ SubsidyQuantity, SubsidyPrice, DutyDeptName }) => filled(`${SubsidyQuantity} 天 × ${SubsidyPrice}`, DutyDeptName),
  card: [
    { ...item, '*出差城市': { ...pick('City'), button: 'cccs' }, ...bearer },
    {
      '*出差天数': number('SubsidyQuantity'),
      补助标准: when(isFixed, 'SubsidyPrice'),
      '*补助标准': when(line => !isFixed(line), number('SubsidyPrice')),
      标准上限: when(line => modeOf(line) === 'Limit', 'LimitSubsidyPrice'),
      补助金额: 'SubsidyMoney',
      ...receipts,
    },
    notes,
  ],
  sends: names(`ReimburseItemCode ReimburseItemName CityCode CityName SubsidyQuantity SubsidyPrice SubsidyMoney NumberBills
    DutyDeptCode DutyProjectCode DutyDeptName DutyProjectName RemarkSub`),
  optional: ['CityName', ...unneeded],
  changed: {
    ReimburseItemCode: standard,
    CityCode: standard,
    DutyProjectCode: standard,
    SubsidyQuantity: notNegative('SubsidyQuantity', '出差天数格式不正确'),
    SubsidyPrice(line, talk) {
      typedSince.add(line)
      return notNegative('SubsidyPrice', '补助标准格式不正确')(line, talk)
    },
  },
}

// ---- Expense ------------------------------------------------------------------------------------

/** The tax that an amount contains. */
const contained = ({ ExpenseMoney, TaxRate }: Row) =>
  written(Math.round(ExpenseMoney * (1 - 1 / (1 + TaxRate / 100)) * 100) / 100)

export const AddEvection: Line = {
  view: 'LineScreen',
  title: '报销费用',
  event: 'Evection',
  table: 'ExpenseTable',
  money: 'ExpenseMoney',
  ids: { heading: '03', add: 'bzfy', list: 'fyOrder', line: 'editEve' },
  heading: ({ ReimburseItemName }) => ReimburseItemName,
  notes: line => filled(bills(line), tax(line), line.DutyProjectName),
  card: [{ ...item, ...bearer }, { '*费用金额': number('ExpenseMoney'), ...taxed, ...receipts }, notes],
  sends: names(`ReimburseItemCode ReimburseItemName NumberBills DutyDeptCode DutyProjectCode DutyDeptName DutyProjectName
    ExpenseMoney TaxRate TaxMoney RemarkSub`),
  optional: unneeded,
  changed: {
    ExpenseMoney(line) {
      const { ExpenseMoney: money, TaxRate: rate } = line
      if (Number(money) < 0 || rate === '' || Number(rate) < 0) return
      line.TaxMoney = Number(money) ? contained(line) : ''
    },
    TaxRate(line, { say }) {
      const { ExpenseMoney: money, TaxRate: rate } = line
      if (Number(rate) < 0) return say('请输入正确的税率')
      if (money !== '' && Number(money) >= 0) line.TaxMoney = rate === '' ? '' : contained(line)
    },
  },
}

// ---- Journey ------------------------------------------------------------------------------------

export const AddJourney: Line = {
  view: 'LineScreen',
  title: '行程费用',
  event: 'Journey',
  table: 'JourneyTable',
  money: 'JourneyMoney',
  ids: { heading: '04', add: 'xcfy', list: 'xcOrder', line: 'editJou' },
  heading: ({ TrafficTypeName, StartingPoint, TerminalPoint }) =>
    filled(TrafficTypeName, filled(StartingPoint, TerminalPoint).join(' → ')).join(' · '),
  notes: line => filled(line.StartingTime, bills(line), line.DutyProjectName),
  card: [
    { ...item, '*交通工具': { ...pick('Traffic', 'TrafficType'), button: 'jtgj' }, ...bearer },
    {
      '*出发日期': date('StartingTime'),
      '*到达日期': date('TerminalDate'),
      '*出发地点': remark('StartingPoint', '输入'),
      到达地点: remark('TerminalPoint', '输入'),
    },
    { '*行程金额': number('JourneyMoney'), ...taxed, ...receipts },
    notes,
  ],
  sends: names(`ReimburseItemCode ReimburseItemName TrafficTypeCode TrafficTypeName DutyDeptCode DutyProjectCode DutyDeptName
    DutyProjectName StartingTime TerminalDate StartingPoint TerminalPoint JourneyMoney NumberBills TaxRate TaxMoney RemarkSub`),
  optional: ['TrafficTypeName', 'TerminalPoint', ...unneeded],
  changed: {
    // The tax stands on the ticket. Where there is none it needn't be typed, too.
    TaxRate(line) {
      if (line.TaxMoney !== '' && (typedSince.has(line) || Number(line.TaxMoney))) return
      typedSince.delete(line)
      line.TaxMoney = line.TaxRate !== '' && Number(line.TaxRate) === 0 ? '0' : ''
    },
    TaxMoney: line => typedSince.add(line),
  },
}
