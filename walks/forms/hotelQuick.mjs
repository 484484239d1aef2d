import { dayIn } from '../clock.mjs'
import newest from './hotelNewest.mjs'

/** The newest hotel form, opened for a hotel that was booked before. */
export default {
  ...newest,
  settings: random => ({
    HotelWriteOrderParmer: { HotelId: 321001 + random.below(4), CityName: '上海', ArrivalDate: dayIn(1), DepartureDate: dayIn(2) },
  }),
  open: ['/pages/product3.0/hotel/writeOrder/writeOrder?bookType=1&isPrivate=0'],
}
