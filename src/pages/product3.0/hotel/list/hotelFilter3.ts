import { computed, shallowReactive, toRefs } from 'vue'
import { closeOnBack } from '@/kit/closeOnBack'
import { bonusConditions, inOrder } from '@/common/hotel/search'
import type { FilterItem, HotelCondition, HotelFilters, RankOption } from '@/common/hotel/types'
import { $Sensors } from '@/common/analytics/sensors'
import { useCommonStore } from '@/common/store/common'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { type Choice, choose, chosenOf, drop, dropKeyword, has, moreFilters, toggle, without } from '@/mixins/hotel/list/choices'

interface FilterPage {
  /** Searches from the first page on, with what is chosen now. */
  getList(): void
  isBusiness(): boolean
}

/** A tab; its number names its panel. */
const tabs: { checkType: number, defaultText: string, holds: HotelCondition['Type'][], event: string, name: string }[] = [
  { checkType: 4, defaultText: '舒适优先', holds: [], event: 'rank', name: '排序' },
  { checkType: 1, defaultText: '位置区域', holds: ['Area'], event: 'area', name: '位置区域' },
  { checkType: 2, defaultText: '协议酒店', holds: ['protocol'], event: 'protocol', name: '协议酒店' },
  { checkType: 3, defaultText: '更多筛选', holds: ['brand', 'bedFood', 'people', 'price', 'star'], event: 'more_filter', name: '更多筛选' },
]

/** Panels without a tab: the header's search, and the saving-bonus rules. */
export const searchPanel = 5
export const bonusPanel = 6

/** This fast tag and the saving-bonus rules exclude each other. */
const agreementTag = '17_2'
export const groupOffer: HotelCondition = { Value: '99_3', Name: 'Veldra特惠', Type: 'header' }

/** The list's filters and sort order. Each change triggers one search. */
export function hotelFilter3Mixin({ getList, isBusiness }: FilterPage) {
  const store = useIndexHotelStore()
  const common = useCommonStore()
  const state = shallowReactive({
    /** Undefined until loaded. */
    hotelFilters: undefined as HotelFilters | undefined,
    chosen: [] as HotelCondition[],
    RankList: [{ Name: '舒适优先', Value: '1', IsSelect: true }, { Name: '好评优先', Value: '2', IsSelect: false }] as RankOption[],
    hotelCheckRank: '1',
    /** The panel that is open, else 0. */
    screenType: 0,
  })

  /** All that a search is made with. */
  const conditions = () => inOrder([...state.chosen, ...isBusiness() ? bonusConditions(store.savingBonusselectedList) : []])

  function apply(chosen: HotelCondition[]) {
    state.chosen = chosen
    getList()
  }

  // ---- tabs and panels

  const screenList = computed(() => tabs
    .filter(({ checkType }) => checkType !== 2 || !common.QuvexTraceId)
    .map(({ checkType, defaultText, holds }) => {
      const isRank = checkType === 4
      const rank = isRank && state.RankList.find(({ Value }) => Value === state.hotelCheckRank)
      const checkCount = chosenOf(state.chosen, ...holds).length
      return {
        checkType,
        text: rank ? rank.Name : defaultText,
        checkCount,
        isActive: isRank || checkCount > 0 || state.screenType === checkType,
      }
    }))

  const hotelMaskClick = () => void (state.screenType = 0)

  /** Opens a panel, or closes it when it is open. */
  function checkHeaderScreen(checkType: number) {
    if (state.screenType === checkType) return hotelMaskClick()
    state.screenType = checkType
    const tab = tabs.find(tab => tab.checkType === checkType)
    if (tab) $Sensors.clickTrack(`hotel_list_${tab.event}_popup_click`, `酒店_列表页_${tab.name}弹窗`)
  }

  closeOnBack(() => state.screenType > 0, hotelMaskClick)

  function checkHotelRank({ Value }: RankOption) {
    state.hotelCheckRank = Value
    hotelMaskClick()
    getList()
  }

  /** Empties the open panel. */
  function hotelResetScreen() {
    const { screenType, chosen } = state
    hotelMaskClick()
    apply(screenType === 3 ? drop(chosen, 'IndexKey', ...moreFilters) : choose(chosen, screenType === 1 ? 'Area' : 'protocol', []))
  }

  // ---- fast tags and saving bonus

  const budgetTags = computed(() => state.hotelFilters?.FilterProtocolBudget?.List ?? [])
  const fastTagList = computed(() => [...budgetTags.value, ...state.hotelFilters?.HotelQuickStarOrBrand?.List ?? []]
    .map(tag => ({ ...tag, IsSelect: has(chosenOf(state.chosen, 'header'), tag) })))

  const initSavingBonus = () => store.setSavingBonus(store.savingBonusRuleInfo.Rules?.map(rule => ({ ...rule, IsSelected: false })))

  /** Of the budget's tags, one at most is on. */
  function hotelCheckProtocolBudget(tag: FilterItem) {
    const on = chosenOf(state.chosen, 'header')
    const excluded = has(budgetTags.value, tag) ? without(budgetTags.value, [tag]) : []
    const tags = toggle(without(on, excluded), tag)
    if (tag.Value === agreementTag && has(tags, tag)) initSavingBonus()
    apply(choose(state.chosen, 'header', tags))
  }

  function savingBonusQuery() {
    const excludesTag = store.savingBonusselectedList.length > 0
    apply(state.chosen.filter(({ Value }) => !excludesTag || Value !== agreementTag))
  }

  // ---- chips

  function deleteHotelCondition({ Value, Type }: HotelCondition) {
    if (Type === 'savingBonus') {
      store.setSavingBonus(store.savingBonusRuleInfo.Rules?.map(rule => ({ ...rule, IsSelected: rule.IsSelected && rule.Id !== Value })))
    }
    apply(state.chosen.filter(condition => condition.Value !== Value))
  }

  function clear() {
    state.chosen = []
    initSavingBonus()
  }

  function resetCondition() {
    clear()
    checkHotelRank(state.RankList[0]!)
  }

  return {
    ...toRefs(state),
    conditions,
    screenList,
    hotelMaskClick,
    checkHeaderScreen,
    checkHotelRank,
    /** Takes what a panel has chosen of one kind. */
    saveChoices: (type: HotelCondition['Type'], items: Choice[]) => apply(choose(state.chosen, type, items)),
    hotelResetScreen,
    deleteIndexKey: () => apply(dropKeyword(state.chosen)),
    fastTagList,
    hotelCheckProtocolBudget,
    savingBonusQuery,
    deleteHotelCondition,
    clear,
    resetCondition,
  }
}
