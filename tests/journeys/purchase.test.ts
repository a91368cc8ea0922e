/*
 * Follows one shortage from a sales order through requisition, plan and purchase order, with a
 * manager deciding on the first and the last. `make` repeats the same path for each document and
 * returns its number, by which the next step finds its source. The lacking quantity is read once
 * at the start and must turn up unchanged in the order and in the requisition's figures.
 */
import type { Page } from 'playwright'
import { beforeAll, expect, test } from 'vitest'
import { signIn, usePhone } from './company'
import { decide, enter, line, newest, quantity, says, submit, tap, turn } from './walking'

let buyer: Page
let manager: Page
beforeAll(async () => {
  buyer = await usePhone('buyer')
  manager = await usePhone('manager')
  await signIn(buyer, 'buyer')
  await signIn(manager, 'boss')
})

const wanting = (text: string) => buyer.getByRole('article').filter({ hasText: text }).first()
/**
 * Finds the first run of four capital letters and digits: 'No. ABCD12 open' gives 'ABCD12'. A text
 * without such a number makes it throw.
 */
const numberIn = (text: string) => /[A-Z]{4}\d+/.exec(text)![0]

/** Makes a document of the line that says `text`, as far as its form asks for more, and gives its number. */
async function make(sources: string, text: string, list: string, complete: () => Promise<void>): Promise<string> {
  await enter(buyer, '采购', sources)
  await wanting(text).getByRole('checkbox').check()
  await tap(buyer, '创建(1)')
  // The form's first line has to be there before `complete` fills in fields.
  await line(buyer, 1).waitFor()
  await complete()
  await tap(buyer, '保存')
  await says(buyer, '创建成功!')
  await enter(buyer, '采购', list)
  return submit(buyer)
}

test('what a sales order lacks is requisitioned, planned and ordered, and the order is agreed to', async () => {
  await enter(buyer, '采购', '销售缺口创建申请')
  const shortage = await newest(buyer).innerText()
  const lacking = /缺口量\s*([\d.]+)/.exec(shortage)![1]
  const requisition = await make('销售缺口创建申请', numberIn(shortage), '采购申请', () => turn(buyer, '采购类型'))
  await decide(manager, '采购申请', requisition)

  const plan = await make('采购申请创建计划', requisition, '采购计划', () => turn(buyer, '执行方式'))
  const order = await make('采购计划创建订单', plan, '采购订单', async () => {
    await tap(buyer, /^供应商/)
    await buyer.getByRole('radio').first().check()
    await tap(buyer, /^完成/)
    await turn(buyer, '开票类型')
    // Compared as text, so the form must write the quantity just as the shortage list does.
    expect(await quantity(buyer, 1).inputValue()).toBe(lacking)
    await line(buyer, 1).getByLabel('单价').fill('2.5')
  })
  await decide(manager, '采购订单', order)

  await enter(buyer, '采购', '采购申请')
  await tap(buyer, /^订货中/)
  await wanting(requisition).click()
  const figures = await line(buyer, 1).innerText()
  // Cuts the text at a label and takes the first word after it: in '计划数量 5 订购数量 5' both labels
  // give '5'.
  expect(['计划数量', '订购数量'].map(label => figures.split(label)[1]!.trim().split(/\s/)[0])).toEqual([lacking, lacking])
})
