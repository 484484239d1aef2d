import { ref } from 'vue'
import { covering } from '@/kit/cover'
import { SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'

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
  let GetTimes = 0

  /** Gives nothing while another look-up runs, and after a failure, which it tells. */
  async function lookUp(location: string) {
    if (checkPostioning.value) return
    checkPostioning.value = true
    try {
      const { Data } = await covering(() => $request({
        apiName: SearchGeocodeReGeo,
        params: lookUpParams(location, 2, ++GetTimes),
        config: { notNeedAbort: true },
      }))
      return Data ?? undefined
    }
    catch (error) {
      tellRefusal(error)
    }
    finally {
      checkPostioning.value = false
    }
  }

  return { checkPostioning, lookUp }
}
