// Production orders: made from demand, from what a sales order lacks, from gaps in the stock, or by hand; released one by one.
import {
  cite,
  coded,
  create,
  date,
  dates,
  details,
  list,
  long,
  names,
  number,
  pick,
  product,
  query,
  remark,
  source,
  text,
  update,
  wheel,
  when,
} from '../lib/document/definition'
import type { Control, Doc, Fields, Form } from '../lib/document/definition'
import { aims, bom, productFilter, productTexts, routing, stepsOf } from './shared'

/**
 * Describes production orders from their sources to their release. Three source screens carry the
 * codes 1, 2 and 3, and SCPRCOrderCiteCreate uses the same numbers to find the draft that belongs
 * to each; SCPRCOrderCreate starts with no source at all. The three writing screens spread one
 * form, whose header comes from the function fields, so that manual creation can put its own
 * version of the planned fields in the same place. List and release query share one filter object.
 * The codes and the keys of drafts have to be changed together.
 */
const doc: Doc = { name: 'SCPRCOrder', title: '生产计划', noun: '计划', stem: 'PRCOrder', key: 'PRCOrderID' }

/**
 * One object serves both SCPRCOrder and SCPRCOrderRelease, so a filter added here appears in the
 * two, and neither may change it in place. Entries spread from productFilter stand between the
 * production type and the tracking code.
 */
const filter: Record<string, Control> = {
  计划日期: dates,
  生产车间: pick('Dept'),
  生产类型: wheel('PRCType'),
  ...productFilter,
  跟踪号: text('TrackingCode'),
  生产计划: text('PRCOrderCode'),
}

/**
 * The flag create goes with SCPRCOrderCreate, the form that needs no source row. What production
 * has achieved so far is kept apart from the card, under fold.
 */
export const SCPRCOrder = list({
  doc,
  tabs: ['待审核', '待下达', '已下达', '已执行', '已完工'],
  status: 'Order',
  filter,
  heading: { 生产计划: 'PRCOrderCode' },
  badge: 'OrderStatusName',
  card: [
    { 计划日期: 'BillDate' },
    { 生产产品: coded('Material') },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 计划数量: 'OrderQuantity' },
    { 生产批号: 'BatchNumber', 生产车间: 'DeptName' },
    { 跟踪号: 'TrackingCode', 生产类型: 'PRCTypeName' },
    { 相关单位: 'BaccName' },
    { 制单人: 'MakerName', 提交人: 'CheckerName' },
  ],
  fold: {
    显示执行信息: [
      { 交货日期: 'DeliveryDate', 已安排量: 'ETaskQuantity' },
      { 产出总量: 'EDeliveryTaskQuantity', 产出正品: 'EDeliveryDeliveryQuantity' },
      { 产出废品: 'EDeliveryScrapQuantity', 完工日期: 'EDeliveryDate' },
    ],
  },
  create: true,
})

/**
 * Releasing changes the order, hence the reload after it; the check for complete materials names
 * no next step and just reports its result. Action paths are bare names, while the query itself
 * gives its path in full.
 */
export const SCPRCOrderRelease = query({
  title: '生产计划下达记录',
  doc,
  path: '/SCPRCOrder/ReleaseQuery',
  filter,
  noStart: 'always',
  heading: { 生产计划: 'PRCOrderCode' },
  card: [
    { 计划日期: 'BillDate' },
    { 生产车间: 'DeptName', 生产类型: 'PRCTypeName' },
    { 生产产品: coded('Material') },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 计划数量: 'OrderQuantity' },
    { 生产批号: 'BatchNumber', 跟踪号: 'TrackingCode' },
    { 相关单位: 'BaccName' },
  ],
  actions: {
    下达: { path: 'Release', done: '下达成功!', then: 'reload' },
    齐套检查: { path: 'CompletelyCheck', done: '原料齐全' },
  },
})

/**
 * Planned and actual dates differ by one letter: ManufactureDate and DeliveryDate are the plan,
 * EManufactureDate and EDeliveryDate the execution. The steps after 审核 and 弃审 are reload and back,
 * the reverse of what SCPRCTaskDetails passes, so the pair can't be copied from one to the other.
 */
