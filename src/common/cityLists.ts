import dayjs from 'dayjs'
import { $dataManager } from './dataManager'

interface CityLists {
  lastModifyTime: string | null
  allCityList: object[]
}

/** A city list cached on the phone under `key`, since it is large and rarely changes. `ask` receives the cached version. */
export function keptCities<Cities extends CityLists>(key: string, ask: (LastModifyTime: string | null) => Promise<Cities>) {
  const stored = () => $dataManager.getDBData<Cities>('globalData', key)

  /** Asks the service, and keeps its cities when they are newer than those on the phone. */
  async function load() {
    const version = (await stored())?.lastModifyTime ?? null
    const cities = await ask(version)
    if (!version || dayjs(cities.lastModifyTime).isAfter(version)) await $dataManager.setDBData('globalData', key, cities)
    return cities
  }

  /** The cached cities; fetched from the service the first time. */
  async function get() {
    const cities = await stored()
    return cities?.allCityList.length ? cities : load()
  }

  return { load, get }
}
