import type { FrequentlyUsedItem } from '../../../src/common/endpoints/member/frequentlyUsed'
import { worldPart } from '../../machinery/world'
import { type Hotel, hotelWithId, pictureOf } from '../hotels/hotels'
import type { Member } from '../members/members'
import { people } from '../members/people'

const hotelEntry = (hotel: Hotel): FrequentlyUsedItem => ({
  productType: 1,
  productName: hotel.name,
  mainKey: hotel.id,
  logoUrl: pictureOf(hotel),
  arrivalCity: `${hotel.town.id}`,
  arrivalCityName: hotel.town.name,
})
const hotels = (...ids: number[]) => ids.map(id => hotelEntry(hotelWithId(id)!))

const shanghai = { arrivalCity: '321', arrivalCityName: '上海' }
const toBeijing = { departureCity: '321', departureCityName: '上海', arrivalCity: '53', arrivalCityName: '北京' }

const used: FrequentlyUsedItem[] = [
  ...hotels(321009),
  {
    ...toBeijing,
    productType: 5,
    productCode: 'NV',
    productName: '诺万航空',
    mainKey: 'NV1021',
    // Kept as the lists of flights and trains have filed it.
    departureDate: '2025-11-03 08:00:00',
    arrivalDate: '2025-11-03 10:20:00',
    departureInfo: '虹桥机场T2',
    arrivalInfo: '首都机场T3',
    departureCode: 'SHA',
    arrivalCode: 'BJS',
    requiredTime: '2小时20分',
  },
  {
    ...toBeijing,
    productType: 6,
    mainKey: 'G2',
    departureDate: '2025-11-03 07:00',
    arrivalDate: '2025-11-03 12:18',
    departureInfo: '上海虹桥',
    arrivalInfo: '北京南',
    departureCode: 'SHA',
    arrivalCode: 'BJS',
    requiredTime: '5小时18分',
  },
  {
    ...shanghai,
    productType: 7,
    productCode: 2,
    productName: '江畔科技大厦',
    remark: '公司',
    arrivalInfo: '浦东新区滨江大道1200号',
    lat: '31.2412',
    lng: '121.5018',
  },
  { ...shanghai, productType: 7, productCode: 4, productName: '虹桥国际机场', arrivalInfo: '长宁区虹桥路2550号', lat: '31.198', lng: '121.336' },
]
const booked = hotels(321001, 53004)
const seen = hotels(321004, 321005, 53002)

const isSame = (one: FrequentlyUsedItem, other: FrequentlyUsedItem) =>
  one.productType === other.productType
  && (one.mainKey ? String(one.mainKey) === String(other.mainKey) : one.productName === other.productName)

interface Lists {
  used: (FrequentlyUsedItem & { id: number })[]
  booked: FrequentlyUsedItem[]
  seen: FrequentlyUsedItem[]
}

/** Members who start with entries in their lists. */
const regulars = [people.traveller.phone, people.sales.phone]

/** What members book often, and lately. */
export const frequentlyUsedOf = worldPart(() => {
  const lists = new Map<string, Lists>()
  let count = 0

  function of({ MemberId, person }: Member): Lists {
    const own = lists.get(MemberId) ?? { used: [], booked: [], seen: [] }
    if (!lists.has(MemberId) && regulars.includes(person.phone)) {
      Object.assign(own, { used: used.map(entry => ({ ...entry, id: ++count })), booked, seen })
    }
    lists.set(MemberId, own)
    return own
  }

  return {
    of,
    /** Adds an entry unless it is there already. */
    add(member: Member, entry: FrequentlyUsedItem) {
      const own = of(member)
      const known = own.used.find(other => isSame(other, entry))
      if (!known) own.used.unshift({ ...entry, id: ++count })
      else if (entry.productType === 7 && entry.productCode) Object.assign(known, entry)
    },
    /** What was lately booked or seen, without the entries that are in the often-used list. */
    recent: (member: Member, list: 'booked' | 'seen') =>
      of(member)[list].filter(entry => !of(member).used.some(other => isSame(other, entry))),
    hasHotel: (member: Member, id: number) => of(member).used.some(entry => isSame(entry, { productType: 1, mainKey: id })),
  }
})
