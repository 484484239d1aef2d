import { reactive, toRef, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, onUnload, type OpenPage, pages, usePage } from '@/kit/page'
import { GetTravelArea, type TravelArea, type TravelPlace } from '@/common/endpoints/applications/applications'
import { currentDay } from '@/common/calendar/date'
import { hotelPlace } from '@/common/hotel/place'
import { productTypeConfig } from '@/common/products'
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

const searched = new WeakSet<OpenPage>()

/** From the tap until the list is open. */
export function whileSearching<Result>(form: OpenPage, search: () => Promise<Result>) {
  searched.add(form)
  return search().finally(() => searched.delete(form))
}

/** Whether he has left the form, or gone on with the search as it was: the pages over it read it, and a late answer must leave it alone. */
export const isSearchInUse = (form: OpenPage) =>
  searched.has(form)
  || !pages.includes(form)
  || pages.slice(pages.indexOf(form) + 1).some(({ settings }) => settings.isOfTrip && !settings.isPicker)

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
  let latest = 0
  /** The application that came with the page, once it has filled the search. */
  let filledFrom: string | undefined = draft('filledFrom', () => filledFrom)()
  const filledBefore = filledFrom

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

  async function getAreaByProcessInstanceCode(productType: number) {
    const OrderNo = GetSettings().ProcessInstanceId
    const run = ++latest
    // After a reload the search is as the user has left it.
    if (!OrderNo || OrderNo === filledBefore) return defaultLoadParam(productType)
    const places = pickedPlaces(productType)
    const reply = await askForArea(productType, OrderNo)
    if (run !== latest) return
    if (GetResultState(reply)) filledFrom = OrderNo
    if (isSearchInUse(form)) return void (state.isLoaded = true)
    // What the user has picked meanwhile stands.
    if (GetResultState(reply) && pickedPlaces(productType) === places) showArea(productType, reply!.Result)
    else defaultLoadParam(productType)
    state.isLoaded = true
  }

  function showArea(productType: number, area: TravelArea) {
    const isAbroad = keepArea(productType, area, page.hasOneSide)
    if (isAbroad === undefined) return
    if (isAbroad) page.openAbroad?.()
    if (productType === flight) page.loadDest?.()
    defaultLoadParam(productType)
  }

  return {
    ...toRefs(state),
    defaultLoadParam,
    getAreaByProcessInstanceCode,
  }
}

/** Of flights and trains: a hotel's city changes by itself while the phone is located. */
export function pickedPlaces(productType: number) {
  const settings = GetSettings()
  const fields = productType === train ? ['tapDepat', 'tapArrive'] as const : [...flightPlaceFields(false), ...flightPlaceFields(true)]
  return JSON.stringify(fields.map(field => settings[field] ?? null))
}

/** The places and days of a travel application. */
export const askForArea = (ProductType: number, OrderNo: string) => ask(GetTravelArea, { ProductType, OrderNo, RowNumber: '' })

/** Makes them the stored search, and tells whether that leads abroad; undefined when there is nothing for the product. */
export function keepArea(productType: number, area: TravelArea, hasOneSide = false): boolean | undefined {
  const { departResponse, arriveResponse, departTime, arriveTime } = area
  const isAbroad = productType !== train
    && [productType === flight && departResponse, arriveResponse].some(place => place && place.IsInternational)
  if (productType === hotel && arriveResponse) {
    const { Value, CityName: Name } = arriveResponse
    const Date = departTime ? [departTime, ...(arriveTime ? [arriveTime] : [])] : []
    const search = { ...hotelPlace({ city: { Value, Name } }), Date, DatedOn: currentDay() }
    changeSettings({ [isAbroad ? 'internationalHotelSearchData' : 'HotelSearchData']: search, isInternationalHotel: isAbroad })
  }
  else if (productType === flight) {
    const [from, to] = flightPlaceFields(!hasOneSide && isAbroad)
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
