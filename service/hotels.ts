import { endpoint, type Envelope } from '../src/common/endpoint'
import { answer, okFields, refuse } from './answer'
import { type Hotel, hotels } from './world/hotels'

/** Only the map page asks this, which stands outside of the app. */
const GetHotelGeo = endpoint<{ HotelId: string }, Envelope & Pick<Hotel, 'HotelName' | 'Address'>>('hotel', 'api/hotel/info/GetHotelGeo')

answer(GetHotelGeo, ({ HotelId }) => {
  const hotel = Object.values(hotels).find(hotel => hotel.HotelId === HotelId)
  return hotel ? okFields({ HotelName: hotel.HotelName, Address: hotel.Address }) : refuse('酒店不存在')
})
