import { GetHotelDetail, GetHotelImgList } from '../../../src/common/endpoints/hotel/info'
import { answer, ok, refuse } from '../../machinery/answer'
import { chance } from '../../machinery/chance'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { hotelWithId, pictureOf } from './hotels'
import { reviewCountOf } from './reviews'
import { isInferior } from './roomLists'
import { roomPicturesOf } from './roomViews'
import { scoreWord } from './search'

const unknownYear = 1900

answer(GetHotelDetail, ({ HotelId }, { world, member }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('酒店不存在或已下线')
  const { id, score, town } = hotel
  const OpenYear = world.clock.now().year() - (score ? 2 + Math.floor(chance(id, 62) * 14) : 0)
  return ok({
    HotelId: id,
    HotelName: hotel.name,
    StarRating: hotel.stars,
    HotelTypeDesc: hotel.kind,
    OpenYear,
    RenovationYear: OpenYear + 6 < world.clock.now().year() ? OpenYear + 6 : unknownYear,
    ReceptionDesc: hotel.stars >= 4 ? '可接待外宾' : '',
    ReviewScore: score?.toFixed(1) ?? '0',
    ReviewScoreDesc: score ? scoreWord(score) : '',
    ReviewCountDesc: score ? `${reviewCountOf(hotel)}条点评` : '',
    Address: hotel.address,
    Business: hotel.area.name,
    // A new hotel is not on the map yet.
    Geo: score ? { Lat: hotel.latitude, Lon: hotel.longitude } : undefined,
    IsInternational: 'country' in town,
    LogUrl: pictureOf(hotel),
    City: { Id: town.id, Name: town.name },
    IsUsuallyUsed: frequentlyUsedOf(world).hasHotel(member, id),
    TelephoneNum: `400-000-${String(id).slice(-4)}`,
    CheckInDesc: '14:00以后',
    CheckOutDesc: '12:00以前',
    IsInferiorHotel: isInferior(hotel),
  })
})

answer(GetHotelImgList, ({ HotelId }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('酒店不存在或已下线')
  const views = (subject: string, ...numbers: number[]) => numbers.map(view => `/images/hotels/${hotel.id}/${subject}-${view}.svg`)
  const sources = Object.entries({
    外观: [pictureOf(hotel), ...views('front', 1, 2)],
    客房: hotel.rooms.flatMap(room => roomPicturesOf(hotel, room).slice(0, 2)),
    大堂: views('lobby', 1, 2),
    餐厅: views('restaurant', 1, 2),
  })
  return ok({
    ImageList: sources.flatMap(([Type, pictures]) => pictures.map(Src => ({ Src, Type, Name: Type }))),
    ImageTypeList: sources.map(([Type, { length }]) => ({ Type, Name: Type, Amount: length })),
  })
})
