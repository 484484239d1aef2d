import type { Dayjs } from 'dayjs'
import { GetOrderParams, type SharedTrip } from '../../../src/common/endpoints/orders/shared'
import { answer, ok, refuse } from '../../machinery/answer'
import { cities } from '../cities/cities'
import { flightCities } from '../cities/flightCities'
import { colleaguesOrder, noSuchOrder } from '../orders/orders'
import { productOf } from '../orders/products'
import type { Order } from '../orders/record'

const timesOf = ({ departs, arrives }: { departs: Dayjs, arrives: Dayjs }) =>
  ({ DepartureDate: departs.format('YYYY-MM-DD HH:mm:ss'), ArrivalDate: arrives.format('YYYY-MM-DD HH:mm:ss') })

type Place = { id: number, name: string, code: string } | undefined
const citiesOf = (from: Place, to: Place) => ({
  DepartureCityName: from?.name,
  DepartureCityCode: from && String(from.id),
  DepartureCitySZM: from?.code,
  ArrivalCityName: to?.name,
  ArrivalCityCode: to && String(to.id),
  ArrivalCitySZM: to?.code,
})

function sharedTripOf(order: Order): SharedTrip | undefined {
  if (order.product === 'hotel') {
    const { hotel: { id, town }, checkIn: DepartureDate, checkOut: ArrivalDate } = order.details
    return { ResourceCode: String(id), DepartureDate, ArrivalDate, DepartureCityName: town.name, DepartureCityCode: `5_${town.id}` }
  }
  if (order.product === 'flight') {
    const [flight] = order.details.flights
    const [from, to] = [flight.from, flight.to].map(({ city }) => flightCities.find(({ name }) => name === city))
    return {
      ResourceCode: flight.flightNo,
      ...timesOf(flight),
      ...citiesOf(from, to),
      DepStationOrAirPort: flight.from.name,
      DepStationSZM: flight.from.code,
      ArrivalStationOrAirPort: flight.to.name,
      ArrivalStationSZM: flight.to.code,
      ArriveCityName: to?.name,
      ArriveCityCode: to && String(to.id),
      ArrivalInternational: order.isInternational,
    }
  }
  if (order.product === 'train') {
    const [train] = order.details.trains
    const [from, to] = [train.from, train.to].map(station => cities.find(({ name }) => station.startsWith(name)))
    const stations = { DepStationCode: from?.code, ArrivalStationCode: to?.code }
    return { ResourceCode: train.trainNo, ...timesOf(train), ...citiesOf(from, to), ...stations }
  }
}

answer(GetOrderParams, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo)
  if (!order) return refuse(noSuchOrder)
  const Param = sharedTripOf(order)
  return Param ? ok({ ProductType: productOf(order).type, Param }) : refuse('此订单不支持分享')
})
