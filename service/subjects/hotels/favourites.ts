import { GetCollectionHotelList } from '../../../src/common/endpoints/hotel/favourites'
import { SetCollectioHotel } from '../../../src/common/endpoints/hotel/info'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { cities } from '../cities/cities'
import { memberPart } from '../members/members'
import { people } from '../members/people'
import { hotelsIn, hotelWithId, pictureOf, standardIn } from './hotels'
import { cheapestOf, objectionToStay, quotesOf } from './quotes'

/** Hotel ids, the newest first. The traveller has three pages of them. */
export const favouritesOf = memberPart((_, { person }): number[] => person === people.traveller
  ? hotelsIn(cities.find(({ name }) => name === '上海')!).slice(0, 25).map(({ id }) => id)
  : [])

answer(SetCollectioHotel, ({ HotelId }, { world, member }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('酒店不存在或已下线')
  const ids = favouritesOf(world, member)
  if (ids.includes(hotel.id)) ids.splice(ids.indexOf(hotel.id), 1)
  else ids.unshift(hotel.id)
  return ok()
})

answer(GetCollectionHotelList, ({ Page: { Index, Size }, ...stay }, { world, member }) => {
  const objection = objectionToStay(world, stay)
  if (objection) return refuse(objection)
  const ids = favouritesOf(world, member)
  const HotelList = ids.slice((Index - 1) * Size, Index * Size).flatMap(id => hotelWithId(id) ?? []).map((hotel) => {
    const price = cheapestOf(quotesOf(world, member, hotel, stay))?.paid
    return {
      Id: hotel.id,
      Name: hotel.name,
      ImageSrc: pictureOf(hotel),
      ReviewScore: hotel.score ?? 0,
      RenovationYear: hotel.id % 3 ? 2018 + hotel.id % 7 : 1900,
      IsProtocol: hotel.isAgreement,
      IsBudget: price !== undefined && price <= standardIn(hotel.town),
      HotelArea: [hotel.town.name, hotel.area.name],
      Address: hotel.address,
      MinPrice: ['CNY', '￥', price ?? '??'],
    }
  })
  return okFields({ HotelList, PageInfo: { Index, Size, ResultAmount: ids.length } })
})
