// What the app's pickers and wheels ask for.
import type { Row } from '../../src/lib/document/definition'
import type { Stock } from '../documents/stock'
import { page as pageOf, Refusal, texts } from '../wire'
import type { Params, Service, Services } from '../wire'
import { bomsOf, goods, goodsOf, locations, sorts, warehouses } from '../world/goods'
import { suppliers } from '../world/partners'
import { lists, nameCodes, operationTypes, short } from '../world/references'

/** What is picked from takes a line each: a page fills the screen, so that it is seen to go on. */
const page = (rows: Row[], params: Params) => pageOf(rows, params, 20)

/**
 * Looks into every value as text, so 12 finds the number 3120. Case matters, and an empty
 * condition fits each row that has a value.
 */
const matches = (row: Row, condition: string) => Object.values(row).some(value => String(value).includes(condition))

/** Whom one works with comes first. */
const searched =
  (rows: Row[]): Service =>
  (params, { DeptCode }) => {
    const [condition] = texts(params, ['condition'])
    // Only rows of people can be near. Departments carry no PersonCode and keep their order, even
    // if a DeptCode matches.
    const isNear = (row: Row) => Number('PersonCode' in row && row.DeptCode === DeptCode)
    const found = rows.filter(row => matches(row, condition))
    // The sort is stable and works on the filter's own array: nearness 0, 1, 0, 1 puts the second
    // and fourth rows first, then the first and third, and the shared list stays as it is.
    return page(
      found.sort((one, other) => isNear(other) - isNear(one)),
      params,
    )
  }

/**
 * Each path here gets the same search by condition, in pages of 20. Paths may share a list, as
 * those for people do.
 */
const pickers: Record<string, Row[]> = {
  '/admin/getHelpDepartmentConditionfilter': lists.Dept,
  '/admin/getHelpPersonConditionfilter': lists.Person,
  '/admin/getHelpBXPersonConditionfilter': lists.Person,
  '/admin/getBaccConditionfilter': lists.Bacc,
  '/admin/getSupplierConditionfilter': suppliers,
  '/admin/getHelpCityNameConditionfilter': lists.City,
  '/admin/getCostCenterConditionfilter': lists.CostCenter,
  '/admin/getCostObjectConditionfilter': lists.CostObject,
  '/admin/getHelpProcessConditionfilter': lists.Process,
  '/admin/getHelpProjectConditionfilter': lists.Project,
  '/admin/getHelpReimburseItemConditionfilter': lists.ReimburseItem,
  '/help/getHelpResourceHelp': lists.Resource,
  '/admin/getHelpTrafficTypeConditionfilter': lists.TrafficType,
  '/admin/getHelpTrafficUnitConditionfilter': lists.TrafficUnit,
}

/**
 * These lists are answered whole, without search or pages. The stems of `short` must also be keys
 * of `lists`, because the rows are looked up by them.
 */
const wheels: Record<string, Row[]> = {
  ...Object.fromEntries(Object.keys(short).map(stem => [`/admin/get${stem}_Help`, lists[stem]])),
  ...Object.fromEntries(Object.entries(operationTypes).map(([kind, rows]) => [`/admin/getOperationType_${kind}_Help`, rows])),
  '/admin/getKFPickingType_Help': lists.PickingType,
  '/admin/getAppriseWareHouse_Help': warehouses,
}

/** Shifts and line stores are those of a production line. */
const listed =
  (path: string, rows: Row[]): Service =>
  params => {
    // Called for its check alone: the result is dropped, and the rows don't depend on the line.
    if (/PartyEntry|ShopStore/.test(path)) texts(params, ['ProductLineCode'])
    return { rows }
  }

/** The goods picker narrows by several sorts, the goods reference by none. */
function findGoods(params: Params) {
  const [condition] = texts(params, ['condition'])
  // Left out or null means no narrowing. Anything else that isn't an array is refused, as a string
  // would otherwise be searched for parts of a code.
  const chosen = params.MaterialSortCode ?? []
  if (!Array.isArray(chosen)) throw new Refusal('参数应为数组：MaterialSortCode')
  // Several sorts widen the choice among themselves, but the condition must hold as well.
  return page(
    goods.filter(item => matches(item, condition) && (!chosen.length || chosen.includes(item.MaterialSortCode))),
    params,
  )
}

function goodsLines(params: Params) {
  const codes = params.MatInCode
  if (!Array.isArray(codes)) throw new Refusal('参数应为数组：MatInCode')
  // Rows come in the order of the codes asked for. A code without goods is left out, and one sent
  // twice gives two rows.
  return { rows: codes.flatMap(code => goodsOf(code) ?? []) }
}

function billsOfMaterials(params: Params) {
  const [code] = texts(params, ['MatInCode'])
  const rows = bomsOf(code)
  // Goods without a bill of materials get an answer that has no `rows` at all, not an empty list.
  return rows.length ? { rows } : {}
}

/** Each place and batch that a line's goods lie in, the fullest first. */
function whereabouts(params: Params, stock: Stock): Row[] {
  // UnitCode is asked for along with the goods but plays no part in the search.
  const [MatInCode] = texts(params, ['MatInCode', 'UnitCode'])
  return stock
    .find({ MatInCode })
    .sort((one, other) => other.NowQuantity - one.NowQuantity)
    .map(lot => nameCodes({ ...lot }))
}

/**
 * The two tables become handlers first, and the paths written out below would win over equal ones.
 * Mind the two that differ by one letter: getAppriseWareHouse_Help lists the warehouses,
 * getAppriseWareHouses_Help the lots of some goods.
 */
export const pickerServices = (stock: Stock): Services => ({
  ...Object.fromEntries(Object.entries(pickers).map(([path, rows]) => [path, searched(rows)])),
  ...Object.fromEntries(Object.entries(wheels).map(([path, rows]) => [path, listed(path, rows)])),
  '/admin/getHelpMaterialSortMultiple': params =>
    page(typeof params.condition === 'string' ? sorts.filter(row => matches(row, params.condition as string)) : sorts, params),
  '/admin/getHelpMaterial_Multiple': findGoods,
  '/admin/getMaterial_Cg_JudgeReturn': goodsLines,
  '/admin/getBOM_Help': billsOfMaterials,
  '/admin/getAppriseWareHouses_Help': params => ({ rows: whereabouts(params, stock) }),
  '/admin/getLocation_Help': params => {
    const [warehouse] = texts(params, ['WareHouseCode'])
    return page(
      locations.filter(({ WareHouseCode }) => WareHouseCode === warehouse),
      params,
    )
  },
  '/admin/getProductNumber_Help': params => {
    const [code] = texts(params, ['MatInCode'])
    return page(stock.batches(code), params)
  },
})
