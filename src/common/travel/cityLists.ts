import { asTime } from '../calendar/date'
import { $dataManager } from '../dataManager'
import type { Endpoint, Envelope } from '../endpoint'
import { GetCarCityList } from '../endpoints/car/places'
import { GetAirportCityList } from '../endpoints/cities/airports'
import { GetTrainStationList } from '../endpoints/cities/stations'
import { abroadHotelHotCities, SearchHotelDestinationList } from '../endpoints/hotel/cities'
import { $request } from '../request'

/** A list that is cached on the phone under `key`, since it is large and rarely changes. `read` finds its version and lists in a reply. */
function kept<Params extends object, Answer extends Envelope, Lists extends Record<string, object[]>>(
  key: string,
  apiName: Endpoint<Params, Answer>,
  fields: NoInfer<Omit<Params, 'LastModifyTime'>>,
  read: (reply: Answer) => [version: string | undefined, lists: Lists],
) {
  type Kept = Lists & { lastModifyTime: string | null }

  async function stored() {
    const record = await $dataManager.getDBData<Kept>('globalData', key).catch(() => undefined)
    return Object.values(record ?? {}).some(list => Array.isArray(list) && list.length) ? record : undefined
  }

  /** Asks the service, and keeps its lists when they are newer than those on the phone. */
  async function load(): Promise<Kept> {
    const old = await stored()
    const LastModifyTime = old?.lastModifyTime ?? null
    const params = { ...fields, LastModifyTime } as Params
    const [version, lists] = read(await $request({ apiName, params, config: { notNeedAbort: true } }))
    if (old && LastModifyTime && version && !asTime(version).isAfter(LastModifyTime)) return old
    const record = { ...lists, lastModifyTime: version ?? null }
    // A full phone still shows the list; it is asked for again the next time.
    await $dataManager.setDBData('globalData', key, record).catch(() => {})
    return record
  }

  /** The cached lists; fetched from the service the first time. */
  const get = async () => await stored() ?? load()

  return { load, get }
}

const airports = (key: string, isInternational: boolean) =>
  kept(key, GetAirportCityList, isInternational ? { IsInternational: 1 } : {}, reply => [reply.LastModifyTime, {
    airportNameFirstList: reply.AirportNameFirstList ?? [],
    hotCityList: (reply.HotCityList ?? []).map(city => ({ ...city, isInternational })),
  }])

export const cityLists = {
  hotel: kept('HOTEL_CITY_LIST', SearchHotelDestinationList, { CityOnly: true, Type: 1, IsInternational: false }, reply =>
    [reply.LastModifyTime, { allCityList: reply.AllCityList ?? [], hotCityList: reply.HotCityList ?? [] }]),

  /** Grouped by letter, unlike the domestic cities. */
  internationalHotel: kept('INTERNATIONAL_HOTEL_CITY_LIST', abroadHotelHotCities, {}, ({ data }) =>
    [data.LastModifyTime, { allCityList: data.groupedHotCity ?? [], hotCityList: data.HotCityList ?? [] }]),

  airport: airports('AIRPORT_CITY_LIST', false),
  internationalAirport: airports('INTERNATIONAL_AIRPORT_CITY_LIST', true),

  train: kept('TRAIN_CITY_LIST', GetTrainStationList, { key: '' }, reply => [reply.LastModifyTime, {
    stationNameFirstList: (reply.StationNameFirstList ?? []).map(group => ({ ...group, firstName: group.NameFirst.toUpperCase() })),
    hotStationList: reply.HotStationList ?? [],
  }]),

  car: kept('CAR_CITY_LIST', GetCarCityList, {}, (reply) => {
    if (!reply.Data) throw reply
    return [reply.Data.LastModifyTime, { allCityList: reply.Data.CityGroupList ?? [] }]
  }),
}

/** Renews lists in the background. A failure says nothing: the page that needs the list asks again. */
export function warmCityLists(...names: (keyof typeof cityLists)[]) {
  for (const name of names) cityLists[name].load().catch(() => {})
}
