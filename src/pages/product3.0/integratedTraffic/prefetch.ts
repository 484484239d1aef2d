import { watch } from 'vue'
import { usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { shownSettings } from '@/common/settings'
import { useSearchStore } from '@/common/store/search'
import { stationListOf } from '@/mixins/search/trainRoute'

/**
 * Fetches a list while the member is still at its form, once `params` has rested for `pause` ms; without params there is nothing
 * to fetch. It never runs under another page: the list page makes its own searches in the same store.
 */
function prefetch<Params extends object>(pause: number, params: () => Params | undefined, fetch: (params: Params) => void) {
  const page = usePage()
  const timers = pageTimers()
  let waiting: ReturnType<typeof timers.after> | undefined

  const wanted = () => page.isShown && shownSettings.value.isLogin && params()
  // The purpose travels with every request, and changes prices and standards.
  watch(() => wanted() && JSON.stringify([params(), shownSettings.value.bookingMethod]), (isWanted) => {
    timers.stop(waiting)
    if (isWanted) waiting = timers.after(pause, () => fetch(params()!))
  }, { immediate: true })
}

/** `day` is absent while another tab shows. */
export function prefetchFlights(day: () => string | undefined, isOneWay: () => boolean) {
  const searches = useSearchStore()
  prefetch(300, () => {
    const { depAddressData: from, arrAddressData: to } = shownSettings.value
    if (!from?.airName || !to?.airName || !day()) return
    return {
      DepartCityId: from.cityId,
      DepartAirportCode: from.airCode,
      DepartAirportName: from.airName,
      ArriveCityId: to.cityId,
      ArriveAirportCode: to.airCode,
      ArriveAirportName: to.airName,
      DepartDate: day(),
      IsNeedSearchTransfer: isOneWay(),
    }
  }, (params) => {
    searches.SET_SEARCH_PARAMS({ module: 'flightList', params })
    void searches.fetchData('flightList')
  })
}

export function prefetchTrains(day: () => string | undefined) {
  const searches = useSearchStore()
  prefetch(100, () => {
    const { tapDepat: from, tapArrive: to } = shownSettings.value
    if (!from?.name || !to?.name || !day()) return
    return {
      DepartStationCode: from.szm ?? '',
      ArriveStationCode: to.szm ?? '',
      DepartDate: day(),
      Rank: 0,
      DepartStationList: stationListOf(from),
      ArriveStationList: stationListOf(to),
      TrainTypeList: [],
      TrainDepartTimeList: [],
      RequestId: 1,
      RepairOrderSerialNo: '',
      pageType: 0,
    }
  }, (params) => {
    for (const module of ['trainList', 'transferTrainList'] as const) {
      searches.SET_SEARCH_PARAMS({ module, params })
      void searches.fetchData(module)
    }
  })
}
