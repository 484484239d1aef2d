import { navigateTo } from '@/kit/page'
import { getBusinessCanUsed } from '@/common/members/bookingPermission'
import { asDay, dateHelper } from '@/common/calendar/date'
import { hasPassed } from '@/common/calendar/dateRange'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { timeOfDay, toCommonCarPlace } from '@/common/travel/frequentlyUsed'
import { bookedRoom, hotelOrderForm } from '@/common/hotel/orderHandOver'
import { getHotelSearch } from '@/common/hotel/search'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, isBusinessBooking, searchAnew } from '@/common/settings'
import { beginTrip, underApplication } from '@/common/trip'
import { rideTo } from '@/mixins/car/rideTo'
import { chosenFlights } from '@/mixins/flight/handOver'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import type { FlightPlace } from '@/mixins/search/bookingSearch'
import { stationPlace } from '@/mixins/search/trainRoute'
import { bookedTrain, trainOrderForm } from '@/mixins/train/handOver'

interface QuickBooking {
  isInternational?: boolean
  /** For the days of the last search. */
  isUseCacheDate?: boolean
  /** Of a flight. */
  startDate?: string
  /** The travel application that the page has chosen. */
  processInstanceId?: string
}

const { hotel, flight, train, car } = productTypeConfig

const forms: Record<number, (item: FrequentlyUsedItem, booking: QuickBooking) => unknown> = {
  [hotel]: bookHotel,
  [flight]: bookFlight,
  [train]: bookTrain,
  [car]: item => rideTo(toCommonCarPlace(item)),
}

/** Opens the order form for what the member has booked before, without search, list and detail. */
export async function handleBtnBook(item: FrequentlyUsedItem, booking: QuickBooking = {}) {
  if (isBusinessBooking() && !await aliPayBindCheckMixin().checkNeedBindALiPay()) return
  if (!getBusinessCanUsed(item.productType, booking.isInternational)) return
  // The page from which he books keeps its own.
  searchAnew()
  return beginTrip(underApplication(booking.processInstanceId), () => forms[item.productType]?.(item, booking))
}

/** A hotel for tonight, a journey for tomorrow. */
export const bookFrequentlyUsed = (item: FrequentlyUsedItem) => handleBtnBook(item, { startDate: dayAfter(today()) })

const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')
const dayAfter = (day: string) => dateHelper.add(day, 1)
/** The day, or today if that has passed or there is none. */
const fromToday = (day?: string) => asDay(day) > today() ? asDay(day) : today()

function bookHotel(item: FrequentlyUsedItem, { isUseCacheDate }: QuickBooking) {
  const { Date } = getHotelSearch(GetSettings().isInternationalHotel)
  const [first, last] = (isUseCacheDate && Date) || []
  const ArrivalDate = first && !hasPassed(first, false) ? asDay(first) : today()
  const DepartureDate = asDay(last) > ArrivalDate ? asDay(last) : dayAfter(ArrivalDate)
  const { arrivalCity: Id = '', arrivalCityName: CityName = '', mainKey: HotelId, productName: HotelName } = item
  const room = { ArrivalDate, DepartureDate, CityName, City: { Id, Name: CityName }, HotelId, HotelName }
  bookedRoom.give(room, () => navigateTo(hotelOrderForm, { hotelId: item.mainKey, bookType: 1 }))
}

/** The entry's code is that of its airport, so the search must not call it the whole city, nor ask for its terminal. */
const flightPlace = (cityId = '', cityName = '', airCode = '', airport = ''): FlightPlace =>
  ({ cityId: Number(cityId), cityName, airName: (airport || cityName).replace(/T\d\w*$/, ''), airCode, isAirport: !!airport })

function bookFlight(item: FrequentlyUsedItem, { startDate }: QuickBooking) {
  const { DepartDateFlightJson } = GetSettings()
  const { departureCityName = '', arrivalCityName = '' } = item
  const DepartDate = fromToday(startDate || DepartDateFlightJson?.fulldate)
  changeSettings({
    depAddressData: flightPlace(item.departureCity, departureCityName, item.departureCode, item.departureInfo),
    arrAddressData: flightPlace(item.arrivalCity, arrivalCityName, item.arrivalCode, item.arrivalInfo),
  })
  chosenFlights.give({
    out: { OrgCity: departureCityName, DstCity: arrivalCityName, DepartDate },
    often: { ...item, departureDateFull: DepartDate, arrivalDateFull: dayAfter(DepartDate) },
  }, () => navigateTo('/pages/product3.0/flight/writeOrder/writeOrder', { lineType: 0, bookType: 1 }))
}

function bookTrain(entry: FrequentlyUsedItem, { isUseCacheDate }: QuickBooking) {
  const item = { ...entry, departureDate: timeOfDay(entry.departureDate), arrivalDate: timeOfDay(entry.arrivalDate) }
  const { departureCityName, arrivalCityName, departureCode, arrivalCode } = item
  const DepartDate = isUseCacheDate ? fromToday(GetSettings().DepartDateTrainJson?.fulldate) : dayAfter(today())
  changeSettings({
    // The form looks for other trains on this route.
    tapDepat: { ...stationPlace(item.departureInfo ?? '', departureCode, departureCityName), CityId: Number(item.departureCity) },
    tapArrive: { ...stationPlace(item.arrivalInfo ?? '', arrivalCode, arrivalCityName), CityId: Number(item.arrivalCity) },
  })
  bookedTrain.give({
    legs: [{ DepCode: departureCode, ArrCode: arrivalCode, DepDate: `${DepartDate} ${item.departureDate}`, TrainId: item.mainKey }],
    heads: [trainDetail(item, DepartDate)],
  }, () => navigateTo(trainOrderForm, { bookType: 1 }))
}

/** Of a travel time such as "1天5小时18分". */
function minutesOf(time = '') {
  const count = (unit: string) => Number(time.match(`(\\d+)${unit}`)?.[1] ?? 0)
  return (count('天') * 24 + count('小?时')) * 60 + count('分')
}

function trainDetail(item: FrequentlyUsedItem, DepartDate: string) {
  const monthAndDay = (day: string) => dateHelper.formatDateTime(day, 'MM月DD日')
  const weekday = (day: string) => dateHelper.getWeek(day, today())
  const arrivalDay = dateHelper.add(`${DepartDate} ${item.departureDate}`, minutesOf(item.requiredTime), 'minute')
  return {
    TrainNo: item.mainKey,
    LastTime: item.requiredTime,
    DepartDate,
    DepartTimeMD: monthAndDay(DepartDate),
    DepartTimeWeek: weekday(DepartDate),
    DepartTimeHM: item.departureDate,
    DepartStationName: item.departureInfo,
    DepartStationCode: item.departureCode,
    ArriveTimeMD: monthAndDay(arrivalDay),
    ArriveTimeWeek: weekday(arrivalDay),
    ArriveTimeHM: item.arrivalDate,
    ArriveStationName: item.arrivalInfo,
    ArriveStationCode: item.arrivalCode,
    seatName: '',
    price: '',
  }
}
