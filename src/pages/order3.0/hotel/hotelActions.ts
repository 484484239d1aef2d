import { computed, ref, watch } from 'vue'
import { navigateTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { isEdition } from '@/common/addresses'
import { callPhone } from '@/common/app'
import type { HotelOrderData } from '@/common/endpoints/hotel/orderDetail'
import { Toast } from '@/common/feedback'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { useCommonStore } from '@/common/store/common'
import { gaodemap, type MapEvent } from './gaodemap'

const mapPatience = 1000

/** What can be done with the hotel of an order. */
export function hotelActions(hotel: () => HotelOrderData['HotelInfo'], isBooker: boolean) {
  const isOwn = isBooker && !useCommonStore().QuvexTraceId
  const isAdded = ref(false)
  const isAdding = ref(false)

  const contactHotel = () => callPhone(hotel().HotelPhoneNum!)

  async function handleAddOften() {
    const { CityCode, CityName, HotelId, HotelName, Logo } = hotel()
    isAdding.value = true
    await addFrequentlyUsed({
      productType: productTypeConfig.hotel,
      arrivalCity: CityCode,
      arrivalCityName: CityName,
      mainKey: HotelId,
      productName: HotelName,
      logoUrl: Logo,
    }).finally(() => (isAdding.value = false))
    isAdded.value = true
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
    globalData.carCommonlyUsedData
      = { Type: 2, Name, Address, IsAdsorb: 0, CityName, CityCode: CityId, Longitude: Lon, Latitude: Lat, BelongToAOIType: 0 }
    navigateTo('/pages/product3.0/car/index/index?isCommonly=1')
  }

  const buttons = computed(() => {
    const { HotelPhoneNum, Geo, IsUsuallyUsed } = hotel()
    const isUsual = !!IsUsuallyUsed || isAdded.value
    const often = { label: isUsual ? '已添加常用' : '添加常用', disabled: isUsual || isAdding.value }
    return [
      { label: '联系酒店', icon: 'icon-[tabler--phone]', disabled: !HotelPhoneNum, action: contactHotel },
      isOwn && !isEdition('pellix') && { label: '去酒店', icon: 'icon-[tabler--car]', disabled: !(Number(Geo?.Lon) > 0) },
      isOwn && { ...often, icon: 'icon-[tabler--circle-plus]', action: handleAddOften },
    ].filter(button => !!button)
  })

  return { buttons, toCarPage }
}
