import { reactive, toRef, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import type { Envelope } from '@/common/endpoint'
import { GetTravelArea, type TravelArea, type TravelPlace } from '@/common/endpoints/applications/applications'
import { currentDay } from '@/common/calendar/date'
import { hotelPlace } from '@/common/hotel/place'
import { getHotelSearch } from '@/common/hotel/search'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { pick } from '@/common/utils/pick'
import { isSearchInUse, type LateAnswer, lateAnswers } from './lateAnswers'

/** A city or an airport. */
export interface FlightPlace {
  airCode?: string
  airName?: string
  cityId?: number
  cityName?: string
  international?: boolean
  isAirport?: boolean
}

/** A city or a station. */
export interface TrainPlace {
  type?: 'city' | 'station'
  isStation?: boolean
  CityId?: number
  id?: number
  cityName?: string
  name?: string
  szm?: string
  DepartStationList?: string[]
  ArriveStationList?: string[]
}

/** The settings fields of departure and arrival. */
export const flightPlaceFields = (isInternational: boolean) => isInternational
  ? ['depAddressDataInternational', 'arrAddressDataInternational'] as const
  : ['depAddressData', 'arrAddressData'] as const

declare module '@/common/settings' {
  interface Settings {
    depAddressData?: FlightPlace
    arrAddressData?: FlightPlace
    depAddressDataInternational?: FlightPlace
    arrAddressDataInternational?: FlightPlace
    tapDepat?: TrainPlace
    tapArrive?: TrainPlace
  }
}

/** The hooks that a search page gives to the mixin; each product loads in its own way. */
export interface BookingSearchPage {
  productType: number
  /** Its one pair of flight places is also for flights abroad. */
  hasOneSide?: boolean
  loadDate?(): void
  loadParam?(): void
  checkDate?(): void
  loadDest?(): void
  getDate?(): void
  /** A flight search abroad was filled. */
  openAbroad?(): void
}

const { hotel, flight, train } = productTypeConfig

/** Fills a search page from the chosen travel application, else with the page's own search. */
export function bookingSearchMixin(page: BookingSearchPage) {
  const form = usePage()
  const state = reactive({
    isLoaded: false,
    isPlatformDistribution: 0 as number | string,
    isApp: false,
    /** 1 business, 0 private */
    IsTravelBussiness: toRef(useTrip(), 'bookingMethod'),
  })
  const late = lateAnswers()
  /** The application that came with the page, once it has filled the search, or he has picked other places. */
  let filledFrom: string | undefined = draft('filledFrom', () => asked && !asked.answer.isUntouched() ? asked.OrderNo : filledFrom)()
  let asked: { OrderNo: string, answer: LateAnswer } | undefined
  const filledBefore = filledFrom

  onLoad(() => {
    state.isPlatformDistribution = GetSettings().RefId || 0
    state.isApp = true
  })

  function defaultLoadParam(productType: number) {
    if (productType === hotel) page.loadDate?.()
    if (productType === flight) page.checkDate?.()
    if (productType === train) page.getDate?.()
    if (productType !== flight) page.loadParam?.()
    state.isLoaded = true
  }

  async function getAreaByProcessInstanceCode(productType: number) {
    const OrderNo = GetSettings().ProcessInstanceId
    late.drop()
    // After a reload the search is as the user has left it.
    if (!OrderNo || OrderNo === filledBefore) return defaultLoadParam(productType)
    asked = { OrderNo, answer: late.begin(productType) }
    const filling = await fillFromApplication(asked.answer, productType, OrderNo, page.hasOneSide)
    if (!filling) return
    asked = undefined
    if (filling.refusal === undefined) filledFrom = OrderNo
    if (!isSearchInUse(form)) {
      if (filling.isAbroad) page.openAbroad?.()
      if (filling.isAbroad !== undefined && productType === flight) page.loadDest?.()
      defaultLoadParam(productType)
    }
    state.isLoaded = true
  }

  return {
    ...toRefs(state),
    defaultLoadParam,
    getAreaByProcessInstanceCode,
  }
}

interface Filling {
  /** Null when no reply came. */
  refusal?: Envelope | null
  /** The search has been filled, and leads there. */
  isAbroad?: boolean
}

/**
 * The places and days of a travel application become the search. What the user has picked meanwhile, or gone on with, stands; nothing
 * comes back where the form no longer waits for them.
 */
export async function fillFromApplication(
  { isDue, isUntouched, hasOwnDays }: LateAnswer,
  ProductType: number,
  OrderNo: string,
  hasOneSide = false,
): Promise<Filling | undefined> {
  const reply = await ask(GetTravelArea, { ProductType, OrderNo, RowNumber: '' })
  if (!isDue()) return
  if (!isUntouched()) return {}
  if (!GetResultState(reply)) return { refusal: reply ?? null }
  return { isAbroad: keepArea(ProductType, reply!.Result, hasOneSide, hasOwnDays()) }
}

/** Makes them the stored search, and tells whether that leads abroad; undefined when there is nothing for the product. */
function keepArea(productType: number, area: TravelArea, hasOneSide: boolean, hasOwnDays: boolean): boolean | undefined {
  const { departResponse, arriveResponse, departTime, arriveTime } = area
  const isAbroad = productType !== train
    && [productType === flight && departResponse, arriveResponse].some(place => place && place.IsInternational)
  if (productType === hotel && arriveResponse) {
    const { Value, CityName: Name } = arriveResponse
    const stay = { Date: [departTime, arriveTime].filter(day => !!day), DatedOn: currentDay() }
    const days = hasOwnDays ? pick(getHotelSearch(GetSettings().isInternationalHotel), ['Date', 'DatedOn']) : stay
    const search = { ...hotelPlace({ city: { Value, Name } }), ...days }
    changeSettings({ [isAbroad ? 'internationalHotelSearchData' : 'HotelSearchData']: search, isInternationalHotel: isAbroad })
  }
  else if (productType === flight) {
    const [from, to] = flightPlaceFields(!hasOneSide && isAbroad)
    changeSettings({
      [from]: flightPlace(departResponse),
      [to]: flightPlace(arriveResponse),
      ...!hasOwnDays && { DepartDateFlightJson: { fulldate: departTime }, backDepartDateFlightJson: { fulldate: arriveTime } },
    })
  }
  else if (productType === train) {
    changeSettings({
      tapDepat: trainPlace(departResponse),
      tapArrive: trainPlace(arriveResponse),
      ...!hasOwnDays && { DepartDateTrainJson: { fulldate: departTime } },
    })
  }
  else return undefined
  return isAbroad
}

function flightPlace(city?: TravelPlace): FlightPlace {
  return city
    ? { airCode: city.Value, airName: city.Name, cityId: city.CityId, cityName: city.CityName, international: city.IsInternational }
    : {}
}

function trainPlace(city?: TravelPlace): TrainPlace {
  return city
    ? {
        type: 'city',
        isStation: false,
        CityId: city.MatchCityId,
        id: city.CityId,
        cityName: city.CityName,
        name: city.Name,
        szm: city.Value,
      }
    : {}
}
