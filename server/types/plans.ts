// A plan says in a table of its own which requisitions it serves; its lines don't.
import { same } from '../wire'
import type { Writing } from './record'

/** At first each line serves the one that it was made of. */
export function serving({ tables }: Writing) {
  tables.RequisiteTable = tables.SubTable.map(line => ({ ...line }))
}

/** What a saved plan serves, its lines remember. */
export function remembering(plan: Writing): Writing[] {
  const { SubTable, RequisiteTable } = plan.tables
  for (const line of SubTable) {
    const served = RequisiteTable.find(({ PlanningSubID }) => same(PlanningSubID, line.PlanningSubID))
    if (!served) continue
    const { RequisiteMainID, RequisiteSubID, RequisiteCode } = served
    Object.assign(line, { RequisiteMainID, RequisiteSubID, RequisiteCode })
  }
  return [plan]
}
