import { reactive, toRef, toRefs } from 'vue'
import { onLoad, onUnload } from '@/kit/page'
import { GetTravelArea, type TravelArea, type TravelPlace } from '@/common/endpoints/applications/applications'
import { currentDay } from '@/common/calendar/date'
import { hotelPlace } from '@/common/hotel/place'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'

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
    /** The new destination of a booked train. */
    Train_ChangeArrive?: TrainPlace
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
  /** Shows a travel application, and loads the search by itself. `isAbroad`: it is the search abroad that was filled. */
  setApplyShowData?(productType: number, isAbroad: boolean): void
  /** A flight search abroad was filled. */
  openAbroad?(): void
}

const { hotel, flight, train } = productTypeConfig

/** Fills a search page from the chosen travel application, else with the page's own search. */
export function bookingSearchMixin(page: BookingSearchPage) {
  const state = reactive({
    isLoaded: false,
    isPlatformDistribution: 0 as number | string,
    isApp: false,
    /** 1 business, 0 private */
    IsTravelBussiness: toRef(useTrip(), 'bookingMethod'),
    /** First and last day, "YYYY-MM-DD" */
    Date: [] as string[],
  })
  let latest = 0

  onLoad(() => {
    state.isPlatformDistribution = GetSettings().RefId || 0
    state.isApp = true
  })
  onUnload(() => latest++)

  function defaultLoadParam(productType: number) {
    if (productType === hotel) page.loadDate?.()
    if (productType === flight) page.checkDate?.()
    if (productType === train) page.getDate?.()
    if (productType !== flight) page.loadParam?.()
    state.isLoaded = true
  }

  /** False when the application's places did not load; nothing when another has taken over. */
  async function getAreaByProcessInstanceCode(
    productType: number,
    _ignored?: unknown,
    processInstanceId?: string,
  ): Promise<boolean | undefined> {
    const settings = GetSettings()
    const OrderNo = processInstanceId || settings.ProcessInstanceId
    const run = ++latest
    if (!OrderNo) return void defaultLoadParam(productType)
    const params = { ProductType: productType, OrderNo, RowNumber: settings.ProcessInstanceRowNumber ?? '' }
    // A caller that names an application has covered the page with the overlay.
    const reply = await ask(GetTravelArea, params, { hideLoading: processInstanceId !== undefined })
    if (run !== latest) return
    if (GetResultState(reply)) showArea(productType, reply!.Result)
    else if (!page.setApplyShowData) defaultLoadParam(productType)
    else tellRefusal(reply ?? null)
    state.isLoaded = true
    return GetResultState(reply)
  }

  function showArea(productType: number, area: TravelArea) {
    if (!keepArea(productType, area)) return
    if (page.setApplyShowData) return page.setApplyShowData(productType, isAbroad(productType, area))
    if (isAbroad(productType, area)) page.openAbroad?.()
    if (productType === flight) page.loadDest?.()
    defaultLoadParam(productType)
  }

  /** Makes the application's places and days the stored search; false when it has nothing for the product. */
  function keepArea(productType: number, area: TravelArea): boolean {
    const { departResponse, arriveResponse, departTime, arriveTime } = area
    if (productType === hotel && arriveResponse) {
      const { Value, CityName: Name, IsInternational } = arriveResponse
      state.Date = departTime ? [departTime, ...(arriveTime ? [arriveTime] : [])] : []
      const search = { ...hotelPlace({ city: { Value, Name } }), Date: state.Date, DatedOn: currentDay() }
      changeSettings({
        [IsInternational ? 'internationalHotelSearchData' : 'HotelSearchData']: search,
        isInternationalHotel: IsInternational,
      })
    }
    else if (productType === flight) {
      const [from, to] = flightPlaceFields(!page.hasOneSide && isAbroad(productType, area))
      changeSettings({
        [from]: flightPlace(departResponse),
        [to]: flightPlace(arriveResponse),
        DepartDateFlightJson: { fulldate: departTime },
        backDepartDateFlightJson: { fulldate: arriveTime },
      })
    }
    else if (productType === train) {
      changeSettings({
        tapDepat: trainPlace(departResponse),
        tapArrive: trainPlace(arriveResponse),
        DepartDateTrainJson: { fulldate: departTime },
      })
    }
    else return false
    return true
  }

  return {
    ...toRefs(state),
    defaultLoadParam,
    getAreaByProcessInstanceCode,
  }
}

const isAbroad = (productType: number, { departResponse, arriveResponse }: TravelArea) =>
  productType !== train && [productType === flight && departResponse, arriveResponse].some(place => place && place.IsInternational)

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
