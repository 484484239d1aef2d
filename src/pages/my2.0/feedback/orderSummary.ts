import { timesWithWords } from '@/common/calendar/date'
import { flightOrderDetailV3 } from '@/common/endpoints/flight/order'
import type { FlightSegments } from '@/common/endpoints/flight/segments'
import { hotelOrderDetailForApp } from '@/common/endpoints/hotel/orderDetail'
import type { OrderDetailParams } from '@/common/endpoints/orders/detail'
import { trainOrderInfo } from '@/common/endpoints/train/order'
import { $request } from '@/common/request'

export interface ProductInfo {
  name: string
  extraInfo: string
  englishName?: string
  tag?: string
  /** The way back of a round trip. */
  secondName?: string
  secondExtraInfo?: string
}

const journey = (from = '', to = '', time: string | undefined, number: string): ProductInfo =>
  ({ name: `${from}→${to}`, extraInfo: `${timesWithWords('MM/DD HH:mm', [time, '出发'])} ${number}`.trim() })

function flightJourney({ DepartCityName, ArriveCityName, DepartDate, FlightList }: FlightSegments = {}) {
  const { AirlineAbbreviation = '', FlightNo = '' } = FlightList?.[0] ?? {}
  return journey(DepartCityName, ArriveCityName, DepartDate, AirlineAbbreviation + FlightNo)
}

/** The order's own page, which lies below, may be asking the same. */
const config = { notNeedAbort: true }

/** By product type: asks for an order and puts it in a few words. */
export const orderSummaries: Partial<Record<number, (params: OrderDetailParams) => Promise<ProductInfo>>> = {
  async 1(params) {
    const { Data: { HotelInfo, CheckinDate, CheckoutDate } } = await $request({ apiName: hotelOrderDetailForApp, params, config })
    const extraInfo = timesWithWords('MM月DD日', [CheckinDate, '入住'], [CheckoutDate, '离店'])
    return { name: HotelInfo.HotelName, englishName: HotelInfo.HotelEnglishName, extraInfo }
  },
  async 5(params) {
    const { Data: { TravelInfo } } = await $request({ apiName: flightOrderDetailV3, params, config })
    const back = TravelInfo?.BackFlightSegments
    const second = back?.DepartCityName && back.ArriveCityName ? flightJourney(back) : undefined
    return { ...flightJourney(TravelInfo?.FlightSegments), secondName: second?.name, secondExtraInfo: second?.extraInfo }
  },
  async 6(params) {
    const { Data: { TrainList, IsGrabOrder } } = await $request({ apiName: trainOrderInfo, params, config })
    const { DepartStationName, ArriveStationName, DepartTime, TrainNo = '' } = TrainList?.[0]?.TrainInfo ?? {}
    return { ...journey(DepartStationName, ArriveStationName, DepartTime, TrainNo), tag: IsGrabOrder ? '抢票' : undefined }
  },
}
