import { chance, oneOf } from '../../machinery/chance'
import { type World, worldPart } from '../../machinery/world'
import { abroadCities } from '../cities/abroadCities'
import { cities, moved, type Point } from '../cities/cities'
import { type Brand, type BrandGroup, brandGroups, brands } from './brands'
import { type Area, placesIn, type Town } from './places'
import { publicRate, type Rate, rates, specialRates } from './rates'

/** A hotel's special terms for enterprises, and its other special cases. */
interface Terms {
  isAgreement: boolean
  /** Yuan that the enterprise pays less for a night. */
  reduction: number
  /** The traveller gets back part of what he saves against the travel standard. */
  hasBonus: boolean
  isGuaranteed: boolean
  isRecommended: boolean
  isFull: boolean
}

export interface Hotel extends Terms, Point {
  id: number
  name: string
  formerName?: string
  /** Only abroad. */
  englishName?: string
  town: Town
  /** Absent for an independent hotel. */
  brand?: Brand
  kind: string
  stars: number
  area: Area
  address: string
  /** Yuan for the plainest room on an ordinary day. */
  basePrice: number
  /** Out of 5; a new hotel has none yet. */
  score?: number
  highlights: string[]
  facilities: number[]
  rooms: Room[]
  /** Rooms of each kind on every night; otherwise chance decides. */
  steadyStock?: number
  /** Sold beside the usual rates. */
  specialRates?: Rate[]
  /** Enterprises allow no business trips to it. */
  isBarred?: boolean
  /** Nobody has photographed it yet. */
  isUnseen?: boolean
}

export interface Room {
  name: string
  bed: '大床' | '双床' | '多床'
  people: number
  /** A factor on the hotel's base price. */
  price: number
  /** Enterprises do not allow it on business trips. */
  isBarred?: boolean
}

const rooms: Room[] = [
  { name: '大床房', bed: '大床', people: 2, price: 1 },
  { name: '双床房', bed: '双床', people: 2, price: 1.05 },
  { name: '景观大床房', bed: '大床', people: 2, price: 1.2 },
  { name: '家庭房', bed: '多床', people: 4, price: 1.5 },
  { name: '套房', bed: '大床', people: 3, price: 2, isBarred: true },
]

const plain: Terms = { isAgreement: false, reduction: 0, hasBonus: false, isGuaranteed: false, isRecommended: false, isFull: false }

const [budget, comfort, upscale, luxury] = brandGroups

/** Hotels for each interesting case, in the order in which a list shows them. */
const shanghai: [group: BrandGroup, area: string, own: Partial<Hotel>][] = [
  [upscale, '陆家嘴', {
    name: '江畔花园酒店',
    address: '上海市浦东新区滨江大道1288号',
    basePrice: 588,
    score: 4.8,
    isAgreement: true,
    reduction: 60,
    rooms,
    steadyStock: 6,
    specialRates,
  }],
  [comfort, '南京西路', { name: '云栖精选酒店', address: '上海市静安区南京西路966号', basePrice: 396, score: 4.6, hasBonus: true, steadyStock: 12 }],
  [comfort, '中山公园', { name: '长宁国际公寓', basePrice: 358, score: 4.5 }],
  [upscale, '虹桥枢纽', { name: '虹桥枢纽商务酒店', basePrice: 612, score: 4.7, isAgreement: true }],
  [upscale, '外滩', { name: '外滩云锦酒店', formerName: '外滩中心饭店', basePrice: 568, score: 4.9, reduction: 80, hasBonus: true, isGuaranteed: true }],
  [upscale, '陆家嘴', { name: 'Veldra酒店（陆家嘴滨江店）', brand: upscale.brands[0], basePrice: 546, score: 4.8, isGuaranteed: true }],
  [comfort, '苏河湾', { name: '静安里酒店', basePrice: 418, score: 4.6, isRecommended: true }],
  [comfort, '人民广场', { name: '人民广场城市酒店', basePrice: 388, score: 4.4, isFull: true }],
  [comfort, '徐家汇', { name: '徐汇林荫酒店', basePrice: 436, score: 4.7, isAgreement: true }],
  [budget, '世博滨江', { name: '滨江新青年公寓', basePrice: 228, score: undefined, highlights: [] }],
  [budget, '苏河湾', { name: '苏河湾驿站', basePrice: 168, score: 4.2, reduction: 100 }],
  [luxury, '滴水湖', { name: '滴水湖度假酒店', basePrice: 1280, score: 4.9, isBarred: true }],
]

/** Hotels abroad with every kind of rate, and with the fewest rooms that are not worth a mention. */
const abroad: Partial<Record<number, Partial<Hotel>>> = { 3102006: { specialRates, steadyStock: 9 }, 3102008: { steadyStock: 10 } }

const sizes: Partial<Record<string, number>> = { 上海: 226, 北京: 120, 玉树: 0, 曼谷: 25, 清迈: 10, 河内: 0 }
/** The places of Bangkok's recommended hotels in its list. */
const bangkokRecommended = [3, 6]
/** Its chain hotels but these have four diamonds, so that a search for those fills three pages as well. */
const bangkokOthers = [11, 17, 23]
/** Towns without special terms for enterprises. */
export const isWithoutTerms = (town: Town) => town.name === '敦煌'

