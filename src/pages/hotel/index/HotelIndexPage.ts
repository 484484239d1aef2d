import { computed, reactive, ref } from 'vue'
import { covering } from '@/kit/cover'
import { navigateTo, onLoad, onShow, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { checkStandard, initBookMethod } from '@/common/members/bookingPermission'
import { calendarHelper } from '@/common/calendar/calendarHelper'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import type { PriceAndStars } from '@/common/hotel/priceAndStar'
import { hotelPlace } from '@/common/hotel/place'
import { changeHotelSearch } from '@/common/hotel/search'
import type { FilterItem } from '@/common/hotel/types'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { answerMixin } from '@/mixins/common/answer'
import { initBaseData, singleSignOn } from '@/mixins/common/initialize'
import { hotelSearchMixin, noFilters } from '@/mixins/hotel/hotelSearch'
import { bookingSearchMixin } from '@/mixins/search/bookingSearch'
import { isSearchInUse } from '@/mixins/search/lateAnswers'

const { hotel } = productTypeConfig
const city = (Value: string, Name: string) => hotelPlace({ city: { Value, Name } })

/** The first generation's hotel search, at home and abroad. It leads to the newer lists. */
export function HotelIndexPage() {
  const page = usePage()
  const trip = useTrip()
  const isInternational = ref(false)
  /** The DingTalk channel books only privately, and only at home. */
  const isMechanicalConstruction = inChannel('ownHotelSearch')

  const booking = bookingSearchMixin({ productType: hotel, loadParam })
  const form = hotelSearchMixin({
    isInternational: () => isInternational.value,
    isTravelBussiness: () => trip.bookingMethod,
    tellsDenial: true,
    located() {
      const { cityId, cityName } = page.query
      // The phone is in another city, so it is near none of these hotels.
      if (cityId && cityName && cityId !== CityId.value) changeHotelSearch(city(cityId, cityName))
    },
  })
  const CityId = computed(() => form.search.value.CityId)
  const change = (fields: Parameters<typeof changeHotelSearch>[0]) => changeHotelSearch(fields, isInternational.value)

  onLoad(async () => {
    const { isInternationalHotel, isLogin, IsPermittedBookHotel } = GetSettings()
    isInternational.value = !!(isInternationalHotel || (isLogin && !IsPermittedBookHotel))
    form.reloadParam()
    if (isMechanicalConstruction || !initBookMethod(hotel, isInternational.value)) trip.bookingMethod = 0
    await Promise.all([isMechanicalConstruction && signOn(), booking.getAreaByProcessInstanceCode(hotel)])
  })

  async function signOn() {
    initBaseData()
    await covering(singleSignOn)
  }

  let hasShown = false
  onShow(() => {
    if (hasShown) loadParam()
    hasShown = true
  })

  /** Takes over the stored search, which the destination, keyword and list pages change too. */
  function loadParam() {
    isInternational.value = !!GetSettings().isInternationalHotel
    form.reloadParam()
    if (CityId.value) return
    if (isInternational.value) change(city('5_3187', '曼谷'))
    else void postion()
  }

  function switchNav(isInternationalHotel: boolean) {
    changeSettings({ isInternationalHotel })
    loadParam()
  }

  async function postion(isAsked = false) {
    if (form.isLocating.value) return
    await form.postion(isAsked)
    if (!isSearchInUse(page) && !GetSettings().HotelSearchData?.CityId) changeHotelSearch(city('5_321', '上海'))
  }

  /** Those with which the enterprise has agreements in the city. */
  const brands = answerMixin(() => booking.isLoaded.value && CityId.value || undefined, (DestCode) => {
    // The brand page keeps its tree without a city.
    globalData.HotelBrandList = undefined
    const params = { DestCode, DataType: [3] }
    return $request({ apiName: ScatteredGetHotelFilter, params, config: { notNeedAbort: true } }).catch((reason) => {
      if (pages.includes(page)) tellRefusal(reason)
      throw reason
    })
  })

  /** This calendar offers no day before today, not even in the small hours. */
  function ShowDateControlEvent() {
    form.reloadParam()
    form.getSystemTime(form.Date.value, 0)
    form.HotelDateJson.value = calendarHelper.initDates(form.Date.value, form.SysDate.value)
  }

  function toList(brand?: FilterItem) {
    if (!CityId.value) return Toast('请选择目的地')
    if (brand) change({ IndexKey: { Id: brand.Value, Name: brand.Name } })
    changeSettings(settings => void Object.assign(settings, noFilters))
    form.reloadParam()
    checkStandard(hotel, isInternational.value)
  }

  return reactive({
    ...form,
    isInternational,
    isMechanicalConstruction,
    isLoaded: booking.isLoaded,
    Brand: computed(() => brands.value?.FilterProtocolBrand?.List ?? []),
    areBrandsKnown: computed(() => !!(brands.value || brands.failure)),
    switchNav,
    postion,
    ShowDateControlEvent,
    getDest: () => navigateTo('/pages/hotel/destination/destination', { isInternational: isInternational.value }),
    getBusiness: () => navigateTo('/pages/hotel/business/business', { isInternational: isInternational.value }),
    savePriceAndStar: (choice: PriceAndStars) => change(choice),
    toList,
  })
}
