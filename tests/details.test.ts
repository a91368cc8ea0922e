/*
 * Drives the order details view in a browser and checks what it shows and which requests it sends.
 * Replies are registered per path with answer, and a later registration replaces the earlier one,
 * so a test can change the server's behaviour between two clicks. show sets up the order and opens
 * the view, asked gives back the request bodies sent to a path, and tellChange makes the open view
 * load its order again.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { tellChange } from '../src/lib/service/changes'
import { answer, asked, button, later, open } from './app'

/**
 * Shared by both lines, so that only OrderSubID tells them apart.
 */
const goods = { MaterialName: '轴承', MaterialCode: 'M1', MatInCode: 'G1' }
const order = (Checker: unknown) => ({
  code: 200,
  data: {
    MainTable: [{ OrderMainID: 'O1', OrderCode: 'XS001', Checker, MakerName: '周明' }],
    SubTable: [
      { ...goods, OrderSubID: 1, Quantity: 0.1, VisualUnitQuantity: '2', InTaxMoney: null },
      { ...goods, OrderSubID: 2, Quantity: '0.2', InTaxMoney: 5 },
    ],
  },
})
/**
 * Returns the promise of open, which the submit test awaits to see the view close; the other tests
 * drop it with void.
 */
const show = (Checker: unknown = '') => {
  answer({ '/XSSellOrder/getOne': order(Checker) })
  return open('XSSellOrderDetails', { OrderMainID: 'O1' })
}

// Only the empty string counts as not yet submitted; null is treated like a user's key and offers
// the recall alone.
test.each([
  ['', ['删除', '修改', '提交']],
  ['U1', ['撤回']],
  [null, ['撤回']],
])('a document submitted by %j offers %j', async (Checker, offered) => {
  void show(Checker)
  await button('操作').click()
  await expect.poll(() => document.querySelector('#tanceng')?.textContent).toBe(offered.join(''))
})

test('totals carry no binary noise, and odd figures count as they can', async () => {
  void show()
  await expect.element(page.getByText('XS001').first()).toBeVisible()
  // 0.1 + '0.2' must count as numbers and show 0.3, not 0.30000000000000004. The missing
  // VisualUnitQuantity and the null InTaxMoney count as 0, which leaves 2 and 5.
  expect(['slhj', 'jshj', 'jehj'].map(id => document.getElementById(id)!.textContent)).toEqual(['0.3', '2', '5'])
})

test('a submitted document goes back once', async () => {
  const closed = show()
  // Holds the reply back until arrive is called, which keeps the request under way during the
  // second try.
  const sent = later()
  answer({ '/XSSellOrder/Check': sent.answer })
  await button('操作').click()
  await button('提交').click()
  await expect.element(page.getByText('确认要提交订单XS001吗？')).toBeVisible()
  await button('确定').click()
  await expect.element(page.getByRole('status')).toBeVisible()
  // A second try while the first is out asks nothing.
  await button('操作').click()
  ;(button('提交').element() as HTMLElement).click()
  // A check for absence would pass at once, so a dialog gets time to appear first.
  await new Promise(resolve => setTimeout(resolve, 50))
  await expect.element(button('确定')).not.toBeInTheDocument()
  // The code is a string here and a number elsewhere; both mean success.
  sent.arrive({ code: '200' })
  await closed
  expect(asked('/XSSellOrder/Check')).toEqual([{ OrderMainID: 'O1' }])
})

test('a refusal is told and changes nothing; a recall loads again', async () => {
  void show()
  answer({ '/XSSellOrder/Check': { code: 500, message: '库存不足' } })
  const act = async (action: string) => {
    await button('操作').click()
    await button(action).click()
    await button('确定').click()
  }
  await act('提交')
  await expect.element(page.getByText('库存不足')).toBeVisible()
  expect(asked('/XSSellOrder/getOne')).toHaveLength(1)
  await expect.element(button('操作')).toBeVisible()

  // Somebody else has submitted it meanwhile.
  answer({ '/XSSellOrder/getOne': order('U1') })
  tellChange()
  await act('撤回')
  // One load at opening, one after tellChange, one after the recall.
  await expect.poll(() => asked('/XSSellOrder/getOne').length).toBe(3)
})

test('what got lost may have been done: the document is loaded again', async () => {
  void show()
  for (const name of ['操作', '提交']) await button(name).click()
  // Set only now, after the first load has succeeded; from here both the submit and the reload
  // that follows it fail.
  answer({ '/XSSellOrder/Check': undefined, '/XSSellOrder/getOne': undefined })
  await button('确定').click()
  await expect.poll(() => asked('/XSSellOrder/getOne').length).toBe(2)
  await expect.element(button('重新加载')).toBeVisible()
  await expect.element(page.getByText('操作可能已经完成')).toBeVisible()
})

test('an answer that was overtaken leaves the newer one alone', async () => {
  void show('U1')
  await expect.element(button('操作')).toBeVisible()
  const [first, second] = [later(), later()]
  const answers = [first, second]
  answer({ '/XSSellOrder/getOne': () => answers.shift()!.answer() })
  tellChange()
  // Waits until the first reload has taken its reply, so that first belongs to the older request
  // and second to the newer.
  await expect.poll(() => answers.length).toBe(1)
  tellChange()
  await expect.poll(() => answers.length).toBe(0)
  second.arrive(order('U2'))
  // The older request fails after the newer one has succeeded, and must not put the error in place
  // of the order.
  first.arrive({ code: 500 })
  await new Promise(resolve => setTimeout(resolve, 50))
  await expect.element(page.getByText('没有加载出来')).not.toBeInTheDocument()
  await expect.element(page.getByText('XS001').first()).toBeVisible()
})

test('closing a line sends its own key', async () => {
  void show('U1')
  // nth counts from 0, so this is the second line, whose OrderSubID 2 is sent as RequisiteSubID.
  await button('关闭').nth(1).click()
  await button('确定').click()
  await expect.poll(() => asked('/XSSellOrder/Close')).toEqual([{ OrderMainID: 'O1', RequisiteSubID: 2 }])
})

test('two lines of the same goods have a stock panel each, asked anew at every opening', async () => {
  const row = { WareHouseName: '成品仓', WareHouseCode: '01', NowQuantity: 7, UnitName: '个' }
  answer({ '/XSSellOrder/InventoryQuery': { code: 200, data: { InventorylTable: [row] } } })
  void show('U1')
  // Gives one entry per line: false while its panel is hidden, otherwise its text.
  const panel = () => [...document.querySelectorAll<HTMLElement>('.kucun')].map(it => it.checkVisibility() && it.innerText.trim())
  await button('显示库存').nth(1).click()
  await expect.poll(panel).toEqual([false, expect.stringMatching(/成品仓-01[^]*7个/)])
  // This click closes the panel; the next one opens it again and must show the new, empty reply
  // instead of the 7 from before.
  await button('显示库存').nth(1).click()
  answer({ '/XSSellOrder/InventoryQuery': { code: 200, data: {} } })
  await button('显示库存').nth(1).click()
  await expect.poll(panel).toEqual([false, '暂无库存'])

  // What is loaded again may have other lines in their places.
  await button('操作').click()
  await button('撤回').click()
  await button('确定').click()
  await expect.poll(panel).toEqual([false, false])
})
