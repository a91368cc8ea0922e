// Lines of goods as people write them: what a partner deals in, at the partner's prices.
import type { Row } from '../../src/lib/document/definition'
import { oneOf, round } from './chance'
import { priceFor, rangeOf, recentPrices, usualQuantity } from './goods'
import type { Goods } from './goods'

/** What a document's lines call their figures. */
export type Count = Record<'quantity' | 'pieces' | 'price' | 'amount', string>
export const usual: Count = { quantity: 'Quantity', pieces: 'VisualUnitQuantity', price: 'InTaxPrice', amount: 'InTaxMoney' }

/**
 * Amounts follow the rounded unit price: 300 of goods packed by 100, listed at 1.00 and priced at
 * 0.80, give 3 pieces, an amount of 240 and a discount of 20 percent.
 */
export function goodsLine(item: Goods, { quantity, pieces, price, amount }: Count, BaccCode: unknown, number: number): Row {
  const each = priceFor(item, BaccCode)
  return {
    MatInCode: item.MatInCode,
    [quantity]: number,
    [pieces]: round(number / item.UnitBaseRate),
    [price]: each,
    [amount]: round(number * each),
    SellingPrice: item.StandardPrice,
    DiscountRate: round(100 - (100 * each) / item.StandardPrice, 1),
    ...recentPrices(item, BaccCode),
  }
}

/**
 * May return fewer lines than asked for, since goods drawn twice are kept once; the Set compares
 * the shared goods objects themselves, so copies would slip through.
 */
export function goodsLines(count: Count, BaccCode: string, lines: number, ...seed: unknown[]): Row[] {
  // Without the index in the seed, every draw would pick the same goods.
  const items = Array.from({ length: lines }, (_, index) => oneOf(rangeOf(BaccCode), ...seed, index))
  return [...new Set(items)].map(item => goodsLine(item, count, BaccCode, usualQuantity(item, ...seed)))
}
