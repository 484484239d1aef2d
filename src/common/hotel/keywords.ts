import { gift } from '@/kit/draft'
import { navigateBack } from '@/kit/page'
import { abroadHotelVicinity, type PlaceEntry } from '../endpoints/hotel/abroad'
import { ScatteredGetHotelFilter } from '../endpoints/hotel/search'
import { globalData } from '../globalData'
import { productTypeConfig } from '../products'
import { $request } from '../request'
import { changeSettings, GetSettings, notePick } from '../settings'
import { getCurrentCity, type MapPoint } from '../travel/position'
import { trackedRequest } from '../analytics/trackedRequest'
import { changeHotelSearch, getHotelSearch } from './search'
import { fieldsAroundPhone } from './searchForm'
import type { FilterGroup, FilterItem } from './types'

/** A hotel, place, brand or word that a search was narrowed by. */
export interface ChosenKeyword extends FilterItem {
  CityId?: string
}

/** What the keyword page offers of a city. */
export interface HotelPlaces {
  /** The most popular, at most 8. */
  HotelBrand: FilterItem[]
  /** These begin with "不限". */
  HotelBusiness: FilterItem[]
  HotelArea: FilterItem[]
  HotelStation: FilterItem[]
}

declare module '@/common/settings' {
  interface Settings {
    /** The last choices, the newest first: at home, abroad and in the hotel group's own search. */
    HotelBusinessHistoryData?: ChosenKeyword[]
    internationalHotelBusinessHistoryData?: ChosenKeyword[]
    VeldraHotelBusinessHistoryData?: ChosenKeyword[]
  }
}

declare module '@/common/globalData' {
  interface GlobalData extends Partial<HotelPlaces> {
    /** The city of these lists. */
    descCode?: string
    /** All brands, by group. */
    HotelBrandList?: FilterGroup & { Level: 3 }
    /** Where the phone was when a search was last made around it. */
    HotelTempLocation?: MapPoint
  }
}

/** Those that the page of all business areas shows. */
export const businessAreas = gift<FilterItem[]>('businessAreas')

/** What the kinds of keywords and destinations are called. */
export const typeNames: Partial<Record<number, string>> = { 1: '酒店', 2: '地标', 3: '商圈', 4: '行政区', 5: '城市', 6: '品牌', 11: '关键字' }

// ---- the choice

const records = {
  home: { history: 'HotelBusinessHistoryData', search: 'HotelSearchData' },
  abroad: { history: 'internationalHotelBusinessHistoryData', search: 'internationalHotelSearchData' },
  veldra: { history: 'VeldraHotelBusinessHistoryData', search: undefined },
} as const
export type KeywordSearch = keyof typeof records

export const getKeywordHistory = (kind: KeywordSearch): ChosenKeyword[] => GetSettings()[records[kind].history] ?? []
export const setKeywordHistory = (kind: KeywordSearch, history: ChosenKeyword[]) => changeSettings({ [records[kind].history]: history })

/** Narrows the search to it, and gives the new history. The hotel group's own search keeps no keyword. */
export function chooseKeyword(kind: KeywordSearch, chosen: ChosenKeyword, others: ChosenKeyword[]) {
  const { history, search } = records[kind]
  changeSettings((settings) => {
    settings[history] = [chosen, ...others]
    if (search && settings[search]) settings[search].IndexKey = { Id: chosen.Value, Name: chosen.Name }
    settings.isHotelDetailBack = false
  })
  notePick()
  return [chosen, ...others]
}

/** Chooses from a page opened by the keyword page, and goes back past both. Choices in other cities stay in the history. */
export function chooseFromList(kind: KeywordSearch, chosen: ChosenKeyword) {
  const others = getKeywordHistory(kind).filter(({ Value }) => Value !== chosen.Value)
  chooseKeyword(kind, chosen, others.slice(0, 8))
  navigateBack(2)
}

// ---- what a city offers

const longestLocating = 5000

/**
 * The city of the search. Whoever has come by a link may have none yet: at home that is then the one he is in, as on a home
 * page, or else 广州; abroad 曼谷.
 */
export async function getKeywordCity(isInternational: boolean): Promise<string> {
  const city = () => getHotelSearch(isInternational).CityId
  if (isInternational || city()) return city() || '5_3187'
  const timeUp = new Promise<void>(resolve => setTimeout(resolve, longestLocating))
  const located = await Promise.race([getCurrentCity(productTypeConfig.hotel).catch(() => {}), timeUp])
  if (located && !city()) changeHotelSearch(fieldsAroundPhone(located))
  return city() || '5_226'
}

const config = { notNeedAbort: true }

/** Cached until the city changes or the app restarts. */
export async function getHotelPlaces(city: string, isInternational: boolean, isTracked = true): Promise<Partial<HotelPlaces>> {
  if (globalData.descCode === city) return globalData
  const places = await (isInternational ? placesAbroad(city) : placesAtHome(city, isTracked))
  return Object.assign(globalData, places, { descCode: city })
}

async function placesAtHome(DestCode: string, isTracked: boolean): Promise<HotelPlaces> {
  const params = { DestCode, DataType: [3, 4, 8] }
  const label = isTracked ? '获取散房酒店筛选信息' : undefined
  const reply = await trackedRequest(label, { apiName: ScatteredGetHotelFilter, params, config })
  const { FilterBrandAll, FilterBusiness, FilterArea, FilterAirportTrainStattion } = reply
  return {
    HotelBrand: FilterBrandAll?.List?.slice(1, 9) ?? [],
    HotelBusiness: FilterBusiness?.List ?? [],
    HotelArea: FilterArea?.List ?? [],
    HotelStation: FilterAirportTrainStattion?.List ?? [],
  }
}

async function placesAbroad(descCode: string): Promise<HotelPlaces> {
  const { data } = await $request({ apiName: abroadHotelVicinity, params: { descCode }, config })
  const items = (entries: PlaceEntry[] = []) => entries.map(({ name, value }) => ({ Name: name, Value: value }))
  return {
    HotelBrand: items(data?.hotBrands),
    HotelBusiness: items(data?.hotSpots),
    HotelArea: [],
    HotelStation: items(data?.airportAndStations),
  }
}

/** Domestic cities share one cached brand tree; for cities abroad it is fetched each time. */
export async function getHotelBrands(DestCode: string, isInternational: boolean) {
  const fetchBrands = async () => (await $request({
    apiName: ScatteredGetHotelFilter,
    params: { DestCode, DataType: [3, 4] },
    config,
  })).FilterBrand
  return isInternational ? fetchBrands() : (globalData.HotelBrandList ??= await fetchBrands())
}
