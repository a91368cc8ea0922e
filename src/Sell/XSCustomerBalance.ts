// What each customer owes.
import { dates, pick, query } from '../lib/document/definition'

/**
 * Describes the customer balance query as one declaration, with cards headed by the paying
 * customer. The label 应收金额 is used for both ReceivableMoney and DyeingReceivableMoney, so these
 * must stay in separate row objects or the later replaces the earlier.
 */
export const XSCustomerBalance = query({
  title: '客户余额记录',
  filter: { 业务日期: dates, 业务员: pick('Person'), 付款单位: pick('Bacc') },
  heading: { 付款单位: 'BaccName' },
  card: [
    { 付款单位编码: 'BaccCode' },
    { 业务员名称: 'CountermanName', 业务员编号: 'CountermanCode' },
    { 期初余额: 'StartMoney', 应收金额: 'ReceivableMoney' },
    { 收款金额: 'InceptMoney', 抹零金额: 'EffaceMoney' },
    { 冲销金额: 'HedgingMoney', 期末结余: 'EndMoney' },
    { 应收金额: 'DyeingReceivableMoney', 暂估应收: 'EstimateMoney' },
    { 预收金额: 'DyeingReceiptMoney', 不良应收: 'DyeingBadDebtMoney' },
  ],
})
