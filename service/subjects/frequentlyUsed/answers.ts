import {
  frequentlyUsedBusinessAddApi,
  frequentlyUsedBusinessDeleteApi,
  frequentlyUsedBusinessEditApi,
  frequentlyUsedBusinessIndexApi,
  frequentlyUsedBusinessListApi,
  frequentlyUsedBusinessSearchApi,
  frequentlyUsedCityListApi,
  frequentlyUsedIndexApi,
  type FrequentlyUsedItem,
  type FrequentlyUsedParams,
} from '../../../src/common/endpoints/member/frequentlyUsed'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { frequentlyUsedOf } from './frequentlyUsed'

answer(frequentlyUsedIndexApi, (_, { world, member }) => ok(frequentlyUsedOf(world).of(member).used))

/** All of a member's entries that match. */
function lists(world: World, member: Member, matches: (entry: FrequentlyUsedItem) => boolean) {
  return {
    frequentlyUsed: frequentlyUsedOf(world).of(member).used.filter(matches),
    frequentlyBook: frequentlyUsedOf(world).recent(member, 'booked').filter(matches),
    frequentlySaw: frequentlyUsedOf(world).recent(member, 'seen').filter(matches),
  }
}

/** The entries for a destination city; for flights and trains the departure city must match too. */
const inCity = ({ productType, arrivalCity, departureCity }: FrequentlyUsedParams, { world, member }: { world: World, member: Member }) =>
  ok(lists(world, member, entry => entry.productType === productType
    && (!arrivalCity || entry.arrivalCity === String(arrivalCity))
    && (!departureCity || entry.departureCity === String(departureCity))))
answer(frequentlyUsedBusinessIndexApi, inCity)
answer(frequentlyUsedBusinessSearchApi, inCity)

answer(frequentlyUsedBusinessListApi, ({ productType, cityCode }, { world, member }) =>
  ok(lists(world, member, entry => entry.productType === productType && entry.arrivalCity === cityCode)))

answer(frequentlyUsedCityListApi, ({ productType }, { world, member }) => {
  const entries = Object.values(lists(world, member, entry => !productType || entry.productType === productType)).flat()
  const names = new Map(entries.map(({ arrivalCity = '', arrivalCityName = '' }) => [arrivalCity, arrivalCityName]))
  return ok([...names].map(([cityCode, cityName]) => ({ cityId: Number(cityCode), cityCode, cityName })))
})

answer(frequentlyUsedBusinessAddApi, (entry, { world, member }) => {
  if (!entry.productType || !(entry.mainKey || entry.productName)) return refuse('请选择要添加的内容')
  // An entry holds for every day: of a date with its time, only the time is kept.
  const timeOf = (text?: string) => text?.match(/\d\d:\d\d/)?.[0] ?? text
  frequentlyUsedOf(world).add(member, { ...entry, departureDate: timeOf(entry.departureDate), arrivalDate: timeOf(entry.arrivalDate) })
  return ok()
})

answer(frequentlyUsedBusinessEditApi, ({ mainId, ...change }, { world, member }) => {
  const entry = frequentlyUsedOf(world).of(member).used.find(({ id }) => id === mainId)
  if (!entry) return refuse('该常用内容已不存在')
  Object.assign(entry, change)
  return ok()
})

answer(frequentlyUsedBusinessDeleteApi, ({ mainId }, { world, member }) => {
  const { used } = frequentlyUsedOf(world).of(member)
  const place = used.findIndex(({ id }) => id === mainId)
  if (place < 0) return refuse('该常用内容已不存在')
  used.splice(place, 1)
  return ok()
})
