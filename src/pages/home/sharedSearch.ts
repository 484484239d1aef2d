import type { PageAddress } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { calendarHelper } from '@/common/calendar/calendarHelper'
import { asDay, asTime, dateHelper } from '@/common/calendar/date'
import { clampSearchDate, searchDay } from '@/common/calendar/searchDates'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import type { SharedTrip } from '@/common/endpoints/orders/shared'
import { hotelPlace } from '@/common/hotel/place'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { openedFlight } from '@/mixins/flight/handOver'
import { flightPlaceFields } from '@/mixins/search/bookingSearch'

/** Where a shared trip leads, and what the visitor is told first. */
export interface Lead {
  target: PageAddress
  message?: string
  /** Opens it with what it is to have. */
  give?(open: () => void): void
}

const { hotel, flight, train } = productTypeConfig
const expired = '此行程已过期，请重新选择'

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

const placeOf = (cityId?: string, airCode?: string, airName?: string, cityName?: string, international = false) =>
  ({ cityId: Number(cityId) || undefined, airCode, airName, cityName, international })

const leadsAbroad = ({ DepInternational, ArrivalInternational }: SharedTrip) => !!(DepInternational || ArrivalInternational)

async function flightSearch(trip: SharedTrip): Promise<Lead> {
  const days = daysOf(trip)
  const { fullDate: [first = '', second] } = calendarHelper.CheckDateValidate(dateHelper.getCurrentTime(), days, 12, false, flight)
  const isAbroad = leadsAbroad(trip)
  const [from, to] = flightPlaceFields(isAbroad)
  // The list abroad narrows the search to the airport with this code.
  const [fromCode, toCode] = isAbroad
    ? [trip.DepStationSZM, trip.ArrivalStationSZM]
    : [trip.DepartureCitySZM, trip.ArrivalCitySZM]
  changeSettings({
    [from]: placeOf(trip.DepartureCityCode, fromCode, trip.DepStationOrAirPort, trip.DepartureCityName, trip.DepInternational),
    [to]: placeOf(trip.ArrivalCityCode, toCode, trip.ArrivalStationOrAirPort, trip.ArrivalCityName, trip.ArrivalInternational),
    DepartDateFlightJson: { fulldate: first },
    backDepartDateFlightJson: { fulldate: second },
  })
  const target = isAbroad ? '/pages/product2.0/national_flight/list/list' : '/pages/product3.0/flight/list?lineType=0'
  return first > (days[0] ?? '') ? { target, message: expired } : findFlight(trip, first, target)
}

async function findFlight(trip: SharedTrip, DepartDate: string, list: PageAddress): Promise<Lead> {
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
  if (!GetResultState(reply)) return { target: list, message: refusalText(reply ?? null) }
  const { FlightList, RedisKey } = reply?.FlightResponse ?? {}
  const found = FlightList?.find(({ FlightNo }) => FlightNo === trip.ResourceCode)
  if (!found) return { target: leadsAbroad(trip) ? list : '/pages/product2.0/lineIndex?productType=5' }

  const { FlightNo, ArriveAirportCode, DepartAirportCode, FlightCode, ShareFlightNo } = found
  const own = { FlightNo, ArriveAirportCode, DepartAirportCode, FlightCode, ShareFlightNo }
  const params = { ...own, DepartDate, RedisKey, IsInternational: leadsAbroad(trip), ReturnDate: '' }
  return { target: '/pages/product2.0/flight/detail/detail?lineType=0', give: open => openedFlight.give({ params }, open) }
}

/** Who opens a trip that has left gets the trains of its route, on the first day that can be booked. */
function trainSearch(trip: SharedTrip): Lead {
  const now = dateHelper.getCurrentTime()
  const departs = asTime(trip.DepartureDate)
  const cityPlace = (name?: string, szm?: string) => ({ type: 'city' as const, name, cityName: name, szm })
  changeSettings({
    tapDepat: cityPlace(trip.DepartureCityName, trip.DepartureCitySZM),
    tapArrive: cityPlace(trip.ArrivalCityName, trip.ArrivalCitySZM),
    DepartDateTrainJson: searchDay(clampSearchDate(trip.DepartureDate, now)),
    TrainTypeIndex: false,
  })
  if (departs.isBefore(now, 'day')) return { target: '/pages/product2.0/train/list/list' }
  const departTime = departs.format('YYYY-MM-DD HH:mm:ss')
  const query = { trainid: trip.ResourceCode, departId: trip.DepStationCode, arriveId: trip.ArrivalStationCode, departTime }
  return { target: withQuery('/pages/product2.0/train/detail/detail', query) }
}

/** By product type: stores the search for the same hotel, flight or train. */
export const sharedSearches = { [hotel]: hotelSearch, [flight]: flightSearch, [train]: trainSearch }
