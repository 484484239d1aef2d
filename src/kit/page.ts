import { effectScope, nextTick, shallowReactive, watch } from 'vue'
import { type AddressBar, noAddressBar } from './web/addressBar'
import { dialogs } from './dialogs'
import { report } from './errors'
import { packFor, unpackAll, unpackFor } from './frame/luggage'
import { isHis, isOthers, ownerOf, users } from './frame/owner'
import { fire, type HookName, type OpenPage, refusesBack, type RouteSettings, setUpAs } from './pageLife'
import { asAddress, type PageAddress, parseQuery, type Query, type QueryValues, type Route, withQuery } from './query'

export * from './pageLife'
export { asAddress, type PageAddress, type Query, type Route }

/** Every open page, the one that shows last. What has been drawn stays mounted. */
export const pages = shallowReactive<OpenPage[]>([])

export const currentPage = (): OpenPage | undefined => pages[pages.length - 1]

/** The page on top shows while the app does, every other one is hidden. */
export function updateShown(isAppVisible = globalThis.document?.visibilityState !== 'hidden') {
  for (const page of pages) {
    const isShown = isAppVisible && page === currentPage() && page.isLoaded
    if (isShown === page.isShown) continue
    page.isShown = isShown
    if (isShown) onPageView()
    void fire(page, isShown ? 'show' : 'hide', undefined)
  }
}

/** As if the user had left the app for a moment. */
export function showAgain() {
  updateShown(false)
  updateShown()
}

/** Scrolls a page, else the one on top, to so many px from its top. */
export function scrollPageTo(top: number, ms = 0, page = currentPage()) {
  const scroller = page?.scroller
  if (!scroller) return
  const from = scroller.scrollTop
  const start = performance.now()
  const step = (now: number) => {
    const part = ms ? Math.min((now - start) / ms, 1) : 1
    scroller.scrollTop = from + (top - from) * part
    if (part < 1) requestAnimationFrame(step)
  }
  step(start)
}

// ---- navigation

let routes: Record<string, RouteSettings> = {}
let entryPage = ''
let addressBar: AddressBar = noAddressBar
let lastId = 0
/** The browser has gone back, and the page is being asked whether it follows. */
let isAddressBehind = false
let onPageView = () => {}
let onPageClosed: (page: OpenPage) => void = () => {}
let stopHolding = () => {}
/** By address, what the pages had that the browser has left, for its "forward". */
let behind: Record<string, unknown> = {}

/** "Back" would leave the app instead of closing what lies over its only page. A web view's steps are its own affair. */
const isCovered = () => pages.length === 1 && !pages[0]!.hasWebView && !!(pages[0]!.overlays || dialogs.modals.length)

export interface PagesOptions {
  routes: Record<string, RouteSettings>
  /** The first page, and where "back" leads when nothing lies below. */
  entryPage: string
  addressBar?: AddressBar
  /** Told whenever a page comes to the front. */
  onPageView?: () => void
  /** Told whenever one has been left for good. */
  onPageClosed?: (page: OpenPage) => void
}

export function startPages(options: PagesOptions) {
  ;({ routes, entryPage, addressBar = noAddressBar, onPageView = () => {}, onPageClosed = () => {} } = options)
  addressBar.onUserMove(followUser)
  stopHolding()
  stopHolding = watch(isCovered, isCovered => addressBar.hold(isCovered))
  globalThis.document?.addEventListener('visibilitychange', () => updateShown())
  pages.splice(0)
  showPages(addressBar.read())
}

/** Closes and opens pages until these are open. Those below the last are loaded when the user comes back to them. */
function showPages(addresses: string[]) {
  let known = 0
  while (pages[known] && addressOf(pages[known]!) === addresses[known]) known++
  if (known < pages.length) closeDownTo(known)
  else packFor(currentPage())
  for (const address of addresses.slice(known)) {
    const page = createPage(address) ?? createPage(`${entryPage}${address.replace(/^[^?]*/, '')}`)!
    page.luggage = behind[address]
    pages.push(page)
  }
  if (known < pages.length) unpackAll(currentPage())
  addressBar.replace(addressOf(currentPage()!))
  updateShown()
}

export const addressOf = (page: OpenPage) => withQuery(`/${page.route}`, page.query)

function createPage(address: string): OpenPage | undefined {
  const [path = '', ...query] = address.split('?')
  const route = absolute(path)
  if (!isRoute(route)) return undefined
  const settings = routes[route]!
  return shallowReactive<OpenPage>({
    id: ++lastId,
    route,
    query: parseQuery(query.join('?')),
    settings,
    owner: settings.isForAnybody ? undefined : users.signedIn(),
    title: settings.title,
    isLoaded: false,
    isShown: false,
    hooks: {},
  })
}

const isRoute = (path: string): path is Route => Object.hasOwn(routes, path)

/** Routes are named from the root, "/pages/…", or from the folder of the page that asks, "../…". */
function absolute(path: string) {
  if (path.startsWith('/')) return path.slice(1)
  if (!path.startsWith('.')) return path
  const folders = (currentPage()?.route ?? '').split('/').slice(0, -1)
  for (const step of path.split('/')) {
    if (step === '..') folders.pop()
    else if (step !== '.') folders.push(step)
  }
  return folders.join('/')
}

