import { reactive, ref, shallowRef, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import type { Envelope } from '@/common/endpoint'
import { getCurrentCity, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { stationPicker, type StationPickerKind } from './stationPicker'

function olderStationPicker(bookType: StationPickerKind['bookType']) {
  const ids = { listed: 'Id', foundCity: 'CityId', foundStation: 'Id' } as const
  const picker = stationPicker({ titleKey: 'title', ids, idField: 'id', keepsHistory: false, bookType })
  const positionCity = shallowRef<LocatedCity>()
  /** The phone has told its position, whatever the service has made of it. */
  const isGetCurrentLat = ref(false)

  onLoad(async () => {
    try {
      positionCity.value = await getCurrentCity(productTypeConfig.train)
      isGetCurrentLat.value = true
    }
    catch (error) {
      const isRefused = !!(error as Envelope | undefined)?.Code
      // It may have named no city. An error of the phone, or none at all, tells that there is no position.
      isGetCurrentLat.value = isRefused || error === null
      if (isRefused) throw error
    }
  })

  return reactive({ ...toRefs(picker), positionCity, isGetCurrentLat })
}

export const TrainStationPickerV1Page = () => olderStationPicker('city')
export const TrainStationPicker2Page = () => olderStationPicker('station')
