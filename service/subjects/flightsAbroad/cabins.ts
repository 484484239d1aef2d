import type { Cabin, FlightSeatListParams, TripInfo } from '../../../src/common/endpoints/flight/cabins'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { flyingText } from '../flightOrders/product'
import { chainOf } from '../flightOrders/segments'
import { timeText } from '../orders/views'
import { type Journey, journeysUnder, offersAbroadOf } from './offers'
import { type Flights, lastOf } from './timetable'

/** The oldest cabin page names a journey by its key. */
export const findJourney = (world: World, { FlightCode }: FlightSeatListParams) =>
  journeysUnder(world, FlightCode).find(({ key }) => key === FlightCode)

const directionOf = (flights: Flights): TripInfo => ({
  DepartCityName: flights[0].from.city,
  ArriveCityName: lastOf(flights).to.city,
  DepartDate: timeText(flights[0].departs),
  DepartWeek: weekday(flights[0].departs),
  TotalLastTime: flyingText(flights[0], lastOf(flights)),
  FlightList: chainOf(flights) as TripInfo['FlightList'],
})

const FlightTips = { Title: '出入境提示', Desc: '请提前3小时到达机场，并确认护照有效期在6个月以上' }

export const directionsAbroadOf = ({ go, back }: Journey) =>
  ({ Result: { ...directionOf(go), FlightTips }, BackTripSegmentInfo: back && directionOf(back) })

export const cabinsAbroadOf = (journey: Journey) => offersAbroadOf(journey).map(({ policyId, go, cabins, fare, tax, luggage }): Cabin => ({
  FlightNo: go[0].flightNo,
  PolicyId: policyId,
  SeatCode: cabins[0],
  SeatName: go[0].cabin,
  CabinLevelEnum: cabins[0] === 'C' ? 2 : 1,
  SalePrice: fare,
  SeatPrice: fare,
  TaxPrice: tax,
  BaggageDes: `托运行李${luggage}`,
}))
