import { effectScope, nextTick, reactive, shallowReactive, watch } from 'vue'
import { type AddressBar, type HistoryPage, noAddressBar } from './web/addressBar'
import { dialogs } from './dialogs'
import { report } from './errors'
import { forgetPages, keepPage, keptState } from './frame/keptPages'
import { isHis, isOthers, users } from './frame/owner'
import { fire, type HookName, type Matter, type OpenPage, refusesBack, type RouteSettings, setUpAs } from './pageLife'
import { asAddress, type PageAddress, parseQuery, type Query, type QueryValues, type Route, withQuery } from './query'

export * from './pageLife'
export { asAddress, type PageAddress, type Query, type Route }

/** Every open page, the one that shows last. What has been drawn stays mounted. */
export const pages = shallowReactive<OpenPage[]>([])

export const currentPage = (): OpenPage | undefined => pages[pages.length - 1]

export const pageAbove = (page: OpenPage): OpenPage | undefined => pages[pages.indexOf(page) + 1]

/** The page on top shows while the app does, every other one is hidden. */
export function updateShown(isAppVisible = globalThis.document?.visibilityState !== 'hidden') {
  for (const page of pages) {
    const isShown = isAppVisible && page === currentPage() && page.isLoaded
    if (isShown === page.isShown) continue
    page.isShown = isShown
    if (isShown) {
      if (page.isLinked && page.route !== entryPage) dropSecrets(page)
      onPageView()
    }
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
let opened = 0
/** The browser has gone back, and the page is being asked whether it follows. */
let isAddressBehind = false
let onPageView = () => {}
let onPageClosed: (page: OpenPage) => void = () => {}
let matterOf: NonNullable<PagesOptions['matterOf']> = (_page, _opener, kept = {} as Matter) => kept
let stopHolding = () => {}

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
  /** What a new page is about, or one of which this was kept. */
  matterOf?: (page: Pick<OpenPage, 'route' | 'query' | 'settings'>, opener?: OpenPage, kept?: Matter) => Matter
}

export function startPages(options: PagesOptions) {
  ;({ routes, entryPage, addressBar = noAddressBar, onPageView = () => {}, onPageClosed = () => {}, matterOf = matterOf } = options)
  addressBar.onUserMove(followUser)
  stopHolding()
  stopHolding = watch(isCovered, isCovered => addressBar.hold(isCovered))
  globalThis.document?.addEventListener('visibilitychange', () => updateShown())
  pages.splice(0)
  showPages(addressBar.read())
}

/** Closes and opens pages until these are open. Those below the last are loaded when the user comes back to them. */
function showPages(wanted: HistoryPage[]) {
  let known = 0
  while (pages[known] && pages[known]!.id === wanted[known]?.id) known++
  if (known < pages.length) close(known)
  else if (pages.length) keepPage(currentPage()!)
  for (const { address, id } of wanted.slice(known)) {
    const page = createPage(knownAddress(address), id)!
    page.isLinked = Object.keys(page.query).some(isSecret)
    pages.push(page)
  }
  addressBar.replace(inHistory())
  updateShown()
}

/** What no page answers to leads to the first one, with its query. */
const knownAddress = (address: string) =>
  isRoute(absolute(address.split('?')[0]!)) ? address : `/${entryPage}${address.replace(/^[^?]*/, '')}`

/** Whoever finds one in an address is let in by it. */
const isSecret = (name: string) => /^(approve|backlogin)?token$/i.test(name)

/** Without secrets, which only the page's query holds. */
export const addressOf = ({ route, query }: OpenPage) =>
  withQuery(`/${route}`, Object.fromEntries(Object.entries(query).filter(([name]) => !isSecret(name))))

const inHistory = (): HistoryPage[] =>
  pages.map(page => ({ id: page.id, address: page.isLinked ? withQuery(`/${page.route}`, page.query) : addressOf(page) }))

function dropSecrets(page: OpenPage) {
  page.isLinked = false
  addressBar.replace(inHistory())
}

/** One that was open before is as it was then. */
function createPage(address: string, id = Math.random().toString(36).slice(2)): OpenPage | undefined {
  const [path = '', ...query] = address.split('?')
  const route = absolute(path)
  if (!isRoute(route)) return undefined
  const settings = routes[route]!
  const ownQuery = parseQuery(query.join('?'))
  const kept = keptState(id) ?? { drafts: {}, owner: users.signedIn() }
  const { drafts, owner, matter } = kept
  return shallowReactive<OpenPage>({
    id,
    count: ++opened,
    route,
    query: ownQuery,
    settings,
    owner: settings.isForAnybody ? undefined : owner,
    matter: reactive(matterOf({ route, query: ownQuery, settings }, currentPage(), matter)),
    drafts,
    readers: {},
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
  if (isAddressBehind) addressBar.goTo(inHistory())
  place(page)
  forgetPages(id => !addressBar.reaches(id) && pages.every(page => page.id !== id))
  updateShown()
}

/** Opens a page on top. Query values are encoded here. A second tap while the page is still coming does nothing. */
export function navigateTo(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    const top = currentPage()
    if (users.needsSignIn(page)) return users.signIn()
    if (top && !top.isLoaded && addressOf(top) === addressOf(page)) return
    if (top) keepPage(top)
    pages.push(page)
    addressBar.push(inHistory())
  })
}

/** Puts a page in the place of the one on top. */
export function redirectTo(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    const hasWebSteps = close(pages.length - 1, page).some(hasWebView)
    addressBar.replace(inHistory())
    if (!hasWebSteps || pages.length === 1) return
    // A new entry cuts off the web view's steps, each of which would swallow a "back".
    addressBar.goTo(inHistory().slice(0, -1), true)
    addressBar.push(inHistory())
  })
}

