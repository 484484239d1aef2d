import { ref } from 'vue'
import { SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { Loading, Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { loadingMixin } from '@/mixins/common/pageRequests'

/** How the older pages ask what lies at "longitude,latitude"; `CarBoardType` 1 for a start, 2 for a destination. */
export function lookUpParams(location: string, CarBoardType: number, GetTimes: number) {
  const [Lon = '', Lat = ''] = location.split(',')
  return {
    Coordtype: 'gcj02',
    CoordinateList: [{ Lon, Lat }],
    GetTimes,
    IsSearchRecommendPoint: 1,
    CarBoardType,
    IsProcessAdsorb: 1,
    RefId: 0,
    IsTravelBussiness: 1,
    ikey: '',
    MemberMac: '',
    PhoneType: '',
  }
}

/** Looks up where a ride may end, one place at a time. */
export function destinationLookup() {
  const checkPostioning = ref(false)
  const { hideLoading } = loadingMixin()
  let GetTimes = 0

  /** Gives nothing while another look-up runs, and after a failure, which it tells. */
  async function lookUp(location: string) {
    if (checkPostioning.value) return
    checkPostioning.value = true
    Loading()
    try {
      const { Data } = await $request({
        apiName: SearchGeocodeReGeo,
        params: lookUpParams(location, 2, ++GetTimes),
        config: { notNeedAbort: true },
      })
      return Data ?? undefined
    }
    catch (error) {
      Toast(refusalText(error))
    }
    finally {
      checkPostioning.value = false
      hideLoading()
    }
  }

  return { checkPostioning, lookUp }
}
