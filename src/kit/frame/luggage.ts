import { isHis } from './owner'
import { onReady, type OpenPage, usePage } from '../pageLife'

/** What pages share outside the kit, above all the last search. Each finds its own when the user comes back to it. */
export interface Luggage {
  pack(): unknown
  unpack(packed: unknown, reach: Reach): void
}
/** How much a page finds again: what is its own, also the search that it usually takes over from those that have lain on it, or all. */
export type Reach = 'handOvers' | 'search' | 'all'

let luggage: Luggage = { pack: () => undefined, unpack: () => {} }
export const carry = (own: Luggage) => void (luggage = own)

/** What lies there now is what the page has known. */
const isShared = (page: OpenPage) => (!page.isFixed || page.writesLuggage) && isHis(page)

/** For what a page would lose by a reload. */
export const luggageOf = (page: OpenPage, isOnTop: boolean) => isOnTop && isShared(page) ? luggage.pack() : page.luggage

/** The page is about to be covered. */
export function packFor(page?: OpenPage) {
  if (page && isShared(page)) page.luggage = luggage.pack()
}

/**
 * Whatever is searched on the pages over a form, it finds again what it was opened with. `isWritten`: the form writes its own search
 * there, so that it finds what it had when it was covered.
 */
export function fixLuggage(isWritten = false) {
  const page = usePage()
  page.writesLuggage = isWritten
  const fix = () => void (page.luggage = luggage.pack())
  page.isFixed = true
  fix()
  // Its load may have changed it.
  onReady(fix)
}

/** Before a page shows again. What the closed ones have left is not meant for it, unless he chose it there. */
export function unpackFor(page: OpenPage | undefined, closed: OpenPage[]) {
  if (!page || !closed.length || !isHis(page)) return
  // He comes from the sign-in: the end of his session has cleared what this tab had at hand too.
  if (!page.isLoaded && closed.every(({ settings }) => settings.isForAnybody)) return unpackAll(page)
  const isChoice = closed.every(({ settings }) => settings.isPicker)
  const isWhole = !page.isLoaded || [page, ...closed].some(({ isFixed }) => isFixed)
  if (!isChoice && page.luggage) {
    // The last search is that of the page from which a form was opened.
    const searched = !page.isFixed && closed[closed.findIndex(({ isFixed }) => isFixed) - 1]?.luggage
    if (searched) luggage.unpack(searched, 'search')
    luggage.unpack(page.luggage, isWhole && !searched ? 'search' : 'handOvers')
  }
  else if (isChoice && page.isFixed) page.luggage = luggage.pack()
}

/** For a page that is opened anew after a reload or by the browser's "forward". */
export function unpackAll(page?: OpenPage) {
  if (page?.luggage && isHis(page)) luggage.unpack(page.luggage, 'all')
}
