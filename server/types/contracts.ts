// What every contract says beside its goods.
import { sum } from '../../src/lib/document/figures'
import { round } from '../world/chance'
import { day } from '../world/days'
import { rowOf } from '../world/references'
import type { DocumentType } from './record'

const clauses = {
  质量标准: '产品符合国家现行标准和双方确认的图纸，随货提供合格证和检测报告。',
  交货验收: '卖方送货至买方指定地点并承担运费，买方在到货后三个工作日内完成验收。',
  质量保证: '质保期为验收合格之日起十二个月，期内免费维修或更换。',
  违约责任: '逾期交货或逾期付款的，每日按逾期金额的万分之五支付违约金。',
}

/** Only the server keeps them: with their terms, and parts to be paid that add up to what the goods cost. */
export const contract = (title: string, partner: DocumentType['partner']): DocumentType => ({
  partner,
  sums: { ContractMoney: ['InTaxMoney'] },
  past({ header, tables }) {
    const money = sum(tables.SubTable, 'InTaxMoney')
    const [deposit, delivery] = [0.3, 0.6].map(part => round(money * part))
    const plan = { 预付款: [7, deposit], 到货款: [40, delivery], 质保金: [365, round(money - deposit - delivery)] }
    Object.assign(header, { ContractName: header.ProjectName + title, ...rowOf('PaymentTerm', '分期付款') })
    tables.PlanTable = Object.entries(plan).map(([PaymentTermName, [days, PlanMoney]]) => ({
      PaymentTermName,
      PlanDate: day(days, header.BillDate),
      PlanMoney,
    }))
    tables.ClauseTable = Object.entries(clauses).map(([ClauseName, ClauseDescribe]) => ({ ClauseName, ClauseDescribe }))
    // Sources know a contract's lines by their order, too.
    tables.SubTable.forEach((line, index) => (line.SequenceID = index + 1))
  },
  unseen: { title, stem: 'Contract' },
})
