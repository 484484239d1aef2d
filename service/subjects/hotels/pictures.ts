import { route, svgReply } from '../../machinery/routes'
import { hotelPicture } from '../../pictures/hotelPictures'
import { hotelWithId } from './hotels'

route('GET', '/images/hotels/:file', ({ req }) => {
  const hotel = hotelWithId(req.param('file').replace('.svg', ''))
  return svgReply(hotel && hotelPicture(hotel), { cached: true })
})
