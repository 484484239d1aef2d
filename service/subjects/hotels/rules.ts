import { chance } from '../../machinery/chance'
import { isGroupBrand } from './brands'
import type { Hotel, Offer } from './hotels'
import { districtsIn } from './places'

/** A hotel as a search finds it. */
export interface Found {
  hotel: Hotel
  /** The cheapest room that fits; none when the hotel is full. */
  best?: Offer
  /** In yuan a night: the price, the bonus paid back, and the travel standard. */
  price: number
  bonus: number
  standard: number
}

type Rules<Subject> = Record<string, (subject: Subject, id: string) => boolean>

const beds = ['', '大床', '双床', '多床']
export const freeCancel = '9'

/** Filters on a room and its rate, by the kind of filter. */
const offerRules: Rules<Offer> = {
  10: ({ room }, id) => room.bed === beds[Number(id)],
  12: ({ rate }, id) => id === freeCancel ? rate.isFreeCancel : rate.breakfasts >= Number(id),
  15: ({ room }, id) => room.people >= Number(id),
}

const noUpperLimit = 1500

/** Filters on a hotel, by the kind of filter. */
const hotelRules: Rules<Found> = {
  3: ({ hotel }, id) => hotel.area.id === Number(id),
  4: ({ hotel }, id) => districtsIn(hotel.town).some(district => district.id === Number(id) && district.name === hotel.area.district),
  6: ({ hotel: { brand } }, id) => [brand?.id, brand?.groupId].includes(Number(id)),
  // Facilities from 2001 on are known only to the search.
  7: ({ hotel }, id) => Number(id) > 2000 ? chance(hotel.id, Number(id)) < 0.7 : hotel.facilities.includes(Number(id)),
  8: ({ hotel }, id) => hotel.stars === Number(id),
  9({ best, price }, id) {
    const [least = 0, most = noUpperLimit] = id.split(',').map(Number)
    return !!best && price >= least && (most >= noUpperLimit || price <= most)
  },
  11: ({ hotel }, id) => isCalled(hotel, id),
  16: ({ hotel }, id) => agreementsOf(hotel).includes(id),
  17: ({ hotel, best, price, standard }, id) => id === '1' ? !!best && price <= standard : hotel.isAgreement,
  18: ({ price, bonus, standard }, id) => bonus > 0 && price <= standard * (1 - Number(id) / 100),
  99: ({ hotel }, id) => id === '2' ? hotel.isGuaranteed : isGroupBrand(hotel.brand),
}

/** For these kinds all chosen values must match; for the others one is enough. */
const cumulative = ['7', '12', '17', '99']

/** The ids after "16_" that find the hotel. */
export const agreementsOf = ({ id, brand, isAgreement, reduction }: Hotel): string[] => isAgreement
  ? ['all', ...reduction ? ['reduced'] : [], ...brand ? ['chains', `${brand.groupId}`, `${brand.id}`] : [`${id}`]]
  : []

export const isCalled = ({ town, name, formerName = '', address }: Hotel, key: string) =>
  key.split(/\s+/).every(word => `${town.name}${name} ${formerName} ${address}`.includes(word))

/** The chosen ids, by kind. */
export type Chosen = Partial<Record<string, string[]>>
export function chosenIds(values: string[]): Chosen {
  const chosen: Record<string, string[]> = {}
  for (const value of values) {
    const [kind = '', ...id] = value.split('_')
    ;(chosen[kind] ??= []).push(id.join('_'))
  }
  return chosen
}

const passing = <Subject>(rules: Rules<Subject>) => (chosen: Chosen, subject: Subject) =>
  Object.entries(rules).every(([kind, fits]) => {
    const ids = chosen[kind] ?? []
    return !ids.length || (cumulative.includes(kind) ? ids.every(id => fits(subject, id)) : ids.some(id => fits(subject, id)))
  })

export const offerPasses = passing(offerRules)
export const hotelPasses = passing(hotelRules)
