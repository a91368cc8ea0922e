// Prints the figures that the app holds itself to, measured in a real browser. Each is a ratio within one run, or a size.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { install } from './install.mjs'

// Runs before the dynamic imports below. A static import of `playwright` would be resolved before
// any line here ran, and would fail in a clone that has no dependencies yet.
install()
const { chromium: file, installChromium } = await import('./chromium.mjs')
await installChromium()
const { chromium } = await import('playwright')
const { buildAndServe } = await import('./serve.mjs')

// A folder without packages: an offered update would cover the screen.
const folder = mkdtempSync(join(tmpdir(), 'bench-'))
/**
 * Port 0 lets the system choose a free port, which is read back from the server's address for
 * `origin`.
 */
const server = await buildAndServe(0, folder)
const origin = `http://localhost:${server.address().port}`
const browser = await chromium.launch({ executablePath: await file() })
const page = await browser.newPage({ viewport: { width: 390, height: 844 } })

/**
 * Sorts in place and takes the middle, so one slow run can't shift the result: index 3 of 7
 * values, 7 of 15. Of an even count it takes the upper of the two middle ones.
 */
const median = values => values.sort((a, b) => a - b)[values.length >> 1]
/**
 * Awaits each run before the next begins, so that measurements don't compete for the processor.
 * `measure` gets the number of its run, from 0.
 */
const repeated = async (times, measure) => {
  const values = []
  for (let run = 0; run < times; run++) values.push(await measure(run))
  return median(values)
}

// ---- Before the login screen can be used

await page.addInitScript(() => localStorage.setItem('flag.guide', '"yes"'))
await page.goto(origin, { waitUntil: 'networkidle' })
/**
 * `encodedBodySize` is the size of the body as compressed for transfer, without headers. Only
 * resources whose address ends in .js or .css count, so the page itself, images and fonts stay
 * out.
 */
const sent = await page.evaluate(() =>
  performance
    .getEntriesByType('resource')
    .filter(({ name }) => /\.(js|css)$/.test(name))
    .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
)

await page.fill('#inpt_username', 'demo')
await page.fill('#inpt_pwd', 'demo123')
await page.click('#btn_login')
await page.click('#menu button')

// ---- In the page: answers of any length, and the time until they are on the screen

await page.evaluate(() => {
  // Keeps the browser's own fetch, to which everything but the two made-up answers is passed on.
  const ask = window.fetch
  const line = number => ({
    ...{ OrderSubID: number, MatInCode: 'G' + number, MaterialName: '深沟球轴承', MaterialCode: '6204-ZZ', UnitName: '个' },
    ...{
      SpeciModel: '20×47×14',
      MaterialCharacter: 'P6',
      Quantity: 20,
      VisualUnitQuantity: 2,
      InTaxPrice: 18.5,
      InTaxMoney: 370,
    },
    ...{ TaxRate: 13, DeliveryDate: '2026-12-28', RemarkSub: '分批交货', UnitBaseRate: 10 },
  })
  const order = {
    ...{
      BillDate: '2026-12-20',
      BaccName: '华东精密机械有限公司',
      DeptName: '销售一部',
      PersonName: '周明',
      SellTypeName: '普通销售',
    },
    ...{ OrderMoney: 128600, EInvoiceMoney: 0, EEarningInceptMoney: 0, ContractCode: 'HT-2026-0415', ProjectName: '二期改造' },
    ...{ MakerName: '周明', CheckerName: '周明' },
  }
  // Functions, not values: `bench.lines` is read when the request comes, so each opening of a form
  // can ask for another length.
  const answers = {
    getOne: () => ({
      data: {
        MainTable: [{ OrderMainID: 1, Checker: '' }],
        SubTable: Array.from({ length: bench.lines }, (_, n) => line(n + 1)),
      },
    }),
    getList: () => ({
      rows: Array.from({ length: 20 }, (_, n) => ({ ...order, OrderMainID: n + 1, OrderCode: 'XSDD' + n })),
      total: 4000,
      pageCount: 200,
    }),
  }
  // The answer is built before the clock starts, and the clock starts when the app reads the body.
  // Network, server and the making of the data are thus left out of the figures.
  window.fetch = async (url, options) => {
    const made = answers[/XSSellOrder\/(\w+)$/.exec(url)?.[1]]
    if (!made) return ask(url, options)
    const answer = { code: 200, ...made() }
    return { ok: true, status: 200, json: async () => ((bench.start = performance.now()), answer) }
  }
  // A frame callback runs before the browser paints, and the timeout set in it comes due
  // afterwards, so this resolves about when the frame has been drawn.
  const painted = () => new Promise(done => requestAnimationFrame(() => setTimeout(done)))
  const bench = (window.bench = {
    lines: 0,
    start: 0,
    painted,
    /** From the answer until so many elements stand in their places. */
    until: (name, count) =>
      new Promise(done => {
        // A live collection: its length is current at every mutation without another search. The
        // observer sees only later changes, so `until` has to be called before the action that
        // makes the elements.
        const found = document.getElementsByClassName(name)
        const watch = new MutationObserver(() => {
          if (found.length < count) return
          watch.disconnect()
          // Forces the layout that is still due, so that its cost is inside the measured time.
          document.body.getBoundingClientRect()
          done(performance.now() - bench.start)
        })
        watch.observe(document.body, { childList: true, subtree: true })
      }),
    /** Makes the same elements again, one by one, in the same place. */
    async byHand(place) {
      // Describes a node as plain arrays, so that making it again reads nothing from the old
      // elements. An input's `value` is kept apart because what was set on it by script doesn't
      // show in its attributes.
      const plan = node => [
        node.nodeName,
        [...(node.attributes ?? [])].map(it => [it.name, it.value]),
        node.nodeValue,
        node.value,
        [...node.childNodes].map(plan),
      ]
      const plans = [...place.childNodes].map(plan)
      const parent = place.parentNode
      const made = place.cloneNode(false)
      // The old elements go first, and a frame passes, so that their removal isn't charged to the
      // new ones. They aren't put back, which is why the form has to be left afterwards.
      place.remove()
      await painted()
      const make = ([name, attributes, text, value, children]) => {
        if (name === '#text') return document.createTextNode(text)
        if (name === '#comment') return document.createComment('')
        // SVG elements need their namespace. Their node names are in lower case, while those of
        // HTML elements are in capitals, so the pattern matches no HTML element.
        const element = /^(svg|path)$/.test(name)
          ? document.createElementNS('http://www.w3.org/2000/svg', name)
          : document.createElement(name)
        for (const [key, content] of attributes) element.setAttribute(key, content)
        if (name === 'INPUT') element.value = value
        element.append(...children.map(make))
        return element
      }
      const start = performance.now()
      made.append(...plans.map(make))
      parent.append(made)
      document.body.getBoundingClientRect()
      const time = performance.now() - start
      made.remove()
      return time
    },
  })
})

