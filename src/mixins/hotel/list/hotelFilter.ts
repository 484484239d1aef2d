import { computed, shallowReactive, toRefs } from 'vue'
import { closeOnBack } from '@/kit/closeOnBack'
import { type PriceAndStars, priceAndStarText, priceOf, starConditions } from '@/common/hotel/priceAndStar'
import type { FilterItem, HotelCondition, HotelFilters, RankOption } from '@/common/hotel/types'
import { choose, chosenOf, drop, dropKeyword, has, removeNoLimit, toggle } from './choices'

interface FilterPage {
  /** Searches from the first page on, with what is chosen now. */
  getList(): void
  isInternational(): boolean
}

/** The panels, by the `checkType` of their tabs. */
export const panel = { area: 1, priceAndStar: 2, screen: 3, rank: 4 }

const ranks: RankOption[] = [
  { Name: '智能排序', Value: '1', IsSelect: true },
  { Name: '好评优先', Value: '2', IsSelect: false },
  { Name: '价格最低', Value: '3', IsSelect: false },
  { Name: '价格最高', Value: '5', IsSelect: false },
]

const order: HotelCondition['Type'][] = ['IndexKey', 'Area', 'price', 'star', 'brand', 'screen', 'header']
const namesOf = (conditions: HotelCondition[]) => conditions.map(({ Name }) => Name).join('、')

/** The filters and the sort order of the two older lists. The panels only show them; each change starts one search. */
export function hotelFilterMixin({ getList, isInternational }: FilterPage) {
  const state = shallowReactive({
    /** Undefined until loaded. */
    hotelFilters: undefined as HotelFilters | undefined,
    /** All but price and stars. */
    chosen: [] as HotelCondition[],
    priceAndStar: {} as PriceAndStars,
    RankList: ranks,
    hotelCheckRank: '1',
    /** Empty until a sort order is chosen on this page. */
    rankText: '',
    /** The panel that is open, else 0. */
    screenType: 0,
  })

  function apply(change: Partial<typeof state>) {
    Object.assign(state, change)
    getList()
  }

  /** All that a search is made with, in the order in which it is sent. */
  const conditions = computed(() => {
    const { Price, Stars } = state.priceAndStar
    const price = priceOf(Price, isInternational())
    const all: HotelCondition[] = [
      ...state.chosen,
      ...price ? [{ Value: `9_${price.minval},${price.maxval}`, Name: price.name, Type: 'price' as const }] : [],
      ...starConditions(Stars, isInternational()),
    ]
    return order.flatMap(type => all.filter(({ Type }) => Type === type))
  })
  const chosenAs = (...types: HotelCondition['Type'][]) => chosenOf(conditions.value, ...types)

  // ---- tabs and panels

  const screenList = computed(() => [
    { checkType: panel.rank, defaultText: '智能排序', checkText: state.rankText, checkCount: 0 },
    { checkType: panel.area, defaultText: '位置距离', checkText: namesOf(chosenAs('Area')), checkCount: chosenAs('Area').length },
    {
      checkType: panel.priceAndStar,
      defaultText: isInternational() ? '钻级' : '价格星级',
      checkText: priceAndStarText(state.priceAndStar, isInternational()),
      checkCount: chosenAs('price', 'star').length,
    },
    // Facilities do not count.
    { checkType: panel.screen, defaultText: '筛选', checkText: namesOf(chosenAs('brand', 'screen')), checkCount: chosenAs('brand').length },
  ])

  const hotelMaskClick = () => void (state.screenType = 0)

  closeOnBack(() => state.screenType > 0, hotelMaskClick)

  const AreaList = computed(() => {
    const { FilterArea, FilterBusiness, FilterAirportTrainStattion } = state.hotelFilters ?? {}
    return [FilterArea, FilterBusiness, FilterAirportTrainStattion]
      .flatMap(group => group ? { Name: group.Name, List: removeNoLimit(group.List) } : [])
  })

  /** The brands by category, then the facilities. */
  const FacilityList = computed(() => {
    const { FilterBrand, FilterFacility } = state.hotelFilters ?? {}
    return [
      ...FilterBrand ? [{ type: 'brand' as const, Name: FilterBrand.Name, parts: FilterBrand.List ?? [] }] : [],
      ...FilterFacility ? [{ type: 'screen' as const, Name: FilterFacility.Name, parts: [FilterFacility] }] : [],
    ].map(group => ({ ...group, parts: group.parts.map(({ Name, List }) => ({ Name, List: removeNoLimit(List) })) }))
  })

  /** Empties the open panel. */
  function hotelResetScreen() {
    if (state.screenType === panel.priceAndStar) return apply({ priceAndStar: {} })
    const { chosen } = state
    apply({ chosen: state.screenType === panel.area ? choose(chosen, 'Area', []) : drop(choose(chosen, 'brand', []), 'screen') })
  }

  // ---- chips

  function deleteHotelCondition({ Value, Type }: HotelCondition) {
    const { Price, Stars } = state.priceAndStar
    apply({
      chosen: state.chosen.filter(condition => condition.Value !== Value),
      priceAndStar: { Price: Type === 'price' ? [] : Price, Stars: Stars?.filter(star => `8_${star}` !== Value) },
    })
  }

  const checkHotelRank = ({ Value, Name }: RankOption) => apply({ hotelCheckRank: Value, rankText: Name })

  function resetCondition() {
    Object.assign(state, { chosen: [], priceAndStar: {} })
    checkHotelRank(state.RankList[0] ?? ranks[0]!)
  }

  return {
    ...toRefs(state),
    conditions,
    keyword: computed(() => state.chosen.find(({ Type }) => Type === 'IndexKey')),
    screenList,
    AreaList,
    FacilityList,
    HeaderProtocolBudget: computed(() => state.hotelFilters?.FilterProtocolBudget?.List ?? []),
    isChosen: (item: FilterItem) => has(state.chosen, item),
    checkHeaderScreen: (checkType: number) => void (state.screenType = state.screenType === checkType ? 0 : checkType),
    hotelMaskClick,
    checkHotelRank,
    checkArea: (area: FilterItem) => apply({ chosen: choose(state.chosen, 'Area', [area]) }),
    hotelSavePriceAndStar: (priceAndStar: PriceAndStars) => apply({ priceAndStar }),
    checkItem: (type: 'brand' | 'screen', item: FilterItem) => apply({ chosen: choose(state.chosen, type, toggle(chosenAs(type), item)) }),
    /** One at most is on. */
    hotelCheckProtocolBudget: (tag: FilterItem) => apply({ chosen: choose(state.chosen, 'header', has(state.chosen, tag) ? [] : [tag]) }),
    hotelResetScreen,
    deleteIndexKey: () => apply({ chosen: dropKeyword(state.chosen) }),
    deleteHotelCondition,
    resetCondition,
  }
}
