// Goods that are chosen on the goods picker, and what the server knows of them.
import { openNew } from '../../platform/windows'
import type { Row } from '../document/definition'
import { toast } from '../ui/messages'
import { ask } from './request'

/** The codes that the user has chosen, each once. */
export async function chooseGoods(): Promise<string[]> {
  const { que, MatInCode = [] } = (await openNew('material'))?.detail ?? {}
  return que === 1 ? [...new Set<string>(MatInCode)] : []
}

export async function recordsOf(MatInCode: string[]): Promise<Row[]> {
  const answer = await ask('/admin/getMaterial_Cg_JudgeReturn', { MatInCode })
  if (answer && !answer.rows) toast(answer.message)
  return answer?.rows ?? []
}
