/*
 * Answers the hotel search: it checks the stay, prices each hotel in the town, filters, sorts and
 * returns one page. `find` turns a hotel into a `Found` with its cheapest open offer, the rules
 * then judge that, and `asRow` words it for the app. `originOf` settles the point for the
 * distances, and with it whether the search is limited to a neighbourhood and sorted by nearness.
 * Room filters must apply before the price is known and hotel filters after it, since some of them
 * ask for price or bonus.
 */
import { type HotelRow, HotelSearch, type HotelSearchParams } from '../../../src/common/endpoints/hotel/search'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { distance, type Point } from '../cities/cities'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import type { Member } from '../members/members'
import { pointsRateOf } from '../points/points'
import { isGroupBrand } from './brands'
import {
  type Hotel,
  hotelsIn,
  inMarket,
  isNightOver,
  nightsOf,
  offersOf,
  pastNight,
  pictureOf,
  positionOf,
  reduced,
  standardIn,
  townOf,
} from './hotels'
import { placesIn, type Town } from './places'
import { reviewCountOf } from './reviews'
import { type Chosen, chosenIds, type Found, hotelPasses, offerPasses } from './rules'

export const hotelGroupSupplier = 18
/**
 * Read by the room views as well, so rows and rates show the same points: a price of 300 takes
 * 3000.
 */
export const pointsForYuan = 10

/** The bonus is the saving against the travel standard divided by this. */
export const bonusShare = 5
/** The enterprise rewards stays below its travel standard. */
export const paysBonus = ({ enterprise }: Member) => enterprise.configs[188] === '1'

/** "latitude,longitude" */
export function pointAt(text = ''): Point | undefined {
  // A missing, malformed or incomplete text gives no point, as NaN and undefined are falsy. So is
  // 0, which means that a point exactly on the equator or the prime meridian is taken as none.
  const [latitude, longitude] = text.split(',').map(Number)
  return latitude && longitude ? { latitude, longitude } : undefined
}

// ---- the point from which distances are measured

interface Origin {
  name: string
  point: Point
  /** Only hotels around it are wanted, the nearest first. */
  isCentre?: boolean
}

/** The radius of a search around a place, in km. */
const neighbourhood = 5

/**
 * The first match wins: a chosen hotel, a landmark, a station, the centre of the map, then the
 * guest's own position. Only the first four limit the search; the guest's position merely
 * measures. The last resort is the first landmark, so a town with hotels needs at least one.
 */
function originOf(town: Town, chosen: Chosen, { ClientLocation, ClientLocationGaode }: HotelSearchParams): Origin {
  const { stations, landmarks } = placesIn(town)
  const isChosen = (kind: number) => ({ id }: { id: number }) => chosen[kind]?.includes(`${id}`)
  const hotel = hotelsIn(town).find(isChosen(1))
  const place = landmarks.find(isChosen(2)) ?? stations.find(isChosen(14))
  const onMap = pointAt(ClientLocationGaode)
  const own = pointAt(ClientLocation)
  if (hotel) return { name: hotel.name, point: hotel, isCentre: true }
  if (place) return { name: place.name, point: place, isCentre: true }
  if (onMap) return { name: '地图中心', point: onMap, isCentre: true }
  if (own) return { name: '您', point: own }
  return { name: landmarks[0]!.name, point: landmarks[0]! }
}

// ---- hotels with their prices

interface Stay {
  world: World
  town: Town
  nights: number[]
  isBusiness: boolean
  hasBonus: boolean
}

