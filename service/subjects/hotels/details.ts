import { GetHotelDetail, GetHotelImgList } from '../../../src/common/endpoints/hotel/info'
import { answer, ok, refuse } from '../../machinery/answer'
import { chance } from '../../machinery/chance'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { favouritesOf } from './favourites'
import { hotelWithId, inMarket, pictureOf, positionOf } from './hotels'
import { reviewCountOf } from './reviews'
import { isInferior } from './roomLists'
import { roomPicturesOf } from './roomViews'
import { scoreWord } from './search'

const unknownYear = 1900
/** Two hotels of Bangkok: one whose pictures are not sorted by kind, and one of which little is known. */
const unsorted = 3102002
const littleKnown = 3102005

const checkInNotes = [
  { Name: '入住与退房', Desc: '<p>入住时间 <b>14:00</b> 以后，退房时间 <b>12:00</b> 以前，均为酒店当地时间。</p>' },
  { Name: '证件与押金', Desc: '<p>请出示护照与酒店入住单。</p><p>酒店可能以当地货币收取押金，退房时返还。</p>' },
  { Name: '儿童与加床', Desc: '<ul><li>12岁以下儿童可免费使用现有床铺。</li><li>加床须另行付费，请提前联系酒店。</li></ul>' },
  { Name: '宠物', Desc: '<p>不可携带宠物。</p>' },
]

answer(GetHotelDetail, ({ HotelId }, { world, member }) => {
  const known = hotelWithId(HotelId)
  if (!known) return refuse('酒店不存在或已下线')
  const hotel = inMarket(world, known)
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
    Geo: score ? positionOf(world, hotel).Geo : undefined,
    IsInternational: 'country' in town,
    LogUrl: pictureOf(hotel),
    City: { Id: town.id, Name: town.name },
    IsUsuallyUsed: frequentlyUsedOf(world).hasHotel(member, id),
    TelephoneNum: `400-000-${String(id).slice(-4)}`,
    CheckInDesc: '14:00以后',
    CheckOutDesc: '12:00以前',
    IsInferiorHotel: isInferior(hotel),
    IsProtocol: hotel.isAgreement,
    ReviewGoodRate: score && Math.round(score * 20),
    FacilityList: hotel.facilities,
    InOutDesc: '入住时间14:00以后，离店时间12:00以前。',
    HasCollection: favouritesOf(world, member).includes(id),
    ...'english' in town && { HotelNameEn: hotel.englishName, DateBeforeDavs: 1, InternationalCheckinDescList: checkInNotes },
    ...id === littleKnown && { OpenYear: unknownYear, ReviewScore: '0.0', Geo: { Lat: -1, Lon: -1 } },
  })
})

answer(GetHotelImgList, ({ HotelId }, { world }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('酒店不存在或已下线')
  const views = (subject: string, ...numbers: number[]) => numbers.map(view => `/images/hotels/${hotel.id}/${subject}-${view}.svg`)
  const sources = Object.entries({
    外观: [pictureOf(hotel), ...views('front', 1, 2)],
    客房: hotel.rooms.flatMap(room => roomPicturesOf(hotel, room).slice(0, 2)),
    大堂: views('lobby', 1, 2),
    餐厅: views('restaurant', 1, 2),
  })
  if (hotel.id === littleKnown || inMarket(world, hotel).isUnseen) return ok({ ImageList: [], ImageTypeList: [] })
  const ImageList = sources.flatMap(([Type, pictures]) => pictures.map(Src => ({ Src, Type, Name: Type })))
  if (hotel.id === unsorted) ImageList.push(...ImageList.splice(2, 1))
  return ok({
    ImageList,
    ImageTypeList: sources.map(([Type, { length }]) => ({ Type, Name: Type, Amount: length })),
  })
})
