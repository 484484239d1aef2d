import { computed, reactive, toRefs } from 'vue'
import { showToast } from '@/kit/dialogs'
import { currentPage, navigateBack, onLoad, pages, usePage } from '@/kit/page'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { GetSettings } from '@/common/settings'
import { type LonLat, useIndexCarStore } from '@/common/store/indexCar'
import { getCurrentCity } from '@/common/travel/position'
import type { FoundPlace } from '@/mixins/car/foundPlace'
import type { ChosenPlace } from '@/mixins/car/booking/carMap'
import { destinationLookup } from '@/mixins/car/lookup'
import { placeSearchMixin } from '@/mixins/car/placeSearch'
import type { BillCity } from '@/mixins/bills/fields/areas'
import { takeAskedRow } from '@/mixins/pickers/picker'

/** With a destination the home goes on by itself; one that was ended under this page first has to show again. */
const wakeHome = () => pages.at(-2)?.isLoaded || navigateBack()

/** Chooses a start or a destination for the older car tab, or for a trip of a bill. */
export function SelectPlacePage() {
  const page = usePage()
  const store = useIndexCarStore()
  const state = reactive({ placeType: 1, source: '', isInZone: false })
  const { answer } = takeAskedRow<BillCity | ChosenPlace>()
  const { lookUp, checkPostioning } = destinationLookup()
  const search = placeSearchMixin({
    placeType: () => state.placeType,
    sameBy: 'id',
    onFailure: error => showToast({ title: refusalText(error), duration: 500, mask: true }),
  })

  onLoad(({ placeType = 1, source = '' }) => {
    Object.assign(state, { placeType: Number(placeType), source })
    if (source === 'bill') return startInUsualCity()
    search.startIn({ CityName: store.startPlaceInfo.CityName })
  })

  /** A bill's trip has no ride whose city it could take: the last one that was chosen, at first the one that the phone is in. */
  async function startInUsualCity() {
    const [last] = GetSettings().cityRecordListN ?? []
    if (last) return search.startIn({ CityName: last })
    const located = await getCurrentCity(productTypeConfig.hotel).catch(() => undefined)
    if (!search.cityName.value) search.startIn({ CityName: located?.CityName })
  }

  const confirmSelectPlace = (location: string, locationName: string) =>
    answer({ location, locationName, placeType: state.placeType })

  async function savePlaceHistory(place: FoundPlace) {
    if (checkPostioning.value || currentPage() !== page) return
    const { name: locationName, location } = place
    search.remember(place)
    if (state.source === 'bill') {
      answer({ cityName: place.city || search.cityName.value, locationName, location })
      return navigateBack()
    }
    if (state.placeType === 1) {
      confirmSelectPlace(location, locationName)
      return navigateBack()
    }
    const found = await lookUp(location)
    if (!found || currentPage() !== page) return
    if (!found.IsGreenArea) {
      confirmSelectPlace(found.Regeocode?.Location || location, locationName)
      return wakeHome()
    }
    store.locationInfo = found
    state.isInZone = true
  }

  async function confirmStartPoint(point: LonLat) {
    const found = await lookUp(point.join())
    if (!found || currentPage() !== page) return
    store.endPlaceInfo = found
    store.endPlaceCityInfo = { CityName: found.CityName, CityCode: found.CityCode, CityId: found.CityCode }
    answer({ location: point.join(), locationName: '', placeType: 2, isSettled: true })
    wakeHome()
  }

  /** With one's own car nobody is picked up. */
  const placeholder = computed(() => state.placeType !== 1 ? '请输入终点' : state.source === 'bill' ? '请输入起点' : '您在哪儿上车')

  return reactive({ ...toRefs(state), ...search, placeholder, savePlaceHistory, confirmStartPoint })
}
