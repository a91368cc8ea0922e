/*
 * Checks the arithmetic and number formatting of the figures module from one table, where each row
 * names a function, its two arguments and the result. Decimal results must be exact, blanks count
 * as 0, and text that is no number gives NaN, is skipped by sum and is left as it stands by
 * formatnumber.
 */
import { expect, test } from 'vitest'
import * as figures from '../src/lib/document/figures'

test.each([
  ['plus', '0.1', 0.2, 0.3],
  ['plus', ' ', null, 0],
  ['minus', 0.3, 0.1, 0.2],
  ['times', '3', '1.1', 3.3],
  ['times', 1.005, 1000, 1005],
  ['times', 1e-7, 3, 3e-7],
  ['times', '个', 2, NaN],
  ['over', 0.3, 0.1, 3],
  ['over', '', 2, 0],
  ['sum', [{ n: '0.1' }, { n: 0.2 }, { n: '3个' }, {}, { n: null }], 'n', 0.3],
  ['formatnumber', '', 4, '.0000'],
  ['formatnumber', undefined, 2, '.00'],
  ['formatnumber', 0, 2, '0.00'],
  ['formatnumber', ' 2.5 ', 4, '2.5000'],
  ['formatnumber', 1.005, 2, '1.01'],
  ['formatnumber', -1.005, 2, '-1.01'],
  ['formatnumber', -0.00001, 4, '0.0000'],
  ['formatnumber', '个', 2, '个'],
  ['formatnumber', '0E-8', 2, '0.00'],
  ['formatnumber', '5670296209841.4', 4, '5670296209841.4000'],
  ['formatnumber', '-123456789012345.6789', 4, '-123456789012345.6789'],
  ['formatnumber', 123456789012345, 4, '123456789012345.0000'],
  ['isNumber', '0E-8', undefined, true],
] as [keyof typeof figures, unknown, unknown, unknown][])('%s(%j, %j) is %j', (name, a, b, result) => {
  // toBe compares by Object.is, so NaN matches NaN, -0 would fail where 0 is expected, and 0.1 +
  // 0.2 has to be 0.3 exactly.
  expect((figures[name] as (a: unknown, b: unknown) => unknown)(a, b)).toBe(result)
})
