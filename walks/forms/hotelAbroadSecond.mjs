import { dayIn } from '../clock.mjs'
import { same, stands } from '../compare.mjs'
import newest from './hotelNewest.mjs'

const searches = [[1], [2], [1, 1], [2, 1]]

/** A hotel abroad, which only the second generation's form books. */
export default {
  ...newest,
  settings: random => ({
    isInternationalHotel: true,
    internationalHotelSearchData: {
      CityId: '3102', CityName: '曼谷', Date: [dayIn(2), dayIn(3 + random.below(2))],
      rooms: random.of(searches).map(personCount => ({ personCount })),
    },
  }),
  open: [random => `/pages/product2.0/hotel/detail/detail?Hid=${3102001 + random.below(4)}&isInternational=1`, /(床房|套房)/, /预订/],
  page: 'pages/product2.0/hotel/writeOrder/writeOrder',
  compare(shown, sent, world) {
    const [, rooms, adults] = /共(\d+间) (\d+)成人/.exec(shown.text) ?? []
    const { travellersOf } = world.subject('travellers/travellers')
    const latinNames = sent.ResidentInfos.map(({ ResidentName }) => {
      const { EFirstName, ElastName } = travellersOf(world.world, world.member).find(({ CustomerName }) => CustomerName === ResidentName)
      return `${EFirstName}/${ElastName}`
    })
    // Each guest brings the number for his room.
    const sum = sent.ResidentInfos.reduce((sum, one) => sum + (one.IsCheckInCustomer ? one.NumberOfAdults : 0), 0)
    return [
      newest.compare({ ...shown, people: [], chosen: { ...shown.chosen, 房间数: rooms } }, { ...sent, ResidentInfos: [] }, world),
      stands('guest', shown, ...latinNames),
      same('number of guests', (shown.text.match(/[A-Z]+\/[A-Z]+/g) ?? []).length, latinNames.length),
      same('adults', Number(adults), sum),
    ].flat()
  },
}
