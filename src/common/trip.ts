import { markRaw, watch } from 'vue'
import { isHis } from '@/kit/frame/owner'
import { currentPage, type OpenPage, pages, usePage } from '@/kit/page'
import type { Matter } from '@/kit/pageLife'
import { storage } from '@/kit/phone/storage'
import { configuredIds } from './addresses'
import { inChannel, promotionRefId } from './channels'
import { isSameId } from './endpoint'
import { distributionPlatId } from './products'
import { ofPage, ofRide, ofSearch } from './scopes'
import {
  copyOf,
  GetSettings,
  isTabOver,
  parse,
  type Search,
  searchAnew,
  shownSearch,
  showTrip,
  startSearch,
  type TripTerms,
} from './settings'
import { keepOutOfStorage, readStores, writeStores } from './store'
import { pick } from './utils/pick'

declare module '@/kit/pageLife' {
  interface Matter extends TripTerms {
    /** Pages that open from one another share it. */
    search: Search
  }
  interface RouteSettings {
    /** Every other page begins anew. */
    isOfTrip?: boolean
  }
}

/** Some channels book only privately. */
const firstPurpose = () =>
  inChannel('alwaysPrivate') || [configuredIds().plantId, GetSettings().platId].map(Number).includes(distributionPlatId) ? 0 : 1

/** A link may name the purpose, as may whoever opens a search for it. */
function namedPurpose({ isPrivate, istravelbussiness, ...query }: OpenPage['query']) {
  if (istravelbussiness !== undefined) return Number(istravelbussiness === '1')
  return isPrivate === '1' || 'from-private-recommend' in query ? 0 : undefined
}

const cameWithApplication = () => Number(GetSettings().RefId) > 0

let begun: Partial<TripTerms> = {}

const heldFields = [...ofPage.settings, ...ofSearch]

/** Pages that open from one another share a search. What lies over an order form has its own, but for the form's pickers. */
function searchFor({ settings }: Pick<OpenPage, 'settings'>, opener?: OpenPage, kept?: Search): Search {
  if (!kept) return shownSearch().isFixed && !settings.isPicker ? searchAnew() : shownSearch()
  const holder = pages.find(({ matter }) => kept.ids.includes(matter.search.ids[0]!))
  // A picker chooses for the page below, also when "forward" leads to it and that one has changed its search since.
  if (!holder && settings.isPicker && opener) return opener.matter.search
  const { search } = holder?.matter ?? { search: markRaw(kept) }
  // What the pages below have kept of it may be older.
  const texts = Object.fromEntries(heldFields.map(field => [field, kept.texts[field]]))
  return Object.assign(search, { ids: kept.ids, texts })
}

/** What a new page books, until something is chosen on it. */
export function tripFor(page: Pick<OpenPage, 'route' | 'query' | 'settings'>, opener?: OpenPage, kept?: Matter): Matter {
  const search = searchFor(page, opener, kept?.search)
  if (kept) return { ...kept, search }
  const goesOn = !!opener && page.settings.isOfTrip
  // Only a channel's members come in with an application.
  const keepsApplication = goesOn || cameWithApplication()
  return {
    bookingMethod: namedPurpose(page.query) ?? (goesOn ? opener.matter.bookingMethod : firstPurpose()),
    ProcessInstanceId: (keepsApplication && opener?.matter.ProcessInstanceId) || '',
    hotelCouponFilter: goesOn ? opener.matter.hotelCouponFilter : undefined,
    hotelPersons: goesOn ? opener.matter.hotelPersons : undefined,
    channel: isSameId(page.query.RefId, promotionRefId) ? promotionRefId : goesOn ? opener.matter.channel : undefined,
    search,
    ...begun,
  }
}

/** Every booking begins here: `open` opens its first page, which takes over what has been chosen for it, and passes it on. */
export function beginTrip<Result>(trip: Partial<TripTerms>, open: () => Result): Result {
  begun = trip
  try {
    return open()
  }
  finally {
    begun = {}
  }
}

/** For `beginTrip`: the application that was chosen where it begins, and none of an earlier search. */
export const underApplication = (ProcessInstanceId = ''): Partial<TripTerms> =>
  ProcessInstanceId || !cameWithApplication() ? { ProcessInstanceId } : {}

/** What the calling page books. A choice on it reaches the pages that open from there, and no other. */
export const useTrip = (): TripTerms => usePage().matter

/** An application has served once its order exists; one channel keeps it for further orders. */
export function endApplication() {
  if (inChannel('keepsApplication')) return
  for (const { matter } of pages) matter.ProcessInstanceId = ''
}

const places = 'places'

/** On an order form: whatever is searched on the pages over it, it finds again what it was opened with. */
export function fixSearch() {
  const { matter } = usePage()
  if (!matter.search.isFixed) matter.search = copyOf(matter.search, true)
}

/** To another member or enterprise, without a ride's places and what a web page was opened with. */
export function passSearchOn(goingOn: OpenPage[]) {
  const search = searchAnew()
  for (const field of ofPage.settings) search.texts[field] = undefined
  for (const { matter, drafts } of goingOn) {
    matter.search = search
    delete drafts[places]
  }
}

/** The stores tell of a ride on the page on top. Back there, it is as that page has known it, unless he has just picked a place for it. */
function showPlaces(page: OpenPage, before?: OpenPage) {
  const kept = page.drafts[places] as ReturnType<typeof readStores> | undefined
  if (kept && !before?.settings.isPicker) writeStores(kept)
  page.readers[places] = () => {
    if (page !== currentPage() || !isHis(page)) return page.drafts[places]
    const now = readStores(ofPage.stores)
    // Nothing is kept where nobody has looked for a ride.
    return Object.keys(now.indexCar!).length ? (page.drafts[places] = now) : undefined
  }
}

const lastSearch = 'lastSearch'

/** Web pages, and whoever doesn't know his page, read its trip and its search in the record. */
export function startTrips() {
  startSearch(heldFields, parse(storage.get(lastSearch)))
  keepOutOfStorage({ ...ofPage.stores, indexCar: [...ofPage.stores.indexCar, ...ofRide] })
  return watch(() => [currentPage(), { ...currentPage()?.matter }] as const, ([page, matter], earlier) => {
    if (!page) return
    const before = earlier?.[0]
    const { search, ...trip } = matter as Matter
    showTrip(trip, isHis(page) ? search : shownSearch())
    if (page !== before && isHis(page)) showPlaces(page, before)
  }, { flush: 'sync' })
}

/** The next start of the app begins with the search with which this one was left. */
export function keepLastSearch() {
  const keep = () => isTabOver() || storage.set(lastSearch, JSON.stringify(pick(GetSettings(), ofSearch)))
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && keep())
  addEventListener('pagehide', keep)
}
