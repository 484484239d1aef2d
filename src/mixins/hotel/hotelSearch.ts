import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { getBookingListUrl } from '@/common/members/bookingPermission'
import type { BusinessDistrict } from '@/common/endpoints/hotel/search'
import { Toast } from '@/common/feedback'
import { priceAndStarText } from '@/common/hotel/priceAndStar'
import { currentDay } from '@/common/calendar/date'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { fieldsAroundPhone, formFields, noKeyword, searchPicked } from '@/common/hotel/searchForm'
import type { HotelSearchData } from '@/common/hotel/types'
import { checkLogin } from '@/common/members/login'
import { getCurrentCity, isPositionDenied } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { changeSettings, shownSettings } from '@/common/settings'
import { beginTrip, underApplication } from '@/common/trip'
import type { checkTravelFormBeforeSearch } from '@/common/travel/travelForm'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { lateAnswers, whileSearching } from '@/mixins/search/lateAnswers'
import { hotelStayMixin } from './hotelStay'

/** What a hotel search form asks of its page. */
export interface HotelSearchPage {
  isInternational(): boolean
  /** 1 business, 0 private */
  isTravelBussiness(): number
  /** The phone's location has become the destination. */
  located?(): void
  /** The phone cannot tell where it is. */
  notLocated?(): void
  /** Nobody wants a travel application, so there is no row for it. */
  hidesApplication?(): boolean
  /** It has no row for prices and stars, so they narrow nothing. */
  ignoresPrices?: boolean
  /** A position that the browser denies is told like any other failure. */
  tellsDenial?: boolean
  /** Whether a travel application covers a business search. Without it the list opens unasked. */
  checkTravelForm?: typeof checkTravelFormBeforeSearch
}

/** Clears the filters of earlier lists when a new search begins. */
export const noFilters = {
  HotelConditions: [],
  HotelCheckFacility: [],
  HotelBrandSelect: [],
  HotelCheckProtocol: [],
  internationalHotelCheckFacility: [],
  internationalHotelBrandSelect: [],
  internationalHotelCheckProtocol: [],
}

/**
 * A hotel search form. It shows the search of the settings record, to which city, keyword and list pages write as well,
 * and every choice goes there at once; only the days are kept here, since they may have passed.
 */
