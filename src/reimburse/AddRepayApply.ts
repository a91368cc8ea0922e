// Paying loans back, with all that somebody owes on one screen, to be saved or handed in at once.
import { create, drawnBy, long, names, remark } from '../lib/document/definition'
import { BXRepayApply } from './BXRepayApply'
import { applicant, owed, repaid } from './shared'

export const AddRepayApply = drawnBy(
  'OwnLoans',
  create({
    doc: BXRepayApply.doc,
    header: {
      基本信息: {
        申请日期: 'BillDate',
        ...applicant,
        还款说明: remark('RepayDescribe', '输入'),
        备注: remark('Remark', '输入'),
        还款金额: 'RepayMoney',
      },
    },
    lines: {
      ...repaid,
      region: 'jkOrder',
      card: [...owed.card, { 借款说明: long('LoanDescribe') }],
      sends: names('RepayApplySubID RepayApplyMainID LoanHandleMainID RepayMoney'),
      format: { RepayMoney: 'held' },
    },
    sends: names('BillDate RepayApplyMainID RepayApplyCode PersonCode RepayMoney RepayDescribe Remark DeptCode'),
    drafts: 'Initialize',
  }),
)
