// Customers and suppliers, with whom to talk to and where they are.
import { between, oneOf } from './chance'

/** Name, postal code and dialling code. */
export const cities = `苏州 215000 0512|无锡 214000 0510|宁波 315000 0574|杭州 310000 0571|上海 200000 021
南京 210000 025|青岛 266000 0532|武汉 430000 027|合肥 230000 0551|佛山 528000 0757`
  .split(/[|\n]/)
  .map((line, index) => {
    const [CityName, post, dial] = line.split(' ')
    return { CityCode: `C${String(index + 1).padStart(2, '0')}`, CityName, post, dial }
  })

const surnames = [...'王李张刘陈杨赵孙朱胡高梁谢唐潘']
const givenNames = '志强 丽华 建平 晓东 海燕 国庆 雅琴 子轩 文静 立新 春梅 永康'.split(' ')

interface Partner {
  BaccCode: string
  BaccName: string
  ContactPerson: string
  TelephoneCode: string
  MobileTeleCode: string
  PostCode: string
  PostAddress: string
  Fax: string
  Email: string
}

/** With whom to talk, about the contract and about the delivery. */
export function contact({ BaccCode, BaccName, ...rest }: Partner) {
  const delivery = Object.entries(rest).map(([member, value]) => ['Delivery' + member, value])
  const address = rest.PostAddress
  return { BaccCode, BaccName, ...rest, ...Object.fromEntries(delivery), DeliveryAddress: address, ArriveAddress: address }
}

const partners = (prefix: string, names: string): Partner[] =>
  names.split(/\s+/).map((BaccName, index) => {
    const BaccCode = prefix + String(index + 1).padStart(3, '0')
    const city = oneOf(cities, BaccCode, 'city')
    const phone = (what: string) => `${city.dial}-${between(60000000, 69999999, BaccCode, what)}`
    return {
      BaccCode,
      BaccName,
      ContactPerson: oneOf(surnames, BaccCode, 'surname') + oneOf(givenNames, BaccCode, 'given'),
      TelephoneCode: phone('telephone'),
      MobileTeleCode: `1380000${between(1000, 9999, BaccCode)}`,
      PostCode: city.post,
      PostAddress: `${city.CityName}市${oneOf(['工业园区', '高新区', '开发区'], BaccCode)}科技路${between(8, 398, BaccCode, 'no')}号`,
      Fax: phone('fax'),
      Email: `${BaccCode.toLowerCase()}@example.com`,
    }
  })

export const customers = partners(
  'K',
  `华东精密机械有限公司 北方供应链股份有限公司 江南自动化设备有限公司 恒丰重工集团有限公司 瑞通电气有限公司 东湖泵业有限公司
  天工模具制造有限公司 远航船舶配件有限公司 佳禾食品机械有限公司 明德医疗器械有限公司 鼎盛钢结构工程有限公司 绿源环保科技有限公司
  三江水处理设备有限公司 万里汽车零部件有限公司 启明光电科技有限公司 安泰电梯有限公司 长风暖通工程有限公司 博雅实验设备有限公司
  金穗农业机械有限公司 宏图包装机械有限公司 海川石化装备有限公司 新程轨道交通设备有限公司 立本纺织机械有限公司 众合机器人有限公司
  四方仓储设备有限公司`,
)

/** The first deal in one sort of goods each, in the order of the sorts. */
export const suppliers = partners(
  'G',
  `永固紧固件有限公司 精诚轴承有限公司 力达电机有限公司 联创传感技术有限公司 通达线缆有限公司 宝隆金属材料有限公司
  洁净化工有限公司 顺发包装制品有限公司 同力五金机电有限公司 欣荣工业品有限公司 诚信物资贸易有限公司 正兴机电贸易有限公司`,
)

/** The same of a partner that is known by its code, if it is. */
export function contactOf(code: unknown) {
  const partner = [...customers, ...suppliers].find(({ BaccCode }) => BaccCode === code)
  return partner ? contact(partner) : {}
}
