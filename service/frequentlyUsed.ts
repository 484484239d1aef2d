import {
  type FrequentlyUsedItem,
  type FrequentlyUsedParams,
  frequentlyUsedBusinessAddApi,
  frequentlyUsedBusinessDeleteApi,
  frequentlyUsedBusinessEditApi,
  frequentlyUsedBusinessIndexApi,
  frequentlyUsedBusinessListApi,
  frequentlyUsedBusinessSearchApi,
  frequentlyUsedCityListApi,
  frequentlyUsedIndexApi,
} from '../src/common/endpoints/member'
import { answer, ok, refuse } from './answer'
import type { Member, World } from './world'

answer(frequentlyUsedIndexApi, (_, { world, member }) => ok(world.frequentlyUsed.of(member).used))

/** All of a member's entries that match. */
function lists(world: World, member: Member, matches: (entry: FrequentlyUsedItem) => boolean) {
  return {
    frequentlyUsed: world.frequentlyUsed.of(member).used.filter(matches),
    frequentlyBook: world.frequentlyUsed.recent(member, 'booked').filter(matches),
    frequentlySaw: world.frequentlyUsed.recent(member, 'seen').filter(matches),
  }
}

/** Of a city, and for flights and trains from another. */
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
  world.frequentlyUsed.add(member, entry)
  return ok()
})

answer(frequentlyUsedBusinessEditApi, ({ mainId, ...change }, { world, member }) => {
  const entry = world.frequentlyUsed.of(member).used.find(({ id }) => id === mainId)
  if (!entry) return refuse('该常用内容已不存在')
  Object.assign(entry, change)
  return ok()
})

answer(frequentlyUsedBusinessDeleteApi, ({ mainId }, { world, member }) => {
  const { used } = world.frequentlyUsed.of(member)
  const place = used.findIndex(({ id }) => id === mainId)
  if (place < 0) return refuse('该常用内容已不存在')
  used.splice(place, 1)
  return ok()
})
