import dayjs from 'dayjs'
import { GetFlightRecommendByLocation, privateRecommendHotelsApi } from '../../../src/common/endpoints/home/recommendations'
import { GetEnterpriseBonusPointsInfoDesc } from '../../../src/common/endpoints/points/points'
import { answer, ok, okFields } from '../../machinery/answer'
import { cityAt, cityNamed, distance } from '../cities/cities'
import { cheapestOf as cheapestCabinOf, directOnly, offersOf } from '../flights/offers'
import { isConnecting, routeKey, tripsOn } from '../flights/timetable'
import { hotelsIn, pictureOf } from '../hotels/hotels'
import { cheapestOf, quotesOf } from '../hotels/quotes'

answer(privateRecommendHotelsApi, ({ limitNum, checkInTime: saleDate, latitude, longitude }, { world, member }) => {
  const city = cityAt(longitude, latitude)
  if (!city) return ok([])
  const night = { ArrivalDate: saleDate, DepartureDate: dayjs(saleDate).add(1, 'day').format('YYYY-MM-DD'), IsTravelBussiness: 0 }
  const here = { latitude, longitude }
  const nearest = hotelsIn(city).toSorted((one, other) => distance(here, one) - distance(here, other)).slice(0, 2 * limitNum)
  return ok(nearest.flatMap(hotel => cheapestOf(quotesOf(world, member, hotel, night)) ?? []).slice(0, limitNum).map(({ hotel, paid }) => ({
    hotelId: hotel.id,
    hotelName: hotel.name,
    logo: pictureOf(hotel),
    guestOverallRating: hotel.score?.toFixed(1),
    specialDesc: hotel.highlights[0],
    cityName: city.name,
    rateDesc: hotel.kind,
    businessDistrictSearch: hotel.area.name,
    price: paid,
    saleDate,
  })))
})

answer(GetFlightRecommendByLocation, ({ Latitude, Longitude }, { world }) => {
  const from = cityAt(Longitude, Latitude)
  if (!from?.hasAirport) return okFields({})
  const cheapest = ['北京', '成都', '广州'].map(cityNamed).flatMap((to) => {
    const trips = tripsOn(world, from, to, world.clock.now().add(5, 'day')).filter(trip => !isConnecting(trip))
    return cheapestCabinOf(trips.flatMap(trip => offersOf(world, trip))) ?? []
  })
  return okFields({
    FlightRecommendList: cheapest.map(({ trip: { day, flights: [flight] }, cabin }) => ({
      FlightNum: flight.no,
      DepartAirportCode: flight.from.code,
      ArriveAirportCode: flight.to.code,
      FlightDepartureTime: flight.departs.format('YYYY-MM-DD HH:mm'),
      RedisKey: `${routeKey(from, flight.to.city)}${directOnly}:${day}`,
      DepartureCityName: from.name,
      ArriveCityName: flight.to.city.name,
      CheapestPrice: cabin.price,
      TagList: ['当日低价'],
      ImgUrl: '/static/home/flight.svg',
    })),
  })
})

answer(GetEnterpriseBonusPointsInfoDesc, () => ok({
  Title: '预订即可获得积分',
  DescList: ['1、因公、因私预订最高可获取$$125%$$积分；', '2、积分可用于因私打车、外卖和商城兑换；'],
}))
