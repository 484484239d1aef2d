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
    frequentlyUsed: frequentlyUsedOf(world).of(member).used.filter(matches) as FrequentlyUsedItem[],
    frequentlyBook: frequentlyUsedOf(world).recent(member, 'booked').filter(matches),
    frequentlySaw: frequentlyUsedOf(world).recent(member, 'seen').filter(matches),
  }
}

/** The entries for a destination city; for flights and trains the departure city must match too. */
const inCity = ({ productType, arrivalCity, departureCity }: FrequentlyUsedParams, { world, member }: { world: World, member: Member }) =>
  ok(lists(world, member, entry => entry.productType === productType
    && (!arrivalCity || entry.arrivalCity === String(arrivalCity))
    && (!departureCity || entry.departureCity === String(departureCity))))

/** The kinds of a car's destination, by `productCode`. */
const placeKinds: Partial<Record<string, string>> = { 1: '家', 2: '公司', 3: '车站', 4: '机场' }
const remarkOf = ({ productType, productCode = '', remark }: Partial<FrequentlyUsedItem>) =>
  remark || (productType === 7 && placeKinds[productCode]) || remark

/** Home and company are offered even before they are set. */
const withEmptyPlaces: typeof inCity = (params, call) => {
  const result = inCity(params, call)
  const { frequentlyUsed } = result.data
  const isSet = (code: number) => frequentlyUsed.some(({ productCode }) => Number(productCode) === code)
  const empty = params.productType === 7 ? [1, 2].filter(code => !isSet(code)) : []
  frequentlyUsed.unshift(...empty.map(productCode => ({ productType: 7, productCode, remark: placeKinds[productCode] })))
  return result
}
answer(frequentlyUsedBusinessIndexApi, withEmptyPlaces)
answer(frequentlyUsedBusinessSearchApi, withEmptyPlaces)

answer(frequentlyUsedBusinessListApi, ({ productType, cityCode }, { world, member }) =>
  ok(lists(world, member, entry => entry.productType === productType && entry.arrivalCity === cityCode)))

answer(frequentlyUsedCityListApi, ({ productType }, { world, member }) => {
  const entries = Object.values(lists(world, member, entry => !productType || entry.productType === productType)).flat()
  const names = new Map(entries.map(({ arrivalCity = '', arrivalCityName = '' }) => [arrivalCity, arrivalCityName]))
  return ok([...names].map(([cityCode, cityName]) => ({ cityId: Number(cityCode), cityCode, cityName })))
})

answer(frequentlyUsedBusinessAddApi, (entry, { world, member }) => {
  if (!entry.productType || !(entry.mainKey || entry.productName)) return refuse('请选择要添加的内容')
  frequentlyUsedOf(world).add(member, { ...entry, remark: remarkOf(entry) })
  return ok()
})

answer(frequentlyUsedBusinessEditApi, ({ mainId, ...change }, { world, member }) => {
  const entry = frequentlyUsedOf(world).of(member).used.find(({ id }) => id === mainId)
  if (!entry) return refuse('该常用内容已不存在')
  Object.assign(entry, change)
  entry.remark = remarkOf(entry)
  return ok()
})

answer(frequentlyUsedBusinessDeleteApi, ({ mainId }, { world, member }) => {
  const { used } = frequentlyUsedOf(world).of(member)
  const place = used.findIndex(({ id }) => id === mainId)
  if (place < 0) return refuse('该常用内容已不存在')
  used.splice(place, 1)
  return ok()
})
