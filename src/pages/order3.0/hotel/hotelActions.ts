import { computed, ref, watch } from 'vue'
import { pageTimers } from '@/kit/timers'
import { isEdition } from '@/common/addresses'
import { callPhone } from '@/common/app'
import type { HotelOrderData } from '@/common/endpoints/hotel/orderDetail'
import { Toast } from '@/common/feedback'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { useCommonStore } from '@/common/store/common'
import { rideTo } from '@/mixins/car/rideTo'
import { oftenUsedButton } from '@/mixins/orders/oftenUsedButton'
import { gaodemap, type MapEvent } from './gaodemap'

const mapPatience = 1000

/** What can be done with the hotel of an order. */
export function hotelActions(hotel: () => HotelOrderData['HotelInfo'], isBooker: boolean) {
  const isOwn = isBooker && !useCommonStore().QuvexTraceId
  const often = oftenUsedButton(() => !!hotel().IsUsuallyUsed)

  const contactHotel = () => callPhone(hotel().HotelPhoneNum!)

  async function handleAddOften() {
    const { CityCode, CityName, HotelId, HotelName, Logo } = hotel()
    await often.follow(addFrequentlyUsed({
      productType: productTypeConfig.hotel,
      arrivalCity: CityCode,
      arrivalCityName: CityName,
      mainKey: HotelId,
      productName: HotelName,
      logoUrl: Logo,
    }))
  }

  const isToCarClick = ref(false)
  const timers = pageTimers()
  let waiting: ReturnType<typeof setTimeout> | undefined
  const map = gaodemap(receiveMapEvent)
  watch(hotel, map.baseDataChange, { immediate: true })
  watch(isToCarClick, map.convertFrom)

  function toCarPage() {
    if (isToCarClick.value) return
    isToCarClick.value = true
    waiting = timers.after(mapPatience, () => {
      isToCarClick.value = false
      Toast('暂时无法获取酒店位置')
    })
  }

  function receiveMapEvent({ LngLat }: MapEvent) {
    timers.stop(waiting)
    isToCarClick.value = false
    toHotelByCar(LngLat)
  }

  function toHotelByCar([Lon, Lat]: MapEvent['LngLat']) {
    const { AMapGeo, HotelName, Address, CityName, CityId } = hotel()
    const Name = AMapGeo?.Name || HotelName
    rideTo({ Type: 2, Name, Address, IsAdsorb: 0, CityName, CityCode: CityId, Longitude: Lon, Latitude: Lat, BelongToAOIType: 0 })
  }

  const buttons = computed(() => {
    const { HotelPhoneNum, Geo } = hotel()
    return [
      { label: '联系酒店', icon: 'icon-[tabler--phone]', disabled: !HotelPhoneNum, action: contactHotel },
      isOwn && !isEdition('pellix') && { label: '去酒店', icon: 'icon-[tabler--car]', disabled: !(Number(Geo?.Lon) > 0) },
      isOwn && { ...often.button.value, action: handleAddOften },
    ].filter(button => !!button)
  })

  return { buttons, toCarPage }
}
