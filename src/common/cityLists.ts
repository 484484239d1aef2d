import dayjs from 'dayjs'
import { $dataManager } from './dataManager'

interface CityLists {
  lastModifyTime: string | null
  allCityList: object[]
}

/** Cities are many and rarely change: the phone keeps them under the key. `ask` is told which version it has. */
export function keptCities<Cities extends CityLists>(key: string, ask: (LastModifyTime: string | null) => Promise<Cities>) {
  const stored = () => $dataManager.getDBData<Cities>('globalData', key)

  /** Asks the service, and keeps its cities when they are newer than those on the phone. */
  async function load() {
    const version = (await stored())?.lastModifyTime ?? null
    const cities = await ask(version)
    if (!version || dayjs(cities.lastModifyTime).isAfter(version)) await $dataManager.setDBData('globalData', key, cities)
    return cities
  }

  /** Those on the phone; the first time the service's. */
  async function get() {
    const cities = await stored()
    return cities?.allCityList.length ? cities : load()
  }

  return { load, get }
}
