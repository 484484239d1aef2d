import { computed, reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { asDay, currentTime, dateHelper } from '@/common/calendar/date'
import { GetCommonCurrentLocation } from '@/common/endpoints/cities/location'
import {
  GetFlightRecommendByLocation,
  privateRecommendHotelsApi,
  type RecommendedFlight,
  type RecommendedHotel,
} from '@/common/endpoints/home/recommendations'
import { inform } from '@/common/feedback'
import { openedHotel } from '@/common/hotel/openHotel'
import { cityOf, hotelPlace } from '@/common/hotel/place'
import { changeHotelSearch } from '@/common/hotel/search'
import { convertPosition, getCurrentLocation, type MapPoint } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $request, ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, searchAnew } from '@/common/settings'
import { openedFlight } from '@/mixins/flight/handOver'

const fromHere = { 'from-private-recommend': 'true' }
const inDays = (days: number) => dateHelper.add(currentTime(), days)

/** Cheap flights and hotels near the phone. */
export function privateOffers() {
  const state = reactive({
    recommendHotels: [] as RecommendedHotel[],
    recommendFlights: [] as RecommendedFlight[],
    isLoading: true,
    cityName: '',
  })
  let isInitialized = false

  /** Loads once; without a position it tries again the next time. */
  async function load() {
    if (isInitialized) return
    isInitialized = true
    const position = GetSettings().isLogin && await getCurrentLocation().then(convertPosition).catch(() => undefined)
    if (position) await Promise.all([getHotels, getFlights, getPlace].map(get => get(position).catch(tellRefusal)))
    isInitialized = !!position
    state.isLoading = false
  }

  async function getHotels({ Latitude: latitude, Longitude: longitude }: MapPoint) {
    const where = { poiType: 'gcj02', latitude, longitude, radius: 300 }
    const params = { ...where, limitNum: 10, checkInTime: inDays(3), departureTime: inDays(7), recommendType: 1 }
    state.recommendHotels = (await $request({ apiName: privateRecommendHotelsApi, params })).data ?? []
  }

  async function getFlights({ Latitude, Longitude }: MapPoint) {
    const reply = await $request({ apiName: GetFlightRecommendByLocation, params: { Latitude, Longitude } })
    state.recommendFlights = reply.FlightRecommendList ?? []
  }

  async function getPlace({ Latitude: CurrentLat, Longitude: CurrentLon }: MapPoint) {
    const reply = await ask(GetCommonCurrentLocation, { CoordType: 'gcj02', CurrentLat, CurrentLon, ProductType: productTypeConfig.hotel })
    if (!reply) return
    if (!GetResultState(reply)) return void inform(reply.Msg ?? '')
    const { CityId, CityName } = reply.Result
    state.cityName = CityName
    if (CityId) changeSettings({ HotelSearchDataTemp: hotelPlace({ city: cityOf(CityId, CityName) }) })
  }

  function openHotel({ hotelId, hotelName, logo, saleDate }: RecommendedHotel) {
    searchAnew()
    changeHotelSearch({ Date: [asDay(saleDate), dateHelper.add(saleDate, 1)] })
    const row = { HotelId: hotelId, HotelName: hotelName, ImageSrc: logo }
    openedHotel.give({ row }, () => navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: hotelId }))
  }

  function openFlight({ FlightNum: FlightNo, FlightDepartureTime: DepartDate, ...flight }: RecommendedFlight) {
    const { ArriveAirportCode, DepartAirportCode, RedisKey } = flight
    const privateAtHome = { IsInternational: false, IsTravelBussiness: 0 }
    const params = { FlightNo, ArriveAirportCode, DepartAirportCode, DepartDate, RedisKey, ...privateAtHome }
    openedFlight.give({ params }, () => navigateTo('/pages/product2.0/flight/detail/detail'))
  }

  return reactive({
    ...toRefs(state),
    /** All flights share one cell. */
    cellCount: computed(() => state.recommendHotels.length + Math.sign(state.recommendFlights.length)),
    load,
    openHotel,
    openFlight,
    openLine: (productType: number) => navigateTo('/pages/product2.0/lineIndex', { productType, ...fromHere }),
    /** In the city where he is. */
    openMoreHotels() {
      searchAnew()
      navigateTo('/pages/product3.0/hotel/list/list', fromHere)
    },
  })
}
