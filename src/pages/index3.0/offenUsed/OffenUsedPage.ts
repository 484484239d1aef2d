import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad, onPullDownRefresh, onReady, onShow, type PageAddress } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import {
  frequentlyUsedBusinessDeleteApi,
  frequentlyUsedBusinessEditApi,
  frequentlyUsedBusinessListApi,
  type FrequentlyUsedCity,
  frequentlyUsedCityListApi,
  type FrequentlyUsedItem,
  type FrequentlyUsedLists,
} from '@/common/endpoints/member/frequentlyUsed'
import { Toast } from '@/common/feedback'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { pick } from '@/common/utils/pick'
import type { FoundPlace } from '@/mixins/car/foundPlace'
import { destinationFields } from '@/mixins/car/placePopup'
import { answerMixin } from '@/mixins/common/answer'

type Expansion = { offen?: boolean, book?: boolean, see?: boolean }

const { hotel, flight, train, car } = productTypeConfig
const searchPages: Record<number, PageAddress> = {
  [hotel]: '/pages/product3.0/hotel/index/index?productType=1',
  [flight]: '/pages/product3.0/integratedTraffic/index?productType=5',
  [train]: '/pages/product3.0/integratedTraffic/index?productType=6',
  [car]: '/pages/product3.0/car/index/index',
}

/** What the member books often, by city and product. */
export function OffenUsedPage() {
  const state = reactive({
    /** He has chosen it; else the first holds. */
    activeCityItem: undefined as FrequentlyUsedCity | undefined,
    activeCategory: hotel as number,
    isEdit: false,
    showMoreControl: {} as Record<string, Expansion>,
    activeCarItem: undefined as FrequentlyUsedItem | undefined,
    isDialogOpen: false,
  })
  const kept = draft('shown', () => pick(state, ['activeCityItem', 'activeCategory', 'activeCarItem']))()
  const wasDialogOpen = draft('isDialogOpen', () => state.isDialogOpen)()
  let openedWith = { cityId: 0, needMore: false }

  const askCities = async () => (await $request({ apiName: frequentlyUsedCityListApi })).data ?? []
  const cities = answerMixin(() => ({}), askCities, { isOnDemand: true })
  const activeCityItem = computed(() => cities.last
    ? cities.last.find(({ cityName }) => cityName === state.activeCityItem?.cityName) ?? cities.last[0]
    : state.activeCityItem)
  const wanted = (city = activeCityItem.value) =>
    city && { cityId: city.cityId, cityCode: city.cityCode, productType: state.activeCategory }
  const lists = answerMixin(
    () => wanted(),
    async (params): Promise<FrequentlyUsedLists> => (await $request({ apiName: frequentlyUsedBusinessListApi, params })).data ?? {},
    { isOnDemand: true },
  )

  const controlPath = computed(() => activeCityItem.value ? `show-${activeCityItem.value.cityId}-${state.activeCategory}` : '')
  const expansion = computed(() => state.showMoreControl[controlPath.value] ?? {})

  onLoad(({ productType, cityId, needMore }) => {
    if (Number(productType) in searchPages) state.activeCategory = Number(productType)
    openedWith = { cityId: Number(cityId), needMore: !!Number(needMore) }
    Object.assign(state, kept)
  })
  // It opens over a page that has been drawn.
  onReady(() => void (state.isDialogOpen = !!wasDialogOpen))
  onShow(loadAll)
  onPullDownRefresh(loadAll)
  onEvent('refreshCommonlyUsedList', loadAll)

  async function loadAll() {
    cities.outdate()
    lists.outdate()
    await cities.settled()
    if (openedWith.cityId) state.activeCityItem = cities.last?.find(({ cityId }) => isSameId(cityId, openedWith.cityId))
    if (!cities.failure) await showLists()
  }

  function loadLists() {
    lists.outdate()
    return showLists()
  }

  async function showLists() {
    await lists.settled()
    if (lists.failure && lists.last) Toast(lists.failure)
    if (lists.value && openedWith.needMore) changeMoreControl('offen')
  }

  function changeMoreControl(key: keyof Expansion) {
    state.showMoreControl[controlPath.value] = { ...expansion.value, [key]: true }
  }

  function show(choice: { activeCityItem: FrequentlyUsedCity } | { activeCategory: number }) {
    Object.assign(state, choice)
    return loadLists()
  }

  let isChanging = false
  /**
   * One change at a time: a second tap would be refused, or hit the entry that has moved up. The lists load again whatever comes of
   * it: without a reply it may have been made, and a refusal often means that they are old.
   */
  const change = <Value>(run: (value: Value) => Promise<unknown>) => async (value: Value) => {
    if (isChanging) return
    isChanging = true
    await run(value).catch(tellRefusal)
    await ((lists.last?.frequentlyUsed?.length ?? 0) > 1 ? loadLists() : loadAll())
    isChanging = false
  }

  const add = change(addFrequentlyUsed)

  const remove = change(async ({ id }: FrequentlyUsedItem) => {
    await $request({ apiName: frequentlyUsedBusinessDeleteApi, params: { mainId: id!, productType: state.activeCategory } })
    Toast('已移除')
  })

  const edit = change(async (fields: Partial<FrequentlyUsedItem>) => {
    await $request({ apiName: frequentlyUsedBusinessEditApi, params: { ...fields, mainId: state.activeCarItem!.id!, productType: car } })
    Toast('修改成功')
    state.isDialogOpen = false
  })

  return reactive({
    ...toRefs(state),
    cities: computed(() => cities.last ?? []),
    activeCityItem,
    list: computed(() => lists.last ?? {}),
    loading: computed(() => cities.isUnderWay || lists.isUnderWay || !(cities.last || cities.failure)),
    failure: computed(() => cities.failure ?? (lists.last ? undefined : lists.failure)),
    expansion,
    loadAll,
    changeMoreControl,
    show,
    add,
    remove,
    editRemark: edit,
    selectCommonlyPlace: (place: FoundPlace) => edit(destinationFields(place)),
    openDialog: (activeCarItem: FrequentlyUsedItem) => void Object.assign(state, { activeCarItem, isDialogOpen: true }),
    goIndexLine: () => navigateTo(searchPages[state.activeCategory]!),
  })
}