// Two taps at one place within a moment count as one.
const tap = async what => {
  await page.click(what)
  await page.waitForTimeout(300)
}
const back = () => tap('.bar-back')
await tap('.entry:has-text("销售订单") >> nth=0')

/** Opens the first order for a change, with so many lines. */
async function openForm(lines) {
  await page.evaluate(count => (bench.lines = count), lines)
  await page.click('.row')
  await page.waitForTimeout(500)
  await page.click('#list')
  // Not awaited yet: the observer has to be in place before the tap that opens the form, and the
  // promise is handed back after it.
  const placed = page.evaluate(count => bench.until('SubT', count), lines)
  await page.click('#xiugai')
  return placed
}

/**
 * Both times of a run come from the same 200 lines on the same machine, so its speed largely
 * cancels out: 300 ms against 240 ms gives 1.25. Going back twice leads to the list, where the
 * next run starts.
 */
const drawn = await repeated(7, async () => {
  const ours = await openForm(200)
  const byHand = await page.evaluate(() => bench.byHand(document.querySelector('.SubT').parentElement))
  await back()
  await back()
  return ours / byHand
})

// ---- A key in a long form, on a slow phone

await openForm(500)
const phone = await page.context().newCDPSession(page)
await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
await page.focus('[id="250Quantity"]')
await page.evaluate(() => {
  bench.keys = []
  addEventListener(
    'input',
    () => {
      // The listener sits on the window in the capture phase, so the clock starts before handlers
      // on the field itself do their work.
      const start = performance.now()
      void bench.painted().then(() => bench.keys.push(performance.now() - start))
    },
    true,
  )
})
/**
 * Types one digit per run. Run 0 waits until one time is noted, run 1 until there are two, so the
 * last entry belongs to the key just typed.
 */
const typed = await repeated(15, async run => {
  await page.keyboard.type(String(run % 10))
  await page.waitForFunction(count => bench.keys.length > count, run)
  return page.evaluate(() => bench.keys.at(-1))
})
// The slowdown holds until it is set again, and would otherwise distort the list figure.
await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 })
await back()
// The form now holds typed changes, so leaving it brings up a dialog that has to be confirmed.
await tap('.van-dialog__confirm')
await back()

// ---- Further pages of a list

await page.waitForSelector('.row')
/**
 * Starts at page 2, since the first 20 rows are already there; page 3 is complete at 60 rows.
 * `times` is indexed by page, so the slices hold pages 90 to 110 and 2 to 22, 21 values each, and
 * their medians are compared.
 */
const appended = await page.evaluate(async () => {
  const area = document.getElementById('pullrefresh')
  const times = []
  for (let count = 2; count <= 110; count++) {
    const placed = bench.until('row', count * 20)
    area.scrollTop = area.scrollHeight
    times[count] = await placed
    await bench.painted()
  }
  // The function is sent to the browser as text and can't reach `median` of this script.
  const middle = values => values.sort((a, b) => a - b)[values.length >> 1]
  return middle(times.slice(90, 111)) / middle(times.slice(2, 23))
})

// The browser goes first, so that no connection of its own keeps the server from closing.
await browser.close()
server.close()
rmSync(folder, { recursive: true })

const figures = [
  ['code and styles before the login screen can be used, compressed', sent / 1024, 90, 'KB'],
  ['a form of 200 lines, against the same elements made by hand', drawn, 1.5, ''],
  ['a key in a form of 500 lines, processor slowed four times, to the next frame', typed, 50, 'ms'],
  ['page 100 of a list, against page 2', appended, 1.5, ''],
]
// Figures with a unit print as whole numbers, ratios with two decimals. The unrounded value is
// compared, so 89.6 KB prints as 90 and still passes under 90.
for (const [what, value, aim, unit] of figures) {
  console.log(
    `${value < aim ? 'ok  ' : 'OVER'} ${value.toFixed(unit ? 0 : 2).padStart(5)} ${unit.padEnd(2)} under ${aim}  ${what}`,
  )
}
// A figure that just equals its aim fails too. Setting the code instead of exiting lets the output
// finish.
process.exitCode = figures.some(([, value, aim]) => value >= aim) ? 1 : 0
