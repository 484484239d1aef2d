import { route, svgReply } from '../../machinery/routes'
import { hotelPicture } from '../../pictures/hotelPictures'
import { interiorPicture, type Scene } from '../../pictures/interiors'
import { priceGuaranteePicture } from '../../pictures/priceGuarantee'
import { hotelWithId } from './hotels'

route('GET', '/images/hotels/:file', ({ req }) => {
  const hotel = hotelWithId(req.param('file').replace('.svg', ''))
  return svgReply(hotel && hotelPicture(hotel), { cached: true })
})

const halls: Partial<Record<string, Scene>> = { lobby: '大堂', restaurant: '餐厅' }

/** "front-2.svg", "lobby-1.svg", "room3-1.svg" */
route('GET', '/images/hotels/:id/:file', ({ req }) => {
  const hotel = hotelWithId(req.param('id'))
  const [, subject = '', room, view] = /^([a-z]+)(\d*)-(\d+)\.svg$/.exec(req.param('file')) ?? []
  if (!hotel || !subject) return
  const picture = subject === 'front'
    ? hotelPicture({ ...hotel, id: hotel.id * 10 + Number(view) })
    : interiorPicture(halls[subject] ?? (hotel.rooms[Number(room) - 1]?.bed === '大床' ? '大床' : '双床'), hotel.id, Number(room), Number(view))
  return svgReply(picture, { cached: true })
})

route('GET', '/images/hotelimages/room.png', () => svgReply(interiorPicture('大床', 0)))
route('GET', '/images/app/hotel2.0/img_gjp_policy.png', () => svgReply(priceGuaranteePicture()))