export function hotelSearchMixin(page: HotelSearchPage) {
  const home = usePage()
  const timers = pageTimers()
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const isInternational = computed(page.isInternational)
  const change = (fields: Parameters<typeof changeHotelSearch>[0]) => changeHotelSearch(fields, isInternational.value)
  const stay = hotelStayMixin({ ...page, dateChosen: save })

  const state = reactive({
    /** The travel application under which the member travels; an empty text is none, and undefined not chosen yet. */
    processInstanceId: undefined as string | undefined,
    isLocating: false,
  })
  state.processInstanceId = draft(`application${Number(isInternational.value)}`, () => state.processInstanceId)()
  const search = computed((): HotelSearchData =>
    shownSettings.value[isInternational.value ? 'internationalHotelSearchData' : 'HotelSearchData'] ?? {})

  /** Reloads the search that other pages may have changed, moving its dates to bookable ones. */
  function reloadParam() {
    const { Date, DatedOn } = getHotelSearch(isInternational.value)
    // A night that has begun was meant only by whoever chose it today.
    stay.getSystemTime(Date, DatedOn === currentDay() ? -1 : 0)
    save()
  }

  /** Whichever search was saved last, domestic or abroad, is the current one. */
  function save(): void {
    const search = formFields(getHotelSearch(isInternational.value), stay.Date.value, isInternational.value)
    change({ ...search, ...page.ignoresPrices && { Price: [], Stars: [] } })
    changeSettings({ isInternationalHotel: isInternational.value })
  }

  // ---- destination

  const getDest = () => navigateTo('/pages/product3.0/hotel/destination/city', { isInternational: Number(isInternational.value) })

  /** What no row shows is not searched under. */
  const chosenApplication = () => (page.isTravelBussiness() && !page.hidesApplication?.() && state.processInstanceId) || ''

  function getBusiness() {
    if (!search.value.CityId) return Toast('请先选择城市')
    // The page of keywords is for the current search, and books hotels at once.
    save()
    beginTrip(underApplication(chosenApplication()), () =>
      navigateTo('/pages/product3.0/hotel/business/business', { isInternational: Number(isInternational.value) }))
  }

  const clearBusiness = () => change({ IndexKey: noKeyword })

  function updateIndexKey({ businessDistrictCode: Id, businessDistrictName: Name }: BusinessDistrict) {
    change({ IndexKey: { Id, Name } })
    timers.after(500, toHotelList)
  }

  const place = () => {
    const { CityId, DestId, IndexKey } = search.value
    return [CityId, DestId || CityId, IndexKey?.Id].join()
  }

  const late = lateAnswers()

  /** Sets the destination to the phone's location. A failure is shown only if the member asked for it. */
  async function postion(isAsked = false) {
    if (state.isLocating) return
    state.isLocating = true
    const { isUntouched } = late.begin(productTypeConfig.hotel)
    const before = place()
    try {
      const city = await getCurrentCity(productTypeConfig.hotel)
      // An application may have filled the search in the meantime, or a search may have begun, which may wait for just this.
      if (place() !== before || ((!isSearching || search.value.CityId) && !isUntouched())) return
      const found = fieldsAroundPhone(city)
      if (isAsked) searchPicked(found)
      else changeHotelSearch(found)
      page.located?.()
    }
    catch (error) {
      const isDenied = error === undefined || isPositionDenied(error)
      if (isAsked && error !== undefined && (page.tellsDenial || !isDenied)) Toast('定位失败,请手动选择')
      if (!isDenied) page.notLocated?.()
    }
    finally {
      state.isLocating = false
    }
  }

  // ---- the search

  let isSearching = false
  const isLeft = () => currentPage() !== home

  /** Opens the list, or the page of one hotel in the country. */
  async function toHotelList(hotelId?: number) {
    const { isMidnight, simpleDate: [start, end] } = stay.stay.value!
    if (isSearching || isLeft()) return
    if (!isMidnight && start === end) return Toast('当天往返的出差行程无法预订酒店')
    const application = chosenApplication()
    isSearching = true
    await whileSearching(home, async () => {
      await new Promise<void>(resolve => timers.after(200, resolve))
      await toList(application, hotelId)
    }).finally(() => (isSearching = false))
  }

  async function toList(ProcessInstanceId: string, hotelId?: number) {
    const { CityId, CityName = '' } = search.value
    const isBusiness = page.isTravelBussiness() === 1
    if (isLeft()) return
    if (!CityId) return Toast('请选择目的地')
    if (isBusiness && !await checkNeedBindALiPay()) return
    changeSettings(settings => void Object.assign(settings, noFilters))
    save()

    const { redirectUrl } = getBookingListUrl(productTypeConfig.hotel, isInternational.value, 0, '', 0, hotelId)
    if (!redirectUrl) return
    const [TravelDate, BackDate] = stay.Date.value
    const wanted = {
      ProductType: productTypeConfig.hotel,
      IsInternational: isInternational.value,
      TravelDate,
      BackDate,
      OrgCity: CityName,
      DstCity: CityName,
    }
    if (isBusiness && page.checkTravelForm && !await page.checkTravelForm(wanted, ProcessInstanceId) || isLeft()) return
    beginTrip({ ProcessInstanceId }, () => checkLogin(redirectUrl))
  }

  return {
    ...toRefs(state),
    ...stay,
    isInternational,
    search,
    reloadParam,
    getDest,
    getBusiness,
    clearBusiness,
    updateIndexKey,
    postion,
    PriceAndStarText: computed(() => priceAndStarText(search.value, isInternational.value)),
    /** The popup has no price choice, so any earlier price is cleared. */
    savePriceAndStar: (Stars: number[]) => change({ Stars, Price: [] }),
    ResetPriceAndStar: () => change({ Stars: [], Price: [0, 0] }),
    setInternationalRoomPerson: (rooms: NonNullable<HotelSearchData['rooms']>) => change({ rooms }),
    toHotelList,
  }
}
