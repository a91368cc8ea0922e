// What the sales documents have in common: whom to talk to, where the goods go, and which source lines to look for.
import { dates, long, names, pick, text } from '../lib/document/definition'
import type { Card, Control, Fields, Lines } from '../lib/document/definition'

export const contact: Card = [
  { 联系人: 'ContactPerson', 电话: 'TelephoneCode' },
  { 手机号码: 'MobileTeleCode', 邮寄号码: 'PostCode' },
  { 传真: 'Fax', Email: 'Email' },
  { 邮寄地址: long('PostAddress') },
  { 备注: long('Remark') },
]
export const receipt: Card = [
  { 联系人: 'DeliveryContactPerson', 电话: 'DeliveryTelephoneCode' },
  { 手机号码: 'DeliveryMobileTeleCode', 邮寄号码: 'DeliveryPostCode' },
  { 传真: 'DeliveryFax', Email: 'DeliveryEmail' },
  { 邮寄地址: long('DeliveryPostAddress') },
]

const address = (stem: string): Fields => ({
  联系人: text(stem + 'ContactPerson'),
  电话: text(stem + 'TelephoneCode'),
  手机号码: text(stem + 'MobileTeleCode'),
  邮寄号码: text(stem + 'PostCode'),
  邮寄地址: text(stem + 'PostAddress'),
  传真: text(stem + 'Fax'),
  Email: text(stem + 'Email'),
})
/** The same on forms. */
export const addresses = {
  联系信息: address(''),
  收货信息: { 收货地址: text('DeliveryAddress'), ...address('Delivery') },
}
/** What every form sends of it. */
export const addressed = names(`ContactPerson TelephoneCode MobileTeleCode PostCode PostAddress Fax Email DeliveryContactPerson
  DeliveryTelephoneCode DeliveryMobileTeleCode DeliveryPostCode DeliveryPostAddress DeliveryFax DeliveryEmail DeliveryAddress Remark`)

/** Checks of the forms that have a billing type. */
export const checks = {
  DeptCode: '请填写部门',
  PersonCode: '请填写经办人',
  BaccCode: '请填写客户',
  SellTypeCode: '请填写销售类型',
  BillingTypeCode: '请填写开票类型',
  VoteSystemTypeCode: '请填提货方式',
}

/** The key that a draft brings isn't the new document's own yet, so its lines go without one. */
export const keyless = (lines: Lines, key: string): Lines => ({ ...lines, format: { ...lines.format, [key]: () => '' } })

/** Finds the lines of orders and of notices. */
export const sourceFilter: Record<string, Control> = {
  订单日期: dates,
  销售部门: pick('Dept'),
  客户: pick('Bacc'),
  货品编号: pick('Material'),
  货品分类: pick('MaterialSort'),
  订单编号: text('OrderCode'),
}
