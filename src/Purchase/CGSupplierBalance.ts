// What is owed to each supplier.
import { dates, pick, query } from '../lib/document/definition'

/**
 * Describes the supplier balance query as one declaration, with cards headed by the supplier's
 * name. The label 应付金额 occurs twice, on PayablesMoney and on DyeingPayablesMoney, which works only
 * because the two sit in separate row objects.
 */
export const CGSupplierBalance = query({
  title: '供应商余额记录',
  filter: { 业务日期: dates, 业务员: pick('Person'), 供应商: pick('Supplier', 'Bacc') },
  heading: { 供应商名称: 'BaccName' },
  card: [
    { 供应商编码: 'BaccCode' },
    { 业务员名称: 'CountermanName', 业务员编号: 'CountermanCode' },
    { 期初余额: 'StartMoney', 应付金额: 'PayablesMoney' },
    { 付款金额: 'PaymentMoney', 抹零金额: 'EffaceMoney' },
    { 冲销金额: 'HedgingMoney', 期末结余: 'EndMoney' },
    { 应付金额: 'DyeingPayablesMoney', 暂估应付: 'EstimateMoney' },
    { 预付金额: 'DyeingPaymentMoney', 逾期应付: 'DyeingOverdueMoney' },
  ],
})
