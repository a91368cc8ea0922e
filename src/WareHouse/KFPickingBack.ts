// Material returns: what a workshop was given and doesn't need.
import { wheel } from '../lib/document/definition'
import { fromWorkshop } from './KFDeliveryIn'
import { voucherLines } from './shared'

/**
 * Gives neither `checks` nor `required`, so the three checks common to both twins are all that
 * apply. The list's status comes out as PickingBack, cut from `name`.
 */
export const {
  list: KFPickingBack,
  details: KFPickingBackDetails,
  source: KFPickingBackReferIngoing,
  create: KFPickingBackCreate,
  cite: KFPickingBackCiteCreate,
  update: KFPickingBackUpdate,
} = fromWorkshop({
  name: 'KFPickingBack',
  title: '领料退回',
  way: '退回',
  operation: wheel('OperationType_PickingBack', 'OperationType'),
  from: '车间退回',
  asked: '退回日期',
  askedNumber: '退回单号',
  lines: voucherLines,
  keeper: '库管员',
})
