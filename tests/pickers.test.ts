/*
 * Opens picker screens, chooses rows and checks what the picker hands back, or what the form
 * behind it shows. `open` gives a promise that resolves when the screen closes, with an event and
 * a detail; tests that leave the screen open drop it with `void`. Several lists are answered by a
 * function of `condition` and `page`, so the name of a row tells which search and page brought it.
 * `asked` then shows which requests a search, a filter or a pull has caused.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { answer, asked, button, later, open, pull, take, texts } from './app'

const departments = '/admin/getHelpDepartmentConditionfilter'
const materials = '/admin/getHelpMaterial_Multiple'
const sorts = '/admin/getHelpMaterialSortMultiple'
const search = (text: string) => page.getByRole('searchbox').fill(text)

test('a search replaces the rows and drops the choice; what is chosen then comes back', async () => {
  // Without a search the first row is '部门1'; searching for '销售' gives '销售部门1' and, on page 2,
  // '销售部门2'.
  answer({
    [departments]: ({ condition, page }) => ({
      code: 200,
      rows: [{ DeptCode: condition + page, DeptName: `${condition}部门${page}` }],
      pageCount: 2,
    }),
  })
  const closed = open('DeptRef')
  await page.getByText('部门1').click()
  await expect.element(button('完成(1)')).toBeEnabled()
  await search('销售')
  await expect.element(page.getByRole('radio', { name: '销售部门1' })).not.toBeChecked()
  await expect.element(button('完成')).toBeDisabled()
  pull('up')
  // Only one department can be chosen: the second click replaces the first, and the button still
  // counts 1.
  await page.getByText('销售部门2').click()
  await page.getByText('销售部门1').click()
  await button('完成(1)').click()
  expect(await closed).toEqual({ event: 'dddd', detail: { qued: 1, parameterCode: ['销售1', '销售部门1'] } })
  expect(asked(departments).map(it => it.condition + it.page)).toEqual(['1', '销售1', '销售2'])
})

test('a search without hits is over, though nobody says how many there are', async () => {
  // The empty reply still says there is one page and gives no total. The list must end because no
  // rows came, and not invite another pull.
  answer({ [departments]: ({ condition }) => ({ code: 200, rows: condition ? [] : [{ DeptName: '销售部' }], pageCount: 1 }) })
  void open('DeptRef')
  await expect.element(page.getByText('销售部')).toBeVisible()
  await search('无此部门')
  await expect.element(page.getByText('销售部')).not.toBeInTheDocument()
  await expect.element(page.getByText('再拉一次试试')).not.toBeInTheDocument()
})

test('a picker that is left changes nothing', async () => {
  answer({ [departments]: { code: 200, rows: [{ DeptCode: 'D2', DeptName: '销售二部' }] } })
  void open('XSQuoteCreate')
  await page.getByText('销售一部').click()
  // The row is clicked but not confirmed with 完成, so going back must leave the form's own
  // department in place.
  await page.getByText('销售二部').click()
  await button('返回').click()
  await expect.element(page.getByText('销售一部')).toBeVisible()
})

test('a resource brings its capacity, and sorts come in the order of the list', async () => {
  answer({
    '/help/getHelpResourceHelp': { code: 200, rows: [{ ResourceCode: 'S1', ResourceName: '车床', CapacityCode: 'C1' }] },
    [sorts]: { code: 200, rows: ['甲', '乙', '丙'].map(name => ({ MaterialSortCode: name, MaterialSortName: name + '类' })) },
  })
  const resource = open('ResourceRef')
  await page.getByText('车床').click()
  await button('完成(1)').click()
  expect((await resource)?.detail).toEqual({ qued: 1, parameterCode: ['S1', '车床', 'C1'] })

  const several = open('MaterialSortRefs')
  // The second click on 乙类 takes it back. 甲 and 丙 remain and are returned in the order of the
  // list, although 丙 was clicked first.
  for (const name of ['丙类', '乙类', '甲类', '乙类']) await page.getByText(name).click()
  await button('完成(2)').click()
  const chosen = ['甲', '丙'].map(name => ({ MaterialSortCode: name, MaterialSortName: name + '类' }))
  expect(await several).toEqual({ event: 'lllls', detail: { qued: 1, MaterialSortCode: chosen } })
})

const goods = (code: string) => ({ MatInCode: code, MaterialCode: code, MaterialName: '货品' + code })
const box = (name: string) => page.getByRole('checkbox', { name })

test('goods are collected over searches, each once, and only a confirmation counts', async () => {
  answer({
    // G1 is in each reply, next to a row named after the search. The search for 'A' gives G1 and
    // A1, so ticking all of them makes two goods in total, not three.
    [materials]: ({ condition, page }) => ({ code: 200, rows: [goods('G1'), goods(condition + page)], pageCount: 2 }),
    [sorts]: { code: 200, rows: [{ MaterialSortCode: '01', MaterialSortName: '标准件' }] },
  })
  const closed = open('material')
  // Nothing is ticked yet, so this click only brings the request to choose something.
  await button('选择').click()
  await expect.element(page.getByText('请选择货品!')).toBeVisible()
  await box('货品G1').click()
  await button('选择').click()
  await search('A')
  await box('全选').click()
  await button('选择').click()
  await expect.element(button('已选货品(2)')).toBeVisible()

  await button('货品分类').click()
  await page.getByText('标准件').click()
  await button('完成(1)').click()
  // The button now bears the name of the chosen sort, and clicking it removes the filter. The last
  // request therefore has no sort but keeps the search 'A'.
  await button('标准件').click()
  await expect
    .poll(() => asked(materials).map(it => [it.condition, it.MaterialSortCode]))
    .toEqual([
      ['', []],
      ['A', []],
      ['A', ['01']],
      ['A', []],
    ])

  await button('已选货品(2)').click()
  // `sure` is the label of the answer button. 否 leaves G1 in the list, so the same question can
  // come again; 是 then removes it and A1 remains.
  const remove = async (sure: string) => {
    await button('删除').nth(0).click()
    await expect.element(page.getByText('是否要删除货品货品G1吗？')).toBeVisible()
    await button(sure).click()
  }
  await remove('否')
  await remove('是')
  await button('确定').click()
  expect(await closed).toEqual({ event: 'PAGE', detail: { MatInCode: ['A1'], que: 1 } })

  const left = open('material')
  await box('货品G1').click()
  await button('选择').click()
  for (const next of ['返回', '离开']) await button(next).click()
  // Leaving still returns the goods collected so far, but with `que` 0 where a confirmation gives
  // 1. A caller has to look at `que` before using them.
  expect((await left)?.detail).toEqual({ MatInCode: ['G1'], que: 0 })
})

test('rows that come later are not ticked, whatever was ticked before them', async () => {
  answer({ [materials]: ({ page }) => ({ code: 200, rows: [goods('G' + page)], pageCount: 2 }) })
  void open('material')
  await expect.element(box('货品G1')).toBeVisible()
  // Page 1 is ticked completely at this point. Once G2 has been added, 全选 no longer holds for the
  // list and must lose its tick.
  await box('全选').click()
  pull('up')
  await expect.element(box('货品G2')).not.toBeChecked()
  await expect.element(box('货品G1')).toBeChecked()
  await expect.element(box('全选')).not.toBeChecked()
})

test('a wheel turns once its list is there', async () => {
  const list = later()
  answer({ '/admin/getSellType_Help': list.answer })
  void open('XSQuoteCreate')
  const field = page.getByText('销售类型')
  // The list hasn't arrived, so this click opens nothing; the same click works afterwards.
  await field.click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // The code is the position in the array, so the first type gets 0 and must not be taken for a
  // missing one.
  list.arrive({ code: 200, rows: ['内销', '外销'].map((SellTypeName, code) => ({ SellTypeCode: code, SellTypeName })) })
  await field.click()
  await take('外销')
  expect(texts('#SellTypeName')).toEqual(['外销'])
})

test('a wheel whose list is refused says why, and asks for it again', async () => {
  const list = '/admin/getSellType_Help'
  answer({ [list]: { code: 500, message: '登录已过期' } })
  void open('XSQuoteCreate')
  const field = page.getByRole('button', { name: /^销售类型/ })
  await field.click()
  await expect.element(page.getByText('登录已过期')).toBeVisible()
  // The new reply reaches the screen only if the next click sends a request again, so the refusal
  // must not be remembered as an empty list.
  answer({ [list]: { code: 200, rows: [{ SellTypeName: '外销' }] } })
  await field.click()
  await take('外销')
})
