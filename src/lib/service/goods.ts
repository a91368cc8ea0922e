// Goods that are chosen on the goods picker, and what the server knows of them.
import { openNew, windows } from '../../platform/windows'
import type { Row } from '../document/definition'
import { confirm } from '../ui/messages'
import { ask, succeeded } from './request'

/** The codes that the user has chosen, each once. */
export async function chooseGoods(): Promise<string[]> {
  const { que, MatInCode = [] } = (await openNew('material'))?.detail ?? {}
  return que === 1 ? [...new Set<string>(MatInCode)] : []
}

/** Where they don't come, they can be asked for again: nobody wants to choose them twice. */
export async function recordsOf(MatInCode: string[]): Promise<Row[]> {
  const asker = windows.at(-1)
  const answer = await ask('/admin/getMaterial_Cg_JudgeReturn', { MatInCode }, { waiting: true, background: true })
  if (answer?.rows?.length) return answer.rows
  // Who has left meanwhile wants them no more.
  if (windows.at(-1) !== asker) return []
  const reason = answer && !succeeded(answer) && answer.message
  const again = await confirm(reason || '选好的货品没有加载出来', '重新加载', '放弃')
  return again ? recordsOf(MatInCode) : []
}
