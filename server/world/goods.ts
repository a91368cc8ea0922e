// Goods, what they cost and how they are made.
import { trimmed } from '../../src/lib/document/definition'
import { between, chance, round } from './chance'

// Sort, name, property, unit, pieces (unit and how many make one), price, specifications; what begins with "批" is kept in batches.
const catalogue = `紧固件|六角螺栓|8.8级镀锌|个|盒 100|0.85|M8×30 M10×40 M12×50 M16×60
紧固件|六角螺母|8级镀锌|个|盒 100|0.32|M8 M10 M12 M16
紧固件|平垫圈|不锈钢304|个|盒 200|0.12|M8 M10 M12
轴承|深沟球轴承|P5级|套|箱 20|38.5|6204 6205 6206 6308
轴承|圆锥滚子轴承|P6级|套|箱 10|96|30206 30208 32010
轴承|带座轴承|铸铁座|套||72|UCP205 UCP208
电机|三相异步电机|IE3 B3安装|台||1280|1.5kW-4P 2.2kW-4P 4kW-4P 7.5kW-2P
电机|伺服电机|带抱闸|台||3650|750W 1.5kW
电机|减速电机|卧式|台||980|0.75kW-1:20 1.5kW-1:30
传感器|接近开关|PNP常开|只|盒 10|65|M12 M18 M30
传感器|光电开关|漫反射|只||128|E18-300mm E18-500mm
传感器|压力变送器|4-20mA|只||460|0-1MPa 0-2.5MPa
电缆|控制电缆|阻燃|米|卷 100|6.8|RVVP4×0.75 RVVP6×1.0 RVVP8×1.0
电缆|动力电缆|铜芯|米|卷 100|42|YJV3×10 YJV4×16 YJV4×25
金属材料|冷轧钢板|SPCC|张||186|1.0×1250×2500 1.5×1250×2500 2.0×1250×2500
金属材料|无缝钢管|20#|米||54|φ32×3 φ48×4 φ60×5
金属材料|铝型材|6063-T5 阳极氧化|米||28|3030 4040 4080
批化工辅料|工业润滑脂|锂基2号|桶||320|15kg 18kg
批化工辅料|环氧树脂胶|双组份|支|盒 12|45|50ml 400ml
批化工辅料|防锈油|快干型|桶||410|20L 200L
包装材料|瓦楞纸箱|五层加强|个|捆 20|5.6|400×300×300 600×400×400 800×600×500
包装材料|缠绕膜|透明|卷|箱 4|36|500mm×20μm
自制产品|减速机|硬齿面|台||980|ZLY112 ZLY160
自制产品|离心水泵|铸铁|台||2380|50-160 65-200
自制产品|输送辊筒|镀锌|支||168|φ50×500 φ60×800
自制产品|配电箱|室外型|台||1180|8回路 16回路`

/** What one of our own products takes of which goods; everything else is bought. */
const parts: Record<string, Record<string, number>> = {
  减速机: { 圆锥滚子轴承: 4, 冷轧钢板: 1, 六角螺栓: 16 },
  离心水泵: { 三相异步电机: 1, 深沟球轴承: 2, 六角螺栓: 8 },
  输送辊筒: { 无缝钢管: 1, 深沟球轴承: 2 },
  配电箱: { 冷轧钢板: 1, 控制电缆: 10, 接近开关: 2, 环氧树脂胶: 1 },
}

export interface Goods {
  MatInCode: string
  MaterialCode: string
  MaterialName: string
  MaterialDescribe: string
  SpeciModel: string
  MaterialCharacter: string
  MaterialSortCode: string
  MaterialSortName: string
  UnitCode: string
  UnitName: string
  UnitBaseRate: number
  IsExistVisualUnit: boolean
  VisualUnitCode: string
  VisualUnitName: string
  VisualUnitBaseRate: number
  IsBatchManage: boolean
  IsGuaranteePeriod: boolean
  StandardPrice: number
  TaxRate: number
  PropertyCode: string
}

const lines = catalogue.split('\n').map(line => line.split('|'))
const units = [...new Set(lines.flatMap(line => [line[3], line[4].split(' ')[0]]).filter(Boolean))]
const unitCode = (name: string) => (name ? `U${String(units.indexOf(name) + 1).padStart(2, '0')}` : '')

export const sorts = [...new Set(lines.map(line => line[0].replace('批', '')))].map((MaterialSortName, index) => ({
  MaterialSortCode: `0${index + 1}`,
  MaterialSortName,
}))

