// What only the forms of expenses and loans ask: what a day away may cost, and which loans somebody could pay back.
import type { Cite } from '../documents/drafts'
import type { Links } from '../documents/links'
import type { Saving } from '../documents/saving'
import type { Sources } from '../documents/sources'
import { dailyLimit } from '../types/claims'
import { same, texts } from '../wire'
import type { Service, Services } from '../wire'
import { oneOf } from '../world/chance'
import type { Documents } from './documents'

/** The standard for a day in a city: a fixed sum, an upper limit, or what it really cost. At home there is none. */
const priceOfDay: Service = params => {
  const [city] = texts(params, ['CityCode', 'ReimburseItemCode', 'DutyProjectCode', 'PersonCode'])
  const SubsidyPrice = dailyLimit(city)
  const ControlModeCode = same(city, 'C01') ? '' : oneOf(['Norm', 'Norm', 'Limit', 'Fact'], city, 'mode')
  return { data: [{ ControlModeCode, SubsidyPrice, LimitSubsidyPrice: SubsidyPrice, AreaLevelCode: '01', PostLevelCode: '01' }] }
}

export function expenseServices(links: Links, sources: Sources, cite: Cite, documents: Documents, save: Saving): Services {
  const link = links.all.find(({ kind }) => kind.name === 'BXRepayApply')!
  return {
    '/admin/BX_ReimburseApply_PriceOperation': priceOfDay,
    '/admin/BX_RepayApply_Initialize'(_, user) {
      const own = sources.open(link).filter(({ record }) => same(record.DutyPersonCode, user.PersonCode))
      const LoanTable = own.length ? cite(link, own).tables.SubTable : []
      return { data: { MainTable: [user], LoanTable } }
    },
    '/admin/BX_RepayApply_InsertSubmit'(params, user) {
      for (const document of save.insert(link.kind, params, user)) documents.submit(document, user)
    },
  }
}
