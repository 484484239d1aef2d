/*
 * Answers which rooms of a hotel can be had for a stay, at home and abroad, and which dearer-bonus
 * alternative there is to a chosen one. Both room lists run through `roomListOf`: it refuses a
 * stay that cannot be, narrows the quotes by guests and chosen tags, marks the recommended ones
 * and groups the rest by room. The two differ only in the function that describes a rate. Quotes
 * are compared by identity, so the same objects must be passed along from filter to view.
 */
import {
  abroadHotelRoomPrice,
  type FastTag,
  GetBetterRoomList,
  GetRoomList,
  type RoomsAsked,
} from '../../../src/common/endpoints/hotel/rooms'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { abroadRateOf } from './abroadRates'
import { type Hotel, hotelWithId } from './hotels'
import { cheapestOf, objectionToStay, type Quote, quotesOf } from './quotes'
import { rateInfoOf, roomInfoOf } from './roomViews'

/**
 * `Code` is what the app sends back in `FilterList`, while `fits` stays on the server. A quote
 * without a standard is held against 0 for '17_1', so it fits only if nothing is to be paid.
 */
const fastTags: (FastTag & { Code: string, fits(quote: Quote): boolean })[] = [
  { Type: 2, Code: '10_1', Name: '大床', fits: ({ bed }) => bed.includes('大') },
  { Type: 2, Code: '10_2', Name: '双床', fits: ({ bed }) => bed.includes('双') },
  { Type: 1, Code: '12_1', Name: '含早餐', fits: ({ rate }) => rate.breakfasts > 0 },
  { Type: 1, Code: '12_9', Name: '免费取消', fits: ({ freeCancelUntil }) => !!freeCancelUntil },
  { Type: 1, Code: '17_1', Name: '差标内', fits: ({ paid, standard = 0 }) => paid <= standard },
]

/** Each generation of the app tells the adults of its rooms in its own way. */
const holdsGuests = ({ CheckInRoomList = [], roomOccupancyList = [], NumberOfAdults = 1 }: RoomsAsked) => ({ room }: Quote) =>
  Math.max(NumberOfAdults, ...CheckInRoomList.map(each => each.NumberOfAdults), ...roomOccupancyList.map(each => each.adultCount))
  <= room.people

/** The hotel with the special rates recommends one for each kind of bed, a recommended hotel its cheapest. */
function recommendedOf(hotel: Hotel, quotes: Quote[]) {
  // Where `cheapestOf` finds nothing, the undefined entry does no harm: it equals no quote when
  // the list is described.
  if (!hotel.specialRates) return hotel.isRecommended ? [cheapestOf(quotes)] : []
  return [
    cheapestOf(quotes.filter(({ room, rate }) => room === hotel.rooms[0] && rate.breakfasts > 0)),
    cheapestOf(quotes.filter(({ room, rate }) => room.bed === '双床' && rate.refunds)),
  ]
}

/**
 * A hotel without a score counts as 5 and so is not inferior; one with exactly 4.2 is.
 */
export const isInferior = ({ score = 5 }: Hotel) => score <= 4.2

function roomListOf(world: World, member: Member, params: RoomsAsked, rateOf = rateInfoOf) {
  const hotel = hotelWithId(params.HotelId)
  if (!hotel) return refuse('酒店不存在')
  const objection = objectionToStay(world, params, hotel.town)
  if (objection) return refuse(objection, '2000')

  if (world.has('hotel: closed', hotel.id)) return refuse('酒店装修中，暂停营业')

  // A trip is a business trip unless the app sends 0, so a missing value counts as business.
  const isBusiness = params.IsTravelBussiness !== 0
  // On a private trip '17_1' is neither offered nor applied, even if `FilterList` still holds it.
  const tags = fastTags.filter(({ Code }) => isBusiness || Code !== '17_1')
  const chosen = tags.filter(({ Code }) => params.FilterList?.includes(Code))
  // A full hotel goes on with no quotes, which gives an answer with an empty `Rooms` and the
  // filters instead of a refusal. Chosen tags add up: with '10_1' and '12_1' a quote needs both
  // the bed and a breakfast.
  const quotes = (hotel.isFull ? [] : quotesOf(world, member, hotel, params))
    .filter(holdsGuests(params))
    .filter(quote => chosen.every(({ fits }) => fits(quote)))
  // Picked after filtering, so the recommendation is among the quotes that are shown and may
  // change with the filters.
  const recommended = recommendedOf(hotel, quotes)
  const describe = (quote: Quote) => ({
    ...rateOf(quote),
    ...recommended.includes(quote)
    && { IsSelect: true, RecommendRuleId: `${hotel.id}`, ScenarioValue: 'business', RecommendedReason: '同事常订，性价比高' },
  })

  // Rooms left without quotes are dropped before `roomInfoOf`, which needs at least one. Grouping
  // by `hotel.rooms` keeps the hotel's own order of rooms.
  return ok({
    IsFilterHotel: isBusiness && !!hotel.isBarred,
    IsInferiorHotel: isInferior(hotel),
    Rooms: hotel.rooms
      .map(room => quotes.filter(quote => quote.room === room))
      .filter(({ length }) => length)
      .map(ofRoom => roomInfoOf(ofRoom, describe)),
    FilterRoomPolicies: tags.map(tag => ({ Type: tag.Type, Code: tag.Code, Name: tag.Name, IsSelect: chosen.includes(tag) })),
  })
}

answer(GetRoomList, (params, { world, member }) => roomListOf(world, member, params))

answer(abroadHotelRoomPrice, (params, { world, member }) =>
  params.roomOccupancyList?.length ? roomListOf(world, member, params, abroadRateOf) : refuse('请选择房间数和入住人数'))

// Looks for the cheapest quote that pays back more than the chosen one, leaving out barred rooms.
// With a chosen bonus of 20, another quote of 20 does not count. Finding none is no error: `Rooms`
// is then empty.
answer(GetBetterRoomList, (params, { world, member }) => {
  const hotel = hotelWithId(params.HotelId)
  const quotes = hotel ? quotesOf(world, member, hotel, params).filter(holdsGuests(params)) : []
  const chosen = quotes.find(({ PolicyId }) => PolicyId === params.PolicyId)
  if (!chosen) return refuse('房型不存在')
  const better = cheapestOf(quotes.filter(({ bonus, room }) => bonus > chosen.bonus && !room.isBarred))
  return ok({ Rooms: better ? [roomInfoOf([better])] : [] })
})
