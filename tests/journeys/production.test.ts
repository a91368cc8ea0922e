/*
 * Takes one shortage in sales through the workshop on a single planner's phone: plan, task,
 * request for material, request for receipt. Each document is made from a ticked source, saved,
 * opened from its own list and then released or submitted. The numbers of the plan and the task
 * are kept, because later steps choose their sources by them and the end checks the state of both.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { act, enter, find, newest, numberOf, says, tap, turn } from './walking'

let planner: Page
beforeAll(async () => {
  planner = await usePhone('planner')
  await signIn(planner, 'planner')
})

const save = async () => {
  await tap(planner, '保存')
  await says(planner, '创建成功!')
}
/** Opens the document that was just made; gives its number. */
async function openNewest(list: string) {
  await enter(planner, '生产', list)
  const code = await numberOf(planner)
  await newest(planner).click()
  return code
}
/**
 * Without a code the filter leaves out nothing, so the first source in the list is taken.
 */
async function makeFrom(code = '') {
  await planner.getByRole('article').filter({ hasText: code }).first().locator('[name=checkbox]').check()
  await tap(planner, '创建(1)')
}
/** Checks what is open, and hands it to the workshop. */
async function release(code: string) {
  await tap(planner, '操作')
  await tap(planner, '审核')
  await says(planner, '审核完成!')
  // After the check either the document or its list may be showing. A visible filter button is
  // taken as the sign of the list, and the document is then opened again under 待下达, as releasing
  // needs it open. `isVisible` answers at once, so the wait for the message has to come first.
  if (await planner.getByRole('button', { name: '筛选' }).isVisible()) {
    await tap(planner, /^待下达/)
    await planner.getByRole('heading', { name: code }).click()
  }
  await act(planner, '下达', '下达成功!')
}

test('what sales lack is planned, released into a task, and the task asks for material and for receipt', async () => {
  await enter(planner, '生产', '销售缺口创建计划')
  await makeFrom()
  await planner.getByRole('button', { name: /^成本对象/ }).click()
  await planner.getByRole('radio').first().check()
  await tap(planner, /^完成/)
  for (const field of ['生产类型', '开工日期', '交货日期']) await turn(planner, field)
  await planner.getByLabel('目标量').fill('1')
  await save()
  const order = await openNewest('生产计划')
  await release(order)

  await enter(planner, '生产', '生产计划创建任务')
  await makeFrom(order)
  await save()
  const task = await openNewest('生产任务')
  await release(task)

  await enter(planner, '生产', '生产任务创建领料申请')
  await makeFrom(task)
  await turn(planner, '申请类型')
  await save()
  await openNewest('领料申请')
  await act(planner, '提交', '提交成功!')

  await enter(planner, '生产', '完工通知创建产入申请')
  // The same task is the source for both requests, the one for material and this one for receipt.
  await makeFrom(task)
  await turn(planner, '存放位置')
  await save()
  // All that the task made is asked for.
  await expect.poll(() => planner.getByRole('article').filter({ hasText: task }).count()).toBe(0)
  // Another source is still listed, so the count of 0 above does not come from an empty page.
  expect(await newest(planner).isVisible()).toBe(true)
  await openNewest('产入申请')
  await act(planner, '提交', '提交成功!')
  // Submitting the receipt finishes the task and, through it, the plan it was made from.
  await find(planner, '生产', '生产任务', '已完工', task)
  await find(planner, '生产', '生产计划', '已完工', order)
})
