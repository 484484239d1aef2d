import { keepPage } from '@/kit/frame/keptPages'
import { carry, type Reach } from '@/kit/frame/luggage'
import type { OpenPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { ofPage, ofRide, ofSearch, ofTab } from './scopes'
import { changeSettings, GetSettings, holdInThisTab, isTabOver, parse, type Settings } from './settings'
import { keepOutOfStorage, readStores, writeStores } from './store'
import { pick } from './utils/pick'

interface Packed {
  settings: Settings
  search: Settings
  tab: Settings
  stores: Record<string, object>
}

function pack(): Packed {
  const settings = GetSettings()
  return {
    settings: pick(settings, ofPage.settings),
    search: pick(settings, ofSearch),
    tab: pick(settings, ofTab),
    stores: readStores(ofPage.stores),
  }
}

function unpack(packed: unknown, reach: Reach) {
  const { settings, search, tab, stores } = packed as Packed
  changeSettings((now) => {
    const back: [(keyof Settings)[], Settings][] = [[ofPage.settings, settings]]
    if (reach !== 'handOvers') back.push([ofSearch, search])
    if (reach === 'all') back.push([ofTab, tab])
    for (const [fields, kept] of back) {
      for (const field of fields) delete now[field]
      Object.assign(now, kept)
    }
  })
  writeStores(stores)
}

/** A ride's places and what a web page was opened with mean nothing in another enterprise. */
export const forgetLuggage = () =>
  unpack({ settings: {}, search: pick(GetSettings(), ofSearch), tab: {}, stores: {} }, 'all')

/** What was searched last on a covered page changes: the user finds it so when he comes back. */
export function changeSearchBelow(page: OpenPage, change: (search: Settings) => Settings) {
  const packed = page.luggage as Packed | undefined
  if (!packed) return
  Object.assign(packed.search, change(packed.search))
  keepPage(page, false)
}

const lastSearch = 'lastSearch'

export function startLuggage() {
  holdInThisTab([...ofPage.settings, ...ofSearch, ...ofTab], parse(storage.get(lastSearch)))
  keepOutOfStorage({ ...ofPage.stores, indexCar: [...ofPage.stores.indexCar, ...ofRide] })
  carry({ pack, unpack })
}

/** The next start of the app begins with the search with which this one was left. */
export function keepLastSearch() {
  const keep = () => isTabOver() || storage.set(lastSearch, JSON.stringify(pick(GetSettings(), ofSearch)))
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && keep())
  addEventListener('pagehide', keep)
}