/** Nothing when the hotel has no such rooms at all. */
function find(known: Hotel, { world, town, nights, isBusiness, hasBonus }: Stay, chosen: Chosen): Found | undefined {
  // The offers are made from the hotel as `inMarket` returns it, and the same object goes into the
  // result, so that later filters and the row see the same state.
  const hotel = inMarket(world, known)
  const offers = offersOf(world, hotel, nights, isBusiness).filter(offer => offerPasses(chosen, offer))
  if (!offers.length) return
  // Offers that are sold out or closed still prove that the hotel has such rooms. If there are no
  // others, it is found without `best`, at price 0, and shown as full.
  const open = offers.filter(({ left, rate }) => left && !rate.closedBecause)
  // The strict comparison keeps the earlier of two equally cheap offers.
  const best = open.length ? open.reduce((best, offer) => offer.price < best.price ? offer : best) : undefined
  const price = best ? reduced(best.price, isBusiness ? hotel.reduction : 0) : 0
  // A private trip has no limit, so the filter for prices within the standard lets any open hotel
  // pass. The bonus never meets this Infinity, because `hasBonus` is false on private trips.
  const standard = isBusiness ? standardIn(town) : Infinity
  // With a standard of 500 and a price of 400 the bonus is 100 / 5 = 20. Above the standard it is
  // 0, not negative.
  const bonus = best && hasBonus && hotel.hasBonus ? Math.max(0, Math.round((standard - price) / bonusShare)) : 0
  return { hotel, best, price, standard, bonus }
}

interface Asker {
  world: World
  member: Member
}

interface Row extends Found {
  /** km */
  away: number
}

/**
 * Ranks without an entry in `orders`, such as '1', use the fallback chosen in the search.
 */
const ranks = [
  { Value: '1', Name: '舒适优先' },
  { Value: '2', Name: '好评优先' },
  { Value: '3', Name: '低价优先' },
  { Value: '5', Name: '高价优先' },
  { Value: '6', Name: '距离优先' },
]
const byDistance = ({ away }: Row) => away
/** The sort key for each rank, ascending. By price, full hotels come last. */
const orders: Record<string, (row: Row) => number> = {
  // Negated because the sort is ascending. A hotel without a score counts as 0 and comes last.
  2: ({ hotel }) => -(hotel.score ?? 0),
  3: ({ best, price }) => best ? price : Infinity,
  5: ({ best, price }) => best ? -price : Infinity,
  6: byDistance,
}

/**
 * Short distances are rounded up to the next hundred metres: 0.42 km reads 500米, and 2.34 km reads
 * 2.3公里.
 */
const distanceText = (away: number) => away < 0.95 ? `${Math.ceil(away * 10)}00米` : `${away.toFixed(1)}公里`
export const scoreWord = (score: number) => score >= 4.7 ? '超棒' : score >= 4.4 ? '很好' : '不错'

/**
 * `OrigionMinPrice` is the price before the enterprise's reduction and `MinPrice` the one after
 * it; both are 0 for a full hotel. A hotel without a score goes without everything that depends on
 * it: the word, the position on the map and the count of reviews.
 */
function asRow({ hotel, best, price, bonus, away }: Row, from: string, isBusiness: boolean, { world, member }: Asker): HotelRow {
  const { id, name, score, brand, area } = hotel
  // No distance for a new hotel (no score, not on the map yet), nor for the hotel that is measured from.
  const DistanceTextList = score && away ? ['距', from, distanceText(away)] : []
  return {
    HotelId: id,
    HotelName: name,
    HotelTypeDesc: hotel.kind,
    StarRate: hotel.stars,
    ImageSrc: pictureOf(hotel),
    ReviewScore: score ? `${score.toFixed(1)}分` : '',
    ReviewScoreDesc: score ? scoreWord(score) : '',
    DisplayTag: hotel.highlights,
    DistanceTextList,
    DistanceText: DistanceTextList.join(''),
    Distance: Math.round(away * 100) / 100,
    Business: area.name,
    District: area.district,
    Address: hotel.address,
    AMapGeo: score ? positionOf(world, hotel).AMapGeo : undefined,
    OrigionMinPrice: best?.price ?? 0,
    MinPrice: price,
    GroupCouponPrice: isBusiness && best ? hotel.reduction : 0,
    TravelStandardCashBackPrice: bonus,
    SaveMoney: best?.saved ? `省￥${best.saved}` : '',
    PriceGuaranteeFlag: hotel.isGuaranteed,
    SupplierMappings: isGroupBrand(brand) ? [hotelGroupSupplier] : [],
    ProtocolTags: best?.rate.isAgreement ? ['协议价'] : [],
    HotelNameEn: hotel.englishName,
    IsInternational: 'country' in hotel.town,
    IsProtocol: isBusiness && hotel.isAgreement,
    ReviewCountDesc: score ? `${reviewCountOf(hotel)}条点评` : '',
    HotelLabels: hotel.highlights,
    BonusPointsAmount: isBusiness ? 0 : Math.round(price * pointsRateOf(member)),
    BonusPointsUseAmount: price * pointsForYuan,
    IsRecommend: hotel.isRecommended,
    ...hotel.isRecommended && { RecommendRuleId: `${id}`, ScenarioValue: 'business', RecommendHotelLabels: ['同事常订'] },
  }
}