/** What the web page on top has led to takes its place, unless that is the page from which he came. */
export function openLink(address: string) {
  const opener = pages[pages.length - 2]
  if (opener && addressOf(opener) === address) navigateBack()
  else redirectTo(asAddress(knownAddress(address)))
}

/** Closes every page and opens one. */
export function reLaunch(address: PageAddress, query: QueryValues = {}) {
  open(address, query, (page) => {
    // The home's successor finds what that one has known.
    const hasWebSteps = [...close(1), ...close(0, page)].some(hasWebView)
    addressBar.goTo(inHistory(), hasWebSteps)
  })
}

export function navigateBack(steps = 1) {
  if (pages.length === 1) return reLaunch(asAddress(`/${entryPage}`))
  let count = Math.max(pages.length - steps, 1)
  while (count && isOthers(pages[count - 1]!)) count--
  if (!count) return reLaunch(asAddress(`/${entryPage}`))
  const closed = close(count)
  addressBar.goTo(inHistory(), closed.some(hasWebView))
  updateShown()
}

/** Starts the app anew, with the same pages open. */
export const reloadApp = () => addressBar.reload()

/** Gives way to a partner's page that leads back to the page on top, which then lies on the same ones again. */
export const leaveFor = (address: string) => addressBar.leaveFor(address)

/** A parameter that the page on top has used, such as a partner's code, does not stay in the address. */
export function forgetParameter(name: string) {
  const page = currentPage()!
  delete page.query[name]
  addressBar.forget(name)
  dropSecrets(page)
}

/** Whose pages wait since his session has ended. Nobody's wait for who has signed out himself. */
export const awaitedUser = () => pages.findLast(({ owner, isLoaded }) => owner && !isLoaded)?.owner

/** How many steps back a page waits for the user who has signed in again; 0 if none does. */
export function stepsToOwnPage(): number {
  const user = users.signedIn()
  const place = pages.map(page => !!user && page.owner === user && !page.isLoaded).lastIndexOf(true)
  return place < 0 ? 0 : pages.length - 1 - place
}

/** Ends all that runs on a page. One with what was kept of it stands in its place, to be loaded when its user comes back to it. */
export function renew(page: OpenPage) {
  const fresh = createPage(addressOf(page), page.id)!
  pages[pages.indexOf(page)] = fresh
  void fire(page, 'unload', undefined)
  onPageClosed(page)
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

/** The browser's "forward" leads to them again. */
function close(from: number, ...successors: OpenPage[]) {
  for (const page of pages.slice(from)) if (isHis(page)) keepPage(page)
  forgetPages(id => pages.slice(from).some(page => page.id === id && !isHis(page)))
  const closed = pages.splice(from, pages.length, ...successors)
  for (const page of closed) {
    void fire(page, 'unload', undefined)
    onPageClosed(page)
  }
  return closed
}

/** The browser's back and forward buttons have already moved the address. */
async function followUser(wanted: HistoryPage[], isHeld = false) {
  isAddressBehind = isHeld || wanted.length < pages.length
  const isKept = isAddressBehind && await keepsPage()
  isAddressBehind = false
  if (!isKept) {
    showPages(wanted)
    if (isOthers(currentPage()!)) navigateBack()
    return
  }
  addressBar.goTo(inHistory())
  // The next "back" is for what else lies there.
  await nextTick()
  addressBar.hold(isCovered())
}

// ---- without a browser

export type Opened<Logic> = Logic & {
  /** Settles when everything that the hook started has ended. */
  fire(name: HookName, argument?: unknown): Promise<unknown[]>
  /** Closes the page as if the user had left it. */
  close(): OpenPage
}

export const testRoute = 'pages/test'

/** Runs a page's logic without rendering it; `fire` triggers its lifecycle hooks. With the `id` of a closed page it is that one again. */
export function openPage<Logic extends object>(logic: () => Logic, query: Query = {}, route = testRoute, id?: string): Opened<Logic> {
  routes[route] ??= { title: '' }
  const page = createPage(withQuery(`/${route}`, query), id)!
  page.isLoaded = page.isShown = true
  pages.push(page)
  const scope = effectScope(true)
  const opened = setUpAs(page, () => scope.run(logic)!)
  return Object.assign(opened, {
    fire: (name: HookName, argument: unknown = name === 'load' ? page.query : undefined) => fire(page, name, argument as never),
    close() {
      close(pages.indexOf(page))
      scope.stop()
      return page
    },
  })
}
