// The short lists that documents refer to, and everything else that is known by a code and a name.
import { trimmed } from '../../src/lib/document/definition'
import type { Row } from '../../src/lib/document/definition'
import { Refusal } from '../wire'
import { goods, locations, sorts, warehouses } from './goods'
import { cities, customers, suppliers } from './partners'
import { departments, people } from './people'

export const short: Record<string, string> = {
  SellType: '普通销售 备件销售 项目销售 样品销售',
  PurchaseType: '生产采购 备件采购 委外采购 办公采购',
  BillingType: '专用发票 普通发票 无需发票',
  PaymentTerm: '款到发货 货到付款 月结30天 月结60天 分期付款',
  Settle: '银行转账 承兑汇票 支票 现金',
  VoteSystemType: '送货上门 客户自提 物流代运',
  TransferWay: '公路运输 铁路运输 航空运输 快递',
  TradingAccount: '基本户 一般户 备用金',
  ExpenseSort: '差旅费 办公费 招待费 培训费 运输费 材料款',
  InspectMethod: '抽检 全检 免检',
  InspectResult: '合格 让步接收 不合格',
  PickingType: '生产领料 补料 研发领料',
  ExecutionType: '集中采购 分散采购 询价采购',
  ProductLine: '装配一线 装配二线 机加工线',
  WorkCenter: '装配中心 加工中心 检测中心',
  ProductTeam: '装配甲组 装配乙组 机加工组',
  PartyEntry: '白班 中班 夜班',
  TaskType: '正常生产 返工 试制',
  ShopStore: '线边仓一 线边仓二',
  PRCType: '库存生产 订单生产 试制生产',
  RequirementType: '销售需求 安全库存 预测需求',
  CostCenter: '装配车间 加工车间 质量检验 仓储物流',
  CostObject: '减速机 离心水泵 输送辊筒 配电箱',
  Project: '二期产线改造 智能仓库 泵站大修 出口样机 冷却系统升级 检测平台',
  Process: '下料 车削 钻孔 焊接 装配 调试 包装',
  Resource: '数控车床 加工中心 焊接工位 装配工位 试验台',
  ReimburseItem: '交通费 住宿费 餐费 办公用品 快递费 出差补助',
  TrafficType: '火车 飞机 汽车 出租车',
  TrafficUnit: '顺达物流 捷运货运 通途快运',
}

const coded = (stem: string, names: string, prefix = 0): Row[] =>
  names.split(' ').map((name, index) => ({ [stem + 'Code']: `${prefix}${index + 1}`, [stem + 'Name']: name }))

/** What warehouse vouchers are for, by their kind. */
export const operationTypes: Record<string, Row[]> = Object.fromEntries(
  Object.entries({
    PickingOut: '生产领用 部门领用 研发领用',
    PickingBack: '余料退回 不良退回',
    DeliveryIn: '完工入库 返工入库',
    MoveOut: '仓库调拨 车间调拨',
    MoveIn: '仓库调拨 车间调拨',
  }).map(([kind, names], index) => [kind, coded('OperationType', names, index + 1)]),
)

const banks = coded('Bank', '工商银行 建设银行 招商银行')

export const lists: Record<string, Row[]> = {
  ...Object.fromEntries(Object.entries(short).map(([stem, names]) => [stem, coded(stem, names)])),
  // Each account is at a bank of its own.
  TradingAccount: coded('TradingAccount', short.TradingAccount).map((row, index) => ({ ...row, ...banks[index] })),
  Bank: banks,
  ScrapVerifyType: coded('ScrapVerifyType', '料废 工废 设备故障'),
  Resource: coded('Resource', short.Resource).map((row, index) => ({ ...row, CapacityCode: `N0${(index % 3) + 1}` })),
  OperationType: Object.values(operationTypes).flat(),
  Dept: departments,
  Person: people,
  Bacc: [...customers, ...suppliers],
  City: cities.map(({ CityCode, CityName }) => ({ CityCode, CityName })),
  WareHouse: warehouses,
  Location: locations,
  MaterialSort: sorts,
  Material: goods,
}

/** The row of a list that has this name. */
export const rowOf = (list: string, name: string) => lists[list].find(row => row[list + 'Name'] === name)!

/** People have their part in documents under other names. */
const aliases: [RegExp, string][] = [[/(Counterman|Verifyer|Handover|Maker|Checker)$/, 'Person']]

/** Which rows of a list are likely: inspectors and workers are of one department each, and few goods lie where returns do. */
const likely: [RegExp, (row: Row) => boolean][] = [
  [/Verifyer$/, ({ DeptName }) => DeptName === '质量部'],
  [/^EPerson$|Handover$/, ({ DeptName }) => DeptName === '生产车间'],
  [/WareHouse$/, ({ WareHouseName }) => WareHouseName !== '退货仓'],
]

function findReference(member: string) {
  const [, stem, part] = /^(\w+?)(Code|Name)$/.exec(member) ?? []
  if (!stem) return
  const list =
    aliases.find(([alias]) => alias.test(stem))?.[1] ??
    Object.keys(lists)
      .filter(name => stem.endsWith(name))
      .sort((one, other) => other.length - one.length)[0]
  if (!list) return
  const [rows, code, name] = [lists[list], list + 'Code', list + 'Name']
  const isLikely = likely.find(([stems]) => stems.test(stem))?.[1] ?? (() => true)
  return { stem, part, rows, likely: rows.filter(isLikely), code, name, byCode: new Map(rows.map(row => [row[code], row])) }
}
const references = new Map<string, ReturnType<typeof findReference>>()

/** The list behind `DutyDeptCode` or `DutyDeptName`, and how the list itself calls the two. */
export function reference(member: string) {
  if (!references.has(member)) references.set(member, findReference(member))
  return references.get(member)
}

/** Writes the names of the codes that a record holds. */
export function nameCodes(record: Row): Row {
  for (const member of Object.keys(record)) {
    const found = reference(member)
    if (found?.part !== 'Code') continue
    const value = record[member]
    const row = found.byCode.get(trimmed(value))
    if (value && !row) throw new Refusal(`编码不存在：${member} ${value}`)
    if (row) record[found.stem + 'Name'] = row[found.name]
    else record[found.stem + 'Name'] ??= ''
    if (member === 'WareHouseCode') record.IsExistLocation = row?.IsExistLocation ?? false
  }
  return record
}
