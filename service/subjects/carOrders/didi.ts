import { type DidiAddressInfo, QueryDidiRegulations, RePushDidiMember, SyncApprovalInfo } from '../../../src/common/endpoints/car/didi'
import { SubmitOrder } from '../../../src/common/endpoints/car/submit'
import { answer, ok, refuse } from '../../machinery/answer'
import { applicationWithId } from '../applications/applications'
import { regulationsOf, usabilityOf } from '../cars/booking'
import { cities } from '../cities/cities'
import type { Member } from '../members/members'
import { people, type Person } from '../members/people'
import { ownOrder } from '../orders/orders'
import { areHis, cancelRide, termsOf } from './calls'
import { didiPageFor } from './didiPage'
import type { Spot } from './ride'

const outsiders: Person[] = [people.owner, people.bookkeeper, people.director]
export const hasJoinedDidi = ({ person }: Member) => !outsiders.includes(person)
const notJoined = refuse('您还未加入滴滴企业版，请按短信指引加入', '3001')

answer(QueryDidiRegulations, (_, { world, member }) => hasJoinedDidi(member)
  ? ok({ RegulationList: [...regulationsOf(world, member), { RegulationId: 'R9', RegulationName: '接待用车', IsUsable: false }] })
  : notJoined)

answer(RePushDidiMember, (_, { member }) => hasJoinedDidi(member) ? refuse('您已加入滴滴企业版') : ok())

/** Each city of the applications gets its rules. */
answer(SyncApprovalInfo, ({ RegulationId, ExternalBusinessOrderIds: ids = [] }, { world, member }) => {
  if (!hasJoinedDidi(member)) return notJoined
  if (!RegulationId || !ids.length || !areHis(world, member, ids)) return refuse('出差申请单同步失败，请重新选择')
  const visited = new Set(ids.flatMap(id => applicationWithId(world, id)!.trips.flatMap(({ from, to }) => [from, to])))
  const RuleGroups = [...visited].map((CityName, city) => ({
    CityName,
    RuleList: ['市内用车', '接送机站'].map((RuleName, rule) => ({ RuleId: `${RegulationId}-${city + 1}${rule + 1}`, RuleName })),
  }))
  return ok({ ApprovalId: `DD${ids[0]}`, RuleGroups })
})

function spotOf(places: DidiAddressInfo | undefined, side: 'Start' | 'End'): Spot | undefined {
  const name = places?.[`${side}Address`]
  if (!name) return undefined
  const [longitude = 0, latitude = 0] = [places[`${side}Longitude`], places[`${side}Latitude`]]
  const cityId = places[`${side}CityId`] ?? ''
  return { name, address: name, cityId, cityName: cities.find(({ id }) => `${id}` === cityId)?.name ?? '', longitude, latitude }
}

/** The car itself is called on DiDi's page. An order of our own that still waits gives way. */
answer(SubmitOrder, (request, { world, member }) => {
  const { PayerType, RegulationId, ExternalBusinessOrderIds, DdApprovalInfo, OrderSerialNoFromDoVa = '', AddressInfo } = request
  const isBusiness = PayerType === 0
  if (isBusiness && !hasJoinedDidi(member)) {
    return { ...notJoined, data: { ValidateResult: { IsUsable: false, UnusableCarReasonType: 0, WarningMsg: notJoined.message } } }
  }
  const ValidateResult = usabilityOf(world, member)
  if (isBusiness && !ValidateResult.IsUsable) return { ...refuse('校验未通过'), data: { ValidateResult } }
  const rule = regulationsOf(world, member).find(rule => rule.RegulationId === RegulationId)
  if (isBusiness && !rule?.IsUsable) return refuse('请选择用车制度')
  if (ExternalBusinessOrderIds?.length && !DdApprovalInfo?.RuleId) return refuse('出差申请单尚未同步到滴滴')
  const terms = termsOf(world, member, request, isBusiness)
  if ('message' in terms) return terms
  const replaced = ownOrder(world, member, OrderSerialNoFromDoVa, 'car')
  if (replaced?.state === 'confirmed') return refuse('已有司机接单，无法转到滴滴')
  if (replaced) cancelRide(world, replaced)
  return ok({ WebAppEntryUrl: didiPageFor(world, { member, terms, start: spotOf(AddressInfo, 'Start'), end: spotOf(AddressInfo, 'End') }) })
})