const roads = ['中山路', '人民路', '解放路', '建设路', '和平路', '文化路', '新华路', '滨河路', '迎宾大道', '学府路']
const houses = ['小院', '行馆', '公馆', '花园酒店', '会馆']
const highlights = ['出行方便', '安静好睡', '早餐丰富', '窗外江景', '新近装修', '服务周到', '房间宽敞', '健身房不错']
const englishWords = ['Grand', 'Riverside', 'Garden', 'Central', 'Park View', 'Harbour', 'Boutique']
const everyHouse = 13

function someTerms(town: Town, id: number): Terms {
  const isOne = (share: number, purpose: number) => chance(id, purpose) < share
  const isAgreement = !isWithoutTerms(town) && isOne(0.35, 2)
  return {
    isAgreement,
    reduction: isAgreement && isOne(0.3, 12) ? 10 * Math.ceil(chance(id, 17) * 6) : 0,
    hasBonus: !isWithoutTerms(town) && isOne(0.25, 13),
    isGuaranteed: isOne(0.2, 14),
    isRecommended: isOne(0.06, 15),
    isFull: isOne(0.04, 16),
  }
}

function makeHotel(town: Town, index: number): Hotel {
  const id = town.id * 1000 + index + 1
  const { areas } = placesIn(town)
  const [ownGroup, ownArea, own] = (town.name === '上海' && shanghai[index]) || []
  const isHouse = index % everyHouse === 0

  // Every step leads to another pair of brand and area, so that no two hotels share a name.
  const chains = town.name === '曼谷' && !bangkokOthers.includes(index) ? upscale.brands : brands
  const pair = (index * 97) % (chains.length * areas.length)
  const house = index / everyHouse
  const brand = own ? own.brand : isHouse ? undefined : chains[pair % chains.length]
  const group = ownGroup ?? brandGroups.find(({ id }) => id === brand?.groupId) ?? oneOf(brandGroups, id, 1)
  const area = areas.find(({ name }) => name === ownArea) ?? areas[isHouse ? house % areas.length : Math.floor(pair / chains.length)]!

  const [least, most] = group.prices
  return {
    id,
    name: brand ? `${brand.name}（${town.name}${area.name}店）` : `${area.name}${houses[Math.floor(house / areas.length) % houses.length]}`,
    town,
    brand,
    kind: group.name,
    stars: group.stars,
    area,
    ...moved(area, (chance(id, 3) - 0.5) * 2.4, (chance(id, 4) - 0.5) * 2.4),
    address: `${town.name}${'country' in town ? '' : '市'}${area.district}${oneOf(roads, id, 5)}${Math.ceil(chance(id, 6) * 900)}号`,
    basePrice: Math.round(least + (most - least) * chance(id, 7)),
    score: Math.round(40 + chance(id, 8) * 10) / 10,
    highlights: [oneOf(highlights, id, 9), oneOf(highlights, id, 10)].filter((text, place, all) => all.indexOf(text) === place),
    facilities: [101, 201, 301, 401, 501, 601, 701, 801, 901, 1001, 1011]
      .filter((code, place) => !place || chance(id, code) < 0.2 + group.stars / 8),
    rooms: rooms.slice(0, 2 + Math.ceil(chance(id, 11) * 3)),
    ...'english' in town && { englishName: `${town.english} ${oneOf(englishWords, id, 18)} Hotel` },
    ...own ? plain : someTerms(town, id),
    ...town.name === '曼谷' && { isRecommended: bangkokRecommended.includes(index) },
    ...own,
    ...abroad[id],
  }
}

const made = new Map<Town, Hotel[]>()

/** In the order of their comfort; made when first asked for. */
export function hotelsIn(town: Town): Hotel[] {
  const hotels = made.get(town)
    ?? Array.from({ length: sizes[town.name] ?? 30 + Math.floor(chance(town.id) * 30) }, (_, index) => makeHotel(town, index))
  made.set(town, hotels)
  return hotels
}

const towns = new Map<number, Town>([...cities, ...abroadCities].map(town => [town.id, town]))
// The app's own default abroad names Bangkok by this code.
towns.set(3187, abroadCities.find(({ name }) => name === '曼谷')!)

/** The town that a destination names ("5_321"), or in which it lies if it is a district ("4_32101"). */
export function townOf(value: string) {
  const id = Number(value.replace(/^[45]_/, ''))
  return towns.get(value.startsWith('4_') ? Math.floor(id / 100) : id)
}

export function hotelWithId(id: number | string): Hotel | undefined {
  const town = towns.get(Math.floor(Number(id) / 1000))
  return town && hotelsIn(town).find(hotel => hotel.id === Number(id))
}

export const pictureOf = ({ id, isUnseen }: Hotel) => isUnseen ? '' : `/images/hotels/${id}.svg`

