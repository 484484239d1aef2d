import { reactive, ref, shallowRef, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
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
    positionCity.value = await getCurrentCity(productTypeConfig.train).catch((error: { Code?: string } | null) => {
      if (error && !error.Code) return undefined
      isGetCurrentLat.value = true
      // It may have named no city.
      if (error) throw error
    })
    isGetCurrentLat.value ||= !!positionCity.value
  })

  return reactive({ ...toRefs(picker), positionCity, isGetCurrentLat })
}

export const TrainStationPickerV1Page = () => olderStationPicker('city')
export const TrainStationPicker2Page = () => olderStationPicker('station')