export const goods: Goods[] = lines
  .flatMap(line => line[6].split(' ').map((SpeciModel, size) => ({ line, SpeciModel, size })))
  .map(({ line, SpeciModel, size }, index) => {
    const sort = sorts.find(({ MaterialSortName }) => line[0].endsWith(MaterialSortName))!
    const [pieces = '', rate = '1'] = line[4].split(' ')
    const number = String(index + 1).padStart(3, '0')
    return {
      MatInCode: `M${number}`,
      MaterialCode: `${sort.MaterialSortCode}.${number}`,
      MaterialName: line[1],
      MaterialDescribe: `${line[1]} ${SpeciModel}`,
      SpeciModel,
      MaterialCharacter: line[2],
      ...sort,
      UnitCode: unitCode(line[3]),
      UnitName: line[3],
      // How much a piece holds; goods without pieces count by ones.
      UnitBaseRate: Number(rate),
      IsExistVisualUnit: pieces !== '',
      VisualUnitCode: unitCode(pieces),
      VisualUnitName: pieces,
      VisualUnitBaseRate: Number(rate),
      IsBatchManage: line[0].startsWith('批'),
      IsGuaranteePeriod: line[0].startsWith('批'),
      StandardPrice: round(Number(line[5]) * (1 + size * 0.35)),
      TaxRate: 13,
      PropertyCode: '01',
    }
  })

const byCode = new Map(goods.map(item => [item.MatInCode, item]))
export const goodsOf = (code: unknown) => byCode.get(trimmed(code))

export const warehouses = [
  { WareHouseCode: '01', WareHouseName: '成品仓', IsExistLocation: true },
  { WareHouseCode: '02', WareHouseName: '原料仓', IsExistLocation: true },
  { WareHouseCode: '03', WareHouseName: '辅料仓', IsExistLocation: false },
  { WareHouseCode: '04', WareHouseName: '退货仓', IsExistLocation: false },
]

export const locations = warehouses
  .filter(({ IsExistLocation }) => IsExistLocation)
  .flatMap(({ WareHouseCode }) =>
    [...'ABC'].flatMap(shelf =>
      [1, 2, 3, 4].map(level => ({
        WareHouseCode,
        LocationCode: `${WareHouseCode}-${shelf}${level}`,
        LocationName: `${shelf}区${level}层`,
      })),
    ),
  )

/** What people deal in at once: hundreds of screws, a few motors, and whole pieces. Of our own products it is worth setting up for. */
export function usualQuantity({ StandardPrice, MatInCode, UnitBaseRate }: Goods, ...of: unknown[]): number {
  const few = StandardPrice < 10 ? 100 : StandardPrice < 200 || isMade(MatInCode) ? 10 : 1
  return Math.ceil(few / UnitBaseRate) * UnitBaseRate * between(1, 12, MatInCode, ...of)
}

const isSupplier = (BaccCode: unknown) => String(BaccCode).startsWith('G')

/** Every partner has prices of its own; what is sold was bought for less. */
export const priceFor = (item: Goods, BaccCode: unknown) =>
  round(item.StandardPrice * ((isSupplier(BaccCode) ? 0.62 : 0.88) + 0.12 * chance(item.MatInCode, BaccCode)))

export const isMade = (code: unknown) => (goodsOf(code)?.MaterialName ?? '') in parts
export const products = goods.filter(({ MatInCode }) => isMade(MatInCode))
const bought = goods.filter(({ MatInCode }) => !isMade(MatInCode))

/** What a partner deals in: suppliers in one sort or in all, customers mostly in our own products. Without one it is the latter. */
export function rangeOf(BaccCode: string): Goods[] {
  if (!BaccCode) return products
  if (!isSupplier(BaccCode)) return [...goods, ...products, ...products, ...products]
  const own = bought.filter(({ MaterialSortCode }) => Number(MaterialSortCode) === Number(BaccCode.slice(1)))
  return own.length ? own : bought
}

/** What so many pieces of a product are made of; a bigger one takes bigger parts. */
export function partsOf(code: unknown, pieces: number) {
  const item = goodsOf(code)
  const named = (name?: string) => goods.filter(({ MaterialName }) => MaterialName === name)
  const size = named(item?.MaterialName).findIndex(({ MatInCode }) => MatInCode === item?.MatInCode)
  return Object.entries(parts[item?.MaterialName ?? ''] ?? {}).map(([name, each]) => {
    const sizes = named(name)
    return { ...sizes[size % sizes.length], Quantity: each * pieces }
  })
}

/** The ways to make it; what is bought has none. */
export function bomsOf(code: unknown) {
  const item = goodsOf(code)
  if (!item || !isMade(code)) return []
  return ['标准', '简配'].map((version, index) => ({
    BOMMainID: Number(item.MatInCode.slice(1)) * 10 + index,
    BOMCode: `BOM-${item.MatInCode}-${index + 1}`,
    BOMDescribe: `${item.MaterialName} ${version}`,
    RoutingID: index + 1,
    RoutingCode: `GY0${index + 1}`,
    RoutingDescribe: `${version}工艺`,
  }))
}

/** What a partner was last quoted and last paid. */
export const recentPrices = (item: Goods, BaccCode: unknown) => ({
  RecentQuotePrice: priceFor(item, BaccCode),
  RecentSellPrice: round(priceFor(item, BaccCode) * 0.98),
})
