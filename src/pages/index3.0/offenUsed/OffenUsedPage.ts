import { computed, reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad, onPullDownRefresh, onShow, type PageAddress } from '@/kit/page'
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
import { failureText, tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import type { FoundPlace } from '@/mixins/car/foundPlace'
import { destinationFields } from '@/mixins/car/placePopup'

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
    cities: [] as FrequentlyUsedCity[],
    activeCityItem: undefined as FrequentlyUsedCity | undefined,
    activeCategory: hotel as number,
    isEdit: false,
    list: {} as FrequentlyUsedLists,
    showMoreControl: {} as Record<string, Expansion>,
    activeCarItem: undefined as FrequentlyUsedItem | undefined,
    isDialogOpen: false,
    loading: true,
    failure: undefined as string | undefined,
  })
  const controlPath = computed(() => state.activeCityItem ? `show-${state.activeCityItem.cityId}-${state.activeCategory}` : '')
  const expansion = computed(() => state.showMoreControl[controlPath.value] ?? {})
  let openedWith = { cityId: 0, needMore: false }
  let loads = 0
  /** Whose lists are held: they must not be drawn as another city's or product's. */
  let listPath = ''

  onLoad(({ productType, cityId, needMore }) => {
    if (Number(productType) in searchPages) state.activeCategory = Number(productType)
    openedWith = { cityId: Number(cityId), needMore: !!Number(needMore) }
  })
  onShow(loadAll)
  onPullDownRefresh(loadAll)
  onEvent('refreshCommonlyUsedList', loadAll)

  async function loadAll() {
    const own = ++loads
    state.loading = true
    const answer = await $request({ apiName: frequentlyUsedCityListApi }).catch(error => failureText(error))
    if (own !== loads) return
    if (typeof answer === 'string') return void Object.assign(state, { loading: false, failure: answer })
    state.failure = undefined
    state.cities = answer.data ?? []
    state.activeCityItem = state.cities.find(({ cityId, cityName }) =>
      openedWith.cityId ? cityId === openedWith.cityId : cityName === state.activeCityItem?.cityName) ?? state.cities[0]
    await loadLists()
  }

  let listLoads = 0
  async function loadLists() {
    const own = ++listLoads
    if (listPath !== controlPath.value) state.list = {}
    listPath = controlPath.value
    state.loading = !!state.activeCityItem
    if (!state.activeCityItem) return
    const { cityId, cityCode } = state.activeCityItem
    const params = { cityId, cityCode, productType: state.activeCategory }
    const answer = await $request({ apiName: frequentlyUsedBusinessListApi, params }).catch(error => failureText(error))
    if (own !== listLoads) return
    state.loading = false
    state.failure = undefined
    if (typeof answer === 'string') {
      if (state.list.frequentlyUsed) Toast(answer)
      else state.failure = answer
      return
    }
    state.list = answer.data ?? {}
    if (openedWith.needMore) changeMoreControl('offen')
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
    await ((state.list.frequentlyUsed?.length ?? 0) > 1 ? loadLists() : loadAll())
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
