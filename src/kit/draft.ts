import { dialogs } from './dialogs'
import { luggageOf, unpackAll } from './frame/luggage'
import { ownerOf } from './frame/owner'
import { addressOf, currentPage, type OpenPage, pages, renew, usePage } from './page'

type Drafts = Record<string, unknown>
const key = 'drafts'

/** What the last reload left for the pages that it brought back, until each takes its own. */
const left = new WeakMap<OpenPage, Drafts>()
const readers = new WeakMap<OpenPage, Record<string, () => unknown>>()

/** What the open pages would lose, in their order. */
export const draftsOfPages = () => pages.map((page) => {
  const now = Object.entries(readers.get(page) ?? {}).map(([name, read]) => [name, read()]).filter(([, draft]) => draft !== undefined)
  const drafts: Drafts = { ...left.get(page), ...Object.fromEntries(now) }
  return { address: addressOf(page), drafts, luggage: luggageOf(page, page === currentPage()), owner: ownerOf(page) }
})

/** Hands them to the same pages in the same places. A page opened later is another one, and starts empty. */
export function giveDrafts(kept: ReturnType<typeof draftsOfPages>) {
  pages.forEach((page, place) => {
    if (kept[place]?.address !== addressOf(page)) return
    left.set(page, kept[place].drafts)
    page.luggage = kept[place].luggage
    page.owner = kept[place].owner
  })
  unpackAll(currentPage())
}

/** Before the user is signed out: when he comes back, he finds these pages as after a reload. */
export function putAway(isMeant: (page: OpenPage) => boolean) {
  const kept: ReturnType<typeof draftsOfPages> = JSON.parse(JSON.stringify(draftsOfPages()))
  pages.forEach((page, place) => {
    if (!ownerOf(page) || !isMeant(page)) return
    const fresh = renew(page)
    left.set(fresh, kept[place]!.drafts)
    fresh.luggage = kept[place]!.luggage
    // Nobody answers for him what they ask.
    dialogs.modals = []
  })
}

/** Drafts are in the tab's storage only between the end of one app and the start of the next. */
export function keepDraftsOverReload() {
  try {
    giveDrafts(JSON.parse(sessionStorage.getItem(key) ?? '[]'))
    sessionStorage.removeItem(key)
    addEventListener('pagehide', () => {
      try {
        sessionStorage.setItem(key, JSON.stringify(draftsOfPages()))
      }
      catch {
        // There is no room for them.
      }
    })
    addEventListener('pageshow', () => sessionStorage.removeItem(key))
  }
  catch {
    // A browser that gives no storage keeps no drafts.
  }
}

/** The draft that a reload has left for another page, as long as that one has not taken it. */
export const draftOf = <Draft>(page: OpenPage, name: string) => left.get(page)?.[name] as Draft | undefined

/**
 * What the user has entered outlives a reload. `read` gives it as plain data, never a password or a card's number, or undefined
 * while there is nothing to keep. The returned function gives, once, what was read before the reload.
 */
export function draft<Draft>(name: string, read: () => Draft | undefined) {
  const page = usePage()
  readers.set(page, { ...readers.get(page), [name]: read })
  return () => {
    const drafts = left.get(page)
    const kept = drafts?.[name] as Draft | undefined
    delete drafts?.[name]
    return kept
  }
}
