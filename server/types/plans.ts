// For whose sake goods are wanted.
import { same } from '../wire'
import type { Writing } from './record'

/** A plan says in a table of its own which requisitions it serves: at first each line the one that it was made of. */
export function serving({ tables }: Writing) {
  tables.RequisiteTable = tables.SubTable.map(line => ({ ...line }))
}
/** Its lines don't say it when it is saved. */
export function served({ tables }: Writing) {
  for (const line of tables.SubTable) {
    const record = tables.RequisiteTable.find(({ PlanningSubID }) => same(PlanningSubID, line.PlanningSubID))
    if (!record) continue
    const { RequisiteMainID, RequisiteSubID, RequisiteCode } = record
    Object.assign(line, { RequisiteMainID, RequisiteSubID, RequisiteCode })
  }
}
