// Goods on the lines of documents, whatever these are about.
import { date, number, when } from './lib/document/definition'
import type { Card, Fields } from './lib/document/definition'

/** The goods of a line and what is agreed on them. */
export const goods: Card = [{ 规格型号: 'SpeciModel', 单位: 'UnitName' }, { 货品属性: 'MaterialCharacter' }]
export const quantities: Fields = {
  '*数量': number('Quantity'),
  '*件数': number('VisualUnitQuantity'),
  '*单价': number('InTaxPrice'),
}
export const amounts: Fields = { '*金额': number('InTaxMoney'), '*税率': number('TaxRate') }
export const count = { quantity: 'Quantity', pieces: 'VisualUnitQuantity', price: 'InTaxPrice', amount: 'InTaxMoney' }

/** How long goods last, where that is limited: on details and on forms. */
export const durability: Fields = {
  生产日期: when('IsGuaranteePeriod', 'ProductDate'),
  失效日期: when('IsGuaranteePeriod', 'InvalidityDate'),
}
export const durabilityFields: Fields = {
  '*生产日期': when('IsGuaranteePeriod', date('ProductDate')),
  '*失效日期': when('IsGuaranteePeriod', date('InvalidityDate')),
}