export const SCPRCOrderDetails = details({
  doc,
  header: [
    { 生产计划: 'PRCOrderCode', 计划日期: 'BillDate' },
    { 部门: 'DeptName', 经办人: 'PersonName' },
    { 生产类型: 'PRCTypeName', 创建方式: 'GenerationTypeName' },
    { 成本对象: 'CostObjectName', 生产批号: 'BatchNumber' },
    { BOM单号: 'BOMCode', 工艺编号: 'RoutingCode' },
    { 相关单位: long('BaccName') },
  ],
  sections: {
    产品信息: [
      { 生产产品: coded('Material') },
      { 规格型号: 'SpeciModel', 单位: 'UnitName' },
      { 货品属性: 'MaterialCharacter', 目标量: 'AimReceiptQuantity' },
      { 开工日期: 'ManufactureDate', 计划量: 'OrderQuantity' },
      { 交货日期: 'DeliveryDate', 废品率: 'ScrapRate' },
      { BOM描述: long('BOMDescribe') },
      { 工艺描述: long('RoutingDescribe') },
      { 备注: long('Remark') },
    ],
    执行信息: [
      { 已安排量: 'ETaskQuantity', 待安排量: 'ENoAssignQuantity' },
      { 产出总量: 'EDeliveryTaskQuantity', 产出正品: 'EDeliveryDeliveryQuantity' },
      { 产出废品: 'EDeliveryScrapQuantity', 生产工时: 'EWorkDuration' },
      { 工资工时: 'EBillingDuration', 有效工时: 'EValidityDuration' },
      { 实际开工日期: 'EManufactureDate' },
      { 实际完工日期: 'EDeliveryDate' },
      { 状态: 'OrderStatusName' },
    ],
  },
  actions: stepsOf('OrderStatusCode', { 审核: 'reload', 弃审: 'back' }),
})

/**
 * The key has three places, as in the two sources below, but a requirement is known by one ID,
 * which therefore fills all three. Code 1 leads to the draft PlanOrderRelease.
 */
export const SCPRCOrderReferPlanOrder = source({
  doc,
  title: '生产需求创建',
  key: 'PlanOrderID,PlanOrderID,PlanOrderID',
  code: 1,
  filter: {
    建议日期: dates,
    需求类型: wheel('RequirementType'),
    货品编号: pick('Material'),
    货品分类: pick('MaterialSort'),
    跟踪号: text('TrackingCode'),
    生产需求: text('PlanOrderCode'),
  },
  heading: { 生产需求: 'PlanOrderCode' },
  card: [
    { 建议下达日期: 'AssignDate' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 需求数量: 'OrderQuantity' },
    { 需求类型: 'RequirementTypeName', 开工日期: 'ManufactureDate' },
    { 跟踪号: 'TrackingCode', 交货日期: 'DeliveryDate' },
  ],
})

/**
 * The key names one line of a sales order by main and sub ID and adds the lacking quantity, the
 * same RabbetStockQuantity that the card shows. Code 2 leads to the draft SellOrderCreate.
 */
export const SCPRCOrderReferSellOrder = source({
  doc,
  title: '销售缺口创建',
  key: 'OrderMainID,OrderSubID,RabbetStockQuantity',
  single: true,
  code: 2,
  filter: { 订货日期: dates, 销售部门: pick('Dept'), 销售员: pick('Person'), ...productFilter },
  heading: { 销售订单: 'OrderCode' },
  card: [
    { 订货日期: 'BillDate' },
    { 客户: 'BaccName' },
    { 生产产品: long(coded('Material')) },
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 数量: 'RabbetStockQuantity' },
    { 销售部门: 'DeptName', 销售员: 'PersonName' },
    { 交货日期: 'DeliveryDate' },
  ],
})

/**
 * A gap belongs to a product, not to a document, so the key is made of goods, unit and quantity,
 * and the heading is put together from the row. Its label is empty because the text already begins
 * with 生产产品. Code 3 leads to the draft ProductCreate.
 */
export const SCPRCOrderReferProduct = source({
  doc,
  title: '生产缺口创建',
  key: 'MatInCode,UnitCode,RabbetStockQuantity',
  single: true,
  code: 3,
  filter: productFilter,
  unfiltered: ' ',
  heading: { '': gap => `生产产品 ${coded('Material')(gap)}` },
  card: [
    { 规格型号: 'SpeciModel', 单位: 'UnitName' },
    { 货品属性: 'MaterialCharacter', 缺口量: 'RabbetStockQuantity' },
    { 安全库存: 'SafetyStockQuantity', 现有库存: 'InventoryQuantity' },
    { 在采购量: 'ROCOrderQuantity', 在生产量: 'PRCOrderQuantity' },
    { 需求总量: 'SellOrderQuantity' },
  ],
})