/** The hotel as this world's market has it. */
export const inMarket = (world: World, hotel: Hotel): Hotel => ({
  ...hotel,
  ...world.has('hotel: new', hotel.id) && { score: undefined, highlights: [] },
  ...world.has('hotel: long name', hotel.id) && { name: `${hotel.name}（国际会议中心地铁站南广场步行街旗舰店）` },
  ...world.has('hotel: without stars', hotel.id) && { stars: 0, kind: '' },
  ...world.has('hotel: without pictures', hotel.id) && { isUnseen: true },
  ...world.has('hotel: closed', hotel.id) && { isFull: true, isRecommended: false },
  ...world.has('hotel: above the standard', hotel.id) && { basePrice: hotel.basePrice * 2 },
})

/** Where it lies, as Baidu counts and as the map does. The service may know neither, or only the first. */
export function positionOf(world: World, { id, latitude: Lat, longitude: Lon }: Hotel) {
  if (world.has('hotel: not on the map', id)) return { Geo: { Lat: -1, Lon: -1 } }
  const Geo = { Lat: Number((Lat + 0.006).toFixed(6)), Lon: Number((Lon + 0.0065).toFixed(6)) }
  return world.has('hotel: known to Baidu alone', id) ? { Geo } : { Geo, AMapGeo: { Lat, Lon } }
}

// ---- prices and stock: the one place that knows them

/** Days since 1970, a number for each night. */
export function nightsOf(arrival: string, departure: string): number[] {
  const [first = NaN, last = NaN] = [arrival, departure].map(day => Date.parse(day) / 86_400_000)
  return Array.from({ length: Math.max(0, last - first) || 0 }, (_, night) => first + night)
}

export const pastNight = '入住日期已过，请重新选择'

/** A night can be had until six in the morning. Abroad it may still be yesterday. */
export const isNightOver = (world: World, arrival: string, town?: Town) =>
  arrival < world.clock.now().subtract(town && 'country' in town ? 24 : 6, 'hour').format('YYYY-MM-DD')

const isBeforeWeekend = (night: number) => [5, 6].includes((night + 4) % 7)

/** A factor on the ordinary price. */
const demand = ({ id }: Hotel, night: number) => (isBeforeWeekend(night) ? 1.06 : 1) + (chance(id, night) - 0.5) * 0.06

/** The plainest room is never sold out, unless the hotel is full. */
function roomsLeft({ id, isFull, steadyStock }: Hotel, place: number, night: number) {
  if (steadyStock) return steadyStock
  const left = Math.floor(chance(id, night, place) * 10)
  return isFull ? 0 : place ? left : left + 2
}

/** How many rooms have been booked, by `stockKey`. */
export const bookedRoomsOf = worldPart(() => new Map<string, number>())
export const stockKey = (hotel: Hotel, room: Room, night: number) => `${hotel.id} ${room.name} ${night}`

export interface Offer {
  room: Room
  rate: Rate
  /** Yuan for a night, on average. */
  price: number
  /** The saving against the public price. */
  saved: number
  left: number
}

/** Every room at every rate; agreement rates apply to business trips only. */
export function offersOf(world: World, hotel: Hotel, nights: number[], isBusiness: boolean): Offer[] {
  const open = [...rates, ...hotel.specialRates ?? []]
    .filter(rate => !rate.isAgreement || (isBusiness && hotel.isAgreement))
    .map(rate => nights.length < 2 && world.has('hotel: from two nights on', hotel.id, rate.key)
      ? { ...rate, closedBecause: '连住2晚起订' }
      : rate)
  const demands = nights.map(night => demand(hotel, night))
  const booked = bookedRoomsOf(world)
  const most = world.has('hotel: last rooms', hotel.id) ? 1 : Infinity
  const fen = world.has('hotel: priced in fen', hotel.id) ? 0.37 : 0
  return hotel.rooms.flatMap((room, place) => {
    const left = Math.min(most, ...nights.map(night => roomsLeft(hotel, place, night) - (booked.get(stockKey(hotel, room, night)) ?? 0)))
    const average = (rate: Rate) => {
      const ordinary = hotel.basePrice * room.price * rate.price
      return Math.round(demands.reduce((sum, demand) => sum + Math.round(ordinary * demand), 0) / nights.length) + fen
    }
    return open.filter(({ onlyIn }) => !onlyIn || onlyIn.includes(room.name)).map((rate) => {
      const price = average(rate)
      return { room, rate, left: rate.isSoldOut ? 0 : left, price, saved: rate.isAgreement ? Math.round(average(publicRate) - price) : 0 }
    })
  })
}

/** Yuan, exact to the fen. */
export const reduced = (price: number, ...reductions: number[]) =>
  Math.max(0, Math.round(reductions.reduce((rest, yuan) => rest - yuan, price) * 100) / 100)

/** The travel standard: how many yuan a night enterprises allow. */
export const standards = {
  byCity: { 上海: 600, 北京: 600, 广州: 500, 深圳: 500, 杭州: 500, 成都: 500 } as Partial<Record<string, number>>,
  atHome: 400,
  abroad: 1000,
}
export const standardIn = (town: Town) => standards.byCity[town.name] ?? ('country' in town ? standards.abroad : standards.atHome)
