import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onLoad, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { frequentlyUsedBusinessSearchApi, type FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { Toast } from '@/common/feedback'
import { toCommonCarPlace } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import type { PositionDetail } from '@/common/store/positionDetail'
import { pick } from '@/common/utils/pick'
import { type FoundPlace, fullNameOf } from '@/mixins/car/foundPlace'
import { placeSearchMixin } from '@/mixins/car/placeSearch'
import type { AskedPlace, PositionUpdate } from '@/mixins/car/ride'
import { usualPlacesMixin } from '@/mixins/car/usualPlaces'
import { submitMixin } from '@/mixins/common/pageRequests'
import { takeAskedRow } from '@/mixins/pickers/picker'

/** Chooses the start or the destination for the car page below. */
export function SelectPlacePage() {
  const page = usePage()
  const store = useIndexCarStore()
  const { submit } = submitMixin()
  const { answer, current: { placeType } = { placeType: 1 } } = takeAskedRow<PositionUpdate, AskedPlace>()
  const state = reactive({ showMoreCommonlyPlace: false })
  // The car page, which keeps them too, is not loaded before he comes back to it.
  Object.assign(store, draft('ride', () => pick(store.$state, ['mainInfo', 'positionDetail', 'initialPosition', 'nearbyPoints']))())
  let cityId: string | number | undefined
  /** The tap that opened the page may come twice. */
  let isDisabledClick = true

  const search = placeSearchMixin({
    placeType: () => placeType,
    sameBy: 'name',
    cityChanged(city) {
      cityId = city.Id
      void usual.getCommolyUsed()
    },
    params: () => ({ CarBoardType: placeType, Lon: store.initialPosition?.Longitude, Lat: store.initialPosition?.Latitude }),
  })
  const usual = usualPlacesMixin(() => cityId
    ? $request({
        apiName: frequentlyUsedBusinessSearchApi,
        params: { arrivalCity: String(cityId), productType: productTypeConfig.car, useCarScene: store.mainInfo.useTypeItem.UseType },
      })
    : undefined)

  const showCommolyUsedList = computed(() => usual.commolyUsedList.value.slice(0, state.showMoreCommonlyPlace ? undefined : 6))
  const nearbyPlaces = computed(() => store.nearbyPoints.map((point): FoundPlace => ({
    name: point.Name,
    address: point.Address,
    index: placeType,
    location: `${point.Longitude},${point.Latitude}`,
    city: point.CityName,
    cityCode: point.CityCode,
    Distance: point.Distance?.toString(),
  })))
  const shortOrFullHistoryList = computed(() => search.historyPlaceList.value.slice(0, store.nearbyPoints.length ? 3 : undefined))

  onLoad(() => {
    const { CityName, CityId, CityCode } = store.positionDetail
    search.startIn({ CityName, Id: CityId || CityCode })
  })
  pageTimers().after(500, () => (isDisabledClick = false))

  async function savePlaceHistory(entry: FoundPlace, place = entry) {
    if (isDisabledClick) return void (isDisabledClick = false)
    const other = placeType === 1 ? store.endPlaceInfo : store.startPlaceInfo
    if (other.Name && `${other.Longitude},${other.Latitude}` === place.location) return Toast('出发地和目的地不能相同')
    search.remember(place)
    let found: PositionDetail
    const point = { placeType, operateType: 4, location: place.location, Name: fullNameOf(place) }
    if (!await submit(async () => (found = await store.getPositionDetail(point)))) return
    handBack(placeType === 1 ? { type: 'select', data: found! } : { type: 'useCar', data: found!.Regeocode })
  }

  function handBack(update: PositionUpdate) {
    if (currentPage() !== page) return
    answer(update)
    navigateBack()
  }

  return reactive({
    ...toRefs(state),
    ...search,
    ...usual,
    placeType,
    showCommolyUsedList,
    nearbyPlaces,
    shortOrFullHistoryList,
    savePlaceHistory,
    initCommolyUsedData: (item: FrequentlyUsedItem) => handBack({ type: 'useCar', data: toCommonCarPlace(item) }),
  })
}