const firstPage = { Index: 1, Size: 20 }

// The refusals go from the input to the town: the later checks need a known town and at least one
// night, so they cannot move up.
answer(HotelSearch, (params, { member, world }) => {
  const { ArrivalDate, FilterList, Page = firstPage, Rank = 1 } = params
  const town = townOf(params.DestCode)
  const nights = nightsOf(ArrivalDate, params.DepartureDate)
  if (!town) return refuse('请选择目的地', '2000')
  if (!nights.length) return refuse('离店日期须晚于入住日期', '2000')
  if (isNightOver(world, ArrivalDate, town)) return refuse(pastNight, '2000')
  if (!hotelsIn(town).length) return refuse(`${town.name}暂无可预订的酒店，请您更换目的地`)

  const isBusiness = params.IsTravelBussiness !== 0
  const stay = { world, town, nights, isBusiness, hasBonus: isBusiness && paysBonus(member) }
  // Values such as '2_35' become id '35' under kind '2'. Kinds 1, 2, 13 and 14 have no rule and so
  // exclude nothing by themselves; they act through the origin, the order and the current hotel.
  const chosen = chosenIds(FilterList)
  const origin = originOf(town, chosen, params)
  // Without a chosen hotel this compares with NaN, which equals no id.
  const isCurrent = ({ hotel }: Found) => hotel.id === Number(chosen[1]?.[0])
  // Without a rank of its own the search sorts by distance if it has a centre or a filter of kind
  // 13. Otherwise all keys are equal and the stable sort keeps the order of `hotelsIn`.
  const order = orders[Rank] ?? (origin.isCentre || chosen[13] ? byDistance : () => 0)

  // The chosen hotel leads under any rank, provided it passes the filters. The final `|| 0` is for
  // two full hotels sorted by price: Infinity minus Infinity is NaN, which must count as equal.
  const rows = hotelsIn(town)
    .flatMap(hotel => find(hotel, stay, chosen) ?? [])
    .filter(found => hotelPasses(chosen, found))
    .map(found => ({ ...found, away: distance(origin.point, found.hotel) }))
    .filter(({ away }) => !origin.isCentre || away <= neighbourhood)
    .sort((a, b) => Number(isCurrent(b)) - Number(isCurrent(a)) || order(a) - order(b) || 0)
  // Pages count from 1, so page 2 of 20 starts at row 20. The totals below use all rows: 41 of
  // them make 3 pages.
  const start = (Page.Index - 1) * Page.Size

  return okFields({
    HotelList: rows.slice(start, start + Page.Size).map(row => ({
      ...asRow(row, origin.name, isBusiness, { world, member }),
      ...params.isInternational && Page.Index > 1 && { IsRecommend: false },
      IsCurrent: isCurrent(row),
      IsUsuallyUsed: frequentlyUsedOf(world).hasHotel(member, row.hotel.id),
    })),
    RankList: ranks.map(rank => ({ ...rank, IsSelect: rank.Value === String(Rank) })),
    PageInfo: { ...Page, Amount: Math.ceil(rows.length / Page.Size), ResultAmount: rows.length },
    GetTimes: params.GetTimes,
  })
})