/** What is to be made of the product, how much and when. */
const planned: Fields = {
  ...productTexts,
  '*计划量': number('OrderQuantity'),
  废品率: number('ScrapRate'),
  '*目标量': number('AimReceiptQuantity'),
  '*开工日期': date('ManufactureDate', 'kgriqi'),
  '*交货日期': date('DeliveryDate', 'jhriqi'),
}
/**
 * The parameter hides the constant of the same name, so inside the function the argument counts:
 * form passes the plain fields, SCPRCOrderCreate the wrapped ones. Where the spread stands decides
 * the place on the screen, after the product and before the BOM.
 */
const fields = (planned: Fields): Form['header'] => ({
  基本信息: {
    生产计划: 'PRCOrderCode',
    '*计划日期': date('BillDate'),
    创建方式: 'GenerationTypeName',
    '*部门': pick('Dept'),
    '*经办人': pick('Person'),
    '*生产类型': wheel('PRCType'),
    '*成本对象': pick('CostObject'),
    生产批号: text('BatchNumber'),
    '*产品编号': product('MaterialName', 'SpeciModel', 'MaterialCharacter', 'UnitName', 'UnitCode'),
    ...planned,
    BOM单号: bom,
    ...routing,
    相关单位: pick('Supplier', 'Bacc'),
    备注: remark('Remark'),
  },
})

/**
 * Some members are sent without a field of their own: the three SellOrder members tie the order to
 * its sales line, and GenerationTypeNumber goes out where the header shows GenerationTypeName.
 * Dropping them from sends would lose them unnoticed on the screen. ScrapRate has a format but no
 * check, as it may be left out.
 */
const form: Form = {
  doc,
  header: fields(planned),
  sends: names(`PRCOrderID PRCOrderCode GenerationTypeNumber BillDate DeptCode PersonCode PRCTypeCode CostObjectCode BaccCode
    MatInCode UnitCode OrderQuantity ScrapRate AimReceiptQuantity ManufactureDate DeliveryDate BOMMainID RoutingID BatchNumber
    SellOrderMainID SellOrderSubID SellOrderCode Remark`),
  format: { OrderQuantity: 4, ScrapRate: 2, AimReceiptQuantity: 4 },
  checks: {
    DeptCode: '请填写部门',
    PersonCode: '请填写经办人',
    PRCTypeCode: '请填写生产类型',
    CostObjectCode: '请填写成本对象',
    MatInCode: '请填写产品',
    OrderQuantity: '请填写计划量',
    AimReceiptQuantity: '请填写目标量',
    ManufactureDate: '请填写开工日期',
    DeliveryDate: '请填写交货日期',
  },
  changed: aims('OrderQuantity'),
}

/**
 * Takes one entry of planned and keeps its label, but shows the field only once a product is
 * chosen. For example, ['*计划量', number('OrderQuantity')] becomes the same label with that control
 * inside when. An undefined, null or empty MatInCode hides the field; any other text shows it.
 */
const whenChosen = ([label, thing]: [string, Fields[string]]) => [label, when(({ MatInCode }) => !!MatInCode, thing)]
/**
 * The header must follow the spread of form, or the unwrapped one would win. Taking planned apart
 * and putting it together again keeps the order of its labels. Checks, formats and sent members
 * stay those of form.
 */
export const SCPRCOrderCreate = create({
  ...form,
  title: '手工创建计划',
  header: fields(Object.fromEntries(Object.entries(planned).map(whenChosen))),
})

/** Ready for another order from the same sources. */
export const SCPRCOrderCiteCreate = cite({
  ...form,
  drafts: { 1: 'PlanOrderRelease', 2: 'SellOrderCreate', 3: 'ProductCreate' },
  saved: { then: 'again' },
})

/**
 * Makes a new array, so the two extra members are sent on update and don't slip into the creation
 * screens, which use the list in form.
 */
export const SCPRCOrderUpdate = update({ ...form, sends: [...form.sends, 'MakeDate', 'Maker'], keeps: ['BillDate'] })
