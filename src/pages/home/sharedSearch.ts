import type { PageAddress } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { calendarHelper } from '@/common/calendar/calendarHelper'
import { asDay, asTime, dateHelper } from '@/common/calendar/date'
import { searchDay } from '@/common/calendar/searchDates'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import type { SharedTrip } from '@/common/endpoints/orders/shared'
import { hotelPlace } from '@/common/hotel/place'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { openedFlight } from '@/mixins/flight/handOver'

/** Where a shared trip leads, and what the visitor is told first. */
export interface Lead {
  target: PageAddress
  message?: string
  /** Opens it with what it is to have. */
  give?(open: () => void): void
}

const { hotel, flight, train } = productTypeConfig
const expired = '此行程已过期，请重新选择'
const flightList = '/pages/product3.0/flight/list?lineType=0'

const daysOf = ({ DepartureDate, ArrivalDate }: SharedTrip) =>
  [DepartureDate, ArrivalDate].filter(Boolean).map(asDay)

function hotelSearch(trip: SharedTrip): Lead {
  const days = daysOf(trip)
  const { fullDate } = calendarHelper.CheckDateValidate(dateHelper.getCurrentTime(), days, 3, false, hotel)
  const isExpired = fullDate[0] !== days[0]
  const { DepartureCityName: Name = '', DepartureCityCode: Value = '', ResourceCode: Hid } = trip
  changeSettings({ HotelSearchData: { ...hotelPlace({ city: { Value, Name } }), Date: isExpired ? fullDate : days } })
  return { target: withQuery('/pages/product3.0/hotel/detail/detail', { Hid }), message: isExpired ? expired : undefined }
}

const placeOf = (cityId?: string, airCode?: string, airName?: string, cityName?: string) =>
  ({ cityId: Number(cityId) || undefined, airCode, airName, cityName })

async function flightSearch(trip: SharedTrip): Promise<Lead> {
  const days = daysOf(trip)
  const { fullDate: [first = '', second] } = calendarHelper.CheckDateValidate(dateHelper.getCurrentTime(), days, 12, false, flight)
  changeSettings({
    depAddressData: placeOf(trip.DepartureCityCode, trip.DepartureCitySZM, trip.DepStationOrAirPort, trip.DepartureCityName),
    arrAddressData: placeOf(trip.ArrivalCityCode, trip.ArrivalCitySZM, trip.ArrivalStationOrAirPort, trip.ArrivalCityName),
    DepartDateFlightJson: { fulldate: first },
    backDepartDateFlightJson: { fulldate: second },
  })
  return first > (days[0] ?? '') ? { target: flightList, message: expired } : findFlight(trip, first)
}

async function findFlight(trip: SharedTrip, DepartDate: string): Promise<Lead> {
  const search = {
    DepartDate,
    DepartAirportCode: trip.DepStationSZM,
    DepartAirportName: trip.DepartureCityName,
    DepartCityId: trip.DepartureCityCode,
    ArriveAirportCode: trip.ArrivalStationSZM,
    ArriveAirportName: trip.ArriveCityName,
    ArriveCityId: trip.ArriveCityCode,
    ArriveTime: '',
  }
  const reply = await ask(GetFlightListV2, search)
  if (!GetResultState(reply)) return { target: flightList, message: refusalText(reply ?? null) }
  const { FlightList, RedisKey } = reply?.FlightResponse ?? {}
  const found = FlightList?.find(({ FlightNo }) => FlightNo === trip.ResourceCode)
  if (!found) return { target: '/pages/product2.0/lineIndex?productType=5' }

  const { FlightNo, ArriveAirportCode, DepartAirportCode, FlightCode, ShareFlightNo } = found
  const own = { FlightNo, ArriveAirportCode, DepartAirportCode, FlightCode, ShareFlightNo }
  const IsInternational = !!(trip.DepInternational || trip.ArrivalInternational)
  const params = { ...own, DepartDate, RedisKey, IsInternational, ReturnDate: '' }
  return { target: '/pages/product2.0/flight/detail/detail?lineType=0', give: open => openedFlight.give({ params }, open) }
}

function trainSearch(trip: SharedTrip): Lead {
  const departs = asTime(trip.DepartureDate)
  if (departs.isBefore(dateHelper.getCurrentTime(), 'day')) return { target: '/pages/product2.0/train/list/list' }
  const departTime = departs.format('YYYY-MM-DD HH:mm:ss')
  const cityPlace = (name?: string, szm?: string) => ({ type: 'city' as const, name, cityName: name, szm })
  changeSettings({
    tapDepat: cityPlace(trip.DepartureCityName, trip.DepartureCitySZM),
    tapArrive: cityPlace(trip.ArrivalCityName, trip.ArrivalCitySZM),
    DepartDateTrainJson: searchDay(asDay(departTime)),
  })
  const query = { trainid: trip.ResourceCode, departId: trip.DepStationCode, arriveId: trip.ArrivalStationCode, departTime }
  return { target: withQuery('/pages/product2.0/train/detail/detail', query) }
}

/** By product type: stores the search for the same hotel, flight or train. */
export const sharedSearches = { [hotel]: hotelSearch, [flight]: flightSearch, [train]: trainSearch }
