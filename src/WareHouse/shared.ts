// What stock vouchers have in common: lines whose goods may have a batch and dates, and whose warehouse may have places.
import { batch, date, long, names, number, pick, remark, when } from '../lib/document/definition'
import type { Card, Fields, Format, Lines } from '../lib/document/definition'

export const goods: Card = [{ 规格型号: 'SpeciModel', 单位: 'UnitName' }, { 货品属性: 'MaterialCharacter' }]
/** Which of the goods, and where they lie: what the keeper looks for between the shelves. */
export const whereabouts: Fields = {
  '*批号': when('IsBatchManage', batch),
  '*货位': when('IsExistLocation', pick('Location')),
}
export const durability: Fields = {
  '*生产日期': when('IsGuaranteePeriod', date('ProductDate')),
  '*失效日期': when('IsGuaranteePeriod', date('InvalidityDate')),
}

/**
 * Lines on forms. `quantity` is the member that holds it, `sources` are those that say what a line was made from and what else it
 * sends; `money` are rows for what it costs.
 */
export const voucherLines = (quantity: string, sources: string[], ...money: Fields[]): Lines => ({
  card: [
    ...goods,
    whereabouts,
    { '*数量': number(quantity), '*件数': number('VisualUnitQuantity') },
    ...money,
    durability,
    { 备注: remark('RemarkSub') },
  ],
  sends: [
    ...names(`InOutSubID MatInCode UnitCode UnitBaseRate ${quantity} RemarkSub IsExistVisualUnit VisualUnitCode
      VisualUnitBaseRate VisualUnitQuantity LocationCode ProductNumber ProductDate InvalidityDate ApplyDeptCode ApplyPersonCode
      ProjectCode IsReferCreate`),
    ...sources,
    'InOutMainID',
  ],
  blank: names('InOutSubID MatInCode UnitCode UnitBaseRate RemarkSub IsExistVisualUnit VisualUnitCode VisualUnitBaseRate'),
  checks: { [quantity]: '第n条货品数量未填写' },
})
/** Lines that were made by hand say so by a number. */
export const handmadeLine: Record<string, Format> = { IsReferCreate: () => 0 }
/** What the lines of vouchers inside the house never say, whatever their source knew: production's, and transfers. */
export const inHouse: Record<string, Format> = {
  VisualUnitCode: () => ' ',
  ApplyDeptCode: () => '',
  ApplyPersonCode: () => '',
  ProjectCode: () => '',
}

/** Lines on details. */
export const voucherCard = (quantity: string, ...money: Fields[]): Card => [
  { 规格型号: 'SpeciModel', 单位: 'UnitName' },
  { 货品属性: 'MaterialCharacter', 件数: 'VisualUnitQuantity' },
  { 批号: 'ProductNumber', 数量: quantity },
  { 货位: when('IsExistLocation', 'LocationName') },
  ...money,
  { 生产日期: when('IsGuaranteePeriod', 'ProductDate'), 失效日期: when('IsGuaranteePeriod', 'InvalidityDate') },
  { 备注: long('RemarkSub') },
]
