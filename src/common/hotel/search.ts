import { currentDay } from '../calendar/date'
import { changeSettings, GetSettings } from '../settings'
import type { HotelPlace } from './place'
import type { FilterValue, HotelCondition, HotelKeyword, HotelSearchData, HotelSearchParams } from './types'

declare module '@/common/settings' {
  interface Settings {
    /** The user came back to the list without choosing anything. */
    isHotelDetailBack?: boolean
  }
}

// ---- the stored search

export const fieldOf = (isInternational: boolean) => isInternational ? 'internationalHotelSearchData' : 'HotelSearchData'

export const getHotelSearch = (isInternational = false): HotelSearchData => GetSettings()[fieldOf(isInternational)] ?? {}

type NoPlace = { [Field in keyof HotelPlace]?: never }

/** Reads the search afresh and changes some of its fields, of its place all or none; the others keep what other pages have written. */
export function changeHotelSearch(change: Omit<HotelSearchData, keyof HotelPlace> & (HotelPlace | NoPlace), isInternational = false) {
  const field = fieldOf(isInternational)
  const dated = change.Date && { DatedOn: currentDay() }
  changeSettings(settings => void (settings[field] = { ...settings[field], ...dated, ...change }))
}

// ---- what a search is narrowed by

const order: HotelCondition['Type'][] = [
  'IndexKey',
  'Area',
  'protocol',
  'brand',
  'bedFood',
  'people',
  'screen',
  'price',
  'star',
  'header',
  'savingBonus',
]

export const keywordCondition = (keyword?: HotelKeyword): HotelCondition[] => keyword?.Id
  ? [{ Value: keyword.Id, Name: keyword.Name, Type: 'IndexKey' }]
  : []

export const bonusConditions = (rules: { Id: FilterValue, Rule: string }[]): HotelCondition[] =>
  rules.map(({ Id, Rule }) => ({ Value: Id, Name: Rule, Type: 'savingBonus' }))

/** The conditions in the order that a search lists them, without those that repeat the keyword. */
export function inOrder(conditions: HotelCondition[]): HotelCondition[] {
  const keyword = conditions.find(({ Type }) => Type === 'IndexKey')
  return order.flatMap(type => conditions.filter(({ Type, Value }) => Type === type && (type === 'IndexKey' || Value !== keyword?.Value)))
}

/** Business areas, districts, airports and stations. */
export const IsAreaId = (value = '') => /^(3|4|14)_/.test(value)

// ---- the request

const hotelPageSize = 20

/** Asks for the first page. `IsTravelBussiness`: 1 business, 0 private. */
export function hotelSearchParams(search: HotelSearchData, conditions: HotelCondition[], IsTravelBussiness: number): HotelSearchParams {
  const {
    CityId = '',
    Date: [ArrivalDate = '', DepartureDate = ''] = [],
    Rank = 1,
    postion: { Name = '', Location = [], CoordType = '' } = {},
  } = search
  const hasPlace = conditions.some(({ Type }) => Type === 'IndexKey' || Type === 'Area')
  const isAroundPosition = !hasPlace && Location.length === 2
  return {
    DestCode: CityId,
    ArrivalDate,
    DepartureDate,
    Rank,
    IsTravelBussiness,
    isInternational: false,
    SearchType: 0,
    Page: { Index: 1, Size: hotelPageSize },
    FilterList: [...isAroundPosition ? [Name] : [], ...inOrder(conditions).map(({ Value }) => Value)],
    ClientLocation: isAroundPosition ? Location.join() : '',
    CoordType: isAroundPosition ? CoordType : '',
  }
}

const decisive = ['DestCode', 'ArrivalDate', 'DepartureDate', 'Rank', 'IsTravelBussiness', 'FilterList', 'ClientLocation'] as const

/** Whether two requests find the same hotels in the same order. */
export const isSameSearch = (a: Partial<HotelSearchParams>, b: HotelSearchParams) =>
  decisive.every(field => String(a[field]) === String(b[field]))

export const countPersons = (rooms: { personCount: number }[]) => rooms.reduce((total, { personCount }) => total + personCount, 0)