function open(address: string, query: QueryValues, place: (page: OpenPage) => void) {
  const page = createPage(withQuery(address, query))
  if (!page) return report(new Error(`No page has the route ${address}`))
  if (isAddressBehind) addressBar.goTo(pages.length)
  behind = {}
  place(page)
  updateShown()
}

/** Opens a page on top. Query values are encoded here. A second tap while the page is still coming does nothing. */
export function navigateTo(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    const top = currentPage()
    if (top && !top.isLoaded && addressOf(top) === addressOf(page)) return
    packFor(top)
    pages.push(page)
    addressBar.push(addressOf(page))
  })
}

/** Puts a page in the place of the one on top. */
export function redirectTo(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    const hasWebSteps = close(pages.length - 1).some(hasWebView)
    pages.push(page)
    addressBar.replace(addressOf(page))
    if (!hasWebSteps || pages.length === 1) return
    // A new entry cuts off the web view's steps, each of which would swallow a "back".
    addressBar.goTo(pages.length - 1, true)
    addressBar.push(addressOf(page))
  })
}

/** Closes every page and opens one. */
export function reLaunch(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    const [home] = pages
    const closed = close(0)
    const hasWebSteps = closed.some(hasWebView)
    if (closed.length > 1) unpackFor(home, closed)
    pages.push(page)
    addressBar.goTo(1, hasWebSteps)
    addressBar.replace(addressOf(page))
  })
}

export function navigateBack(steps = 1) {
  if (pages.length === 1) return reLaunch(asAddress(`/${entryPage}`))
  let count = Math.max(pages.length - steps, 1)
  while (count && isOthers(pages[count - 1]!)) count--
  if (!count) return reLaunch(asAddress(`/${entryPage}`))
  const closed = closeDownTo(count)
  addressBar.goTo(pages.length, closed.some(hasWebView))
  updateShown()
}

/** Starts the app anew, with the same pages open. */
export const reloadApp = () => addressBar.reload()

/** A parameter that the page on top has used, such as a token, does not stay in the address. */
export function forgetParameter(name: string) {
  const page = currentPage()!
  delete page.query[name]
  addressBar.forget(name)
  addressBar.replace(addressOf(page))
}

/** How many steps back a page waits for the user who has signed in again; 0 if none does. */
export function stepsToOwnPage(): number {
  const user = users.signedIn()
  const place = pages.map(page => !!user && page.owner === user && !page.isLoaded).lastIndexOf(true)
  return place < 0 ? 0 : pages.length - 1 - place
}

/** Ends all that runs on a page. A fresh one stands in its place, to be loaded when its user comes back to it. */
export function renew(page: OpenPage): OpenPage {
  const fresh = Object.assign(createPage(addressOf(page))!, { owner: ownerOf(page) })
  pages[pages.indexOf(page)] = fresh
  void fire(page, 'unload', undefined)
  onPageClosed(page)
  return fresh
}

/** The user pressed back (the bar's arrow or the phone's button). Overlays close first, and the page may refuse to close. */
export async function pressBack(goBack: () => unknown = navigateBack) {
  if (!(await keepsPage())) goBack()
}

async function keepsPage() {
  const [modal] = dialogs.modals
  if (modal) {
    modal.close({ confirm: false, cancel: false })
    return true
  }
  const page = currentPage()
  return !!page && await refusesBack(page)
}

const hasWebView = (page: OpenPage) => page.hasWebView

function close(from: number) {
  const closed = pages.splice(from)
  for (const page of closed) {
    void fire(page, 'unload', undefined)
    onPageClosed(page)
  }
  return closed
}

/** The page that shows next finds its own again, and so do the closed ones when the browser goes forward. */
function closeDownTo(count: number) {
  packFor(currentPage())
  const closed = close(count)
  for (const page of closed) if (isHis(page)) behind[addressOf(page)] = page.luggage
  unpackFor(currentPage(), closed)
  return closed
}

/** The browser's back and forward buttons have already moved the address. */
async function followUser(addresses: string[], isHeld = false) {
  isAddressBehind = isHeld || addresses.length < pages.length
  const isKept = isAddressBehind && await keepsPage()
  isAddressBehind = false
  if (!isKept) {
    showPages(addresses)
    if (isOthers(currentPage()!)) navigateBack()
    return
  }
  addressBar.goTo(pages.length)
  // The next "back" is for what else lies there.
  await nextTick()
  addressBar.hold(isCovered())
}

// ---- without a browser

export type Opened<Logic> = Logic & {
  /** Settles when everything that the hook started has ended. */
  fire(name: HookName, argument?: unknown): Promise<unknown[]>
  /** Closes the page as if the user had left it. */
  close(): void
}

/** Runs a page's logic without rendering it; `fire` triggers its lifecycle hooks. */
export function openPage<Logic extends object>(logic: () => Logic, query: Query = {}, route = 'pages/test'): Opened<Logic> {
  routes[route] ??= { title: '' }
  const page = createPage(withQuery(`/${route}`, query))!
  page.isLoaded = page.isShown = true
  pages.push(page)
  const scope = effectScope(true)
  const opened = setUpAs(page, () => scope.run(logic)!)
  return Object.assign(opened, {
    fire: (name: HookName, argument: unknown = name === 'load' ? page.query : undefined) => fire(page, name, argument as never),
    close() {
      close(pages.indexOf(page))
      scope.stop()
    },
  })
}
