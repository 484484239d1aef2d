import { effectScope, inject, type InjectionKey, onScopeDispose, shallowReactive } from 'vue'
import { type AddressBar, noAddressBar } from './addressBar'
import { dialogs } from './dialogs'
import { report } from './errors'
import { parseQuery, type Query, type QueryValues, withQuery } from './query'

export type { Query }

/** How a page of the route table is framed. */
export interface RouteSettings {
  title: string
  /** The page draws its own bar, or none. */
  ownBar?: boolean
  pullDownRefresh?: boolean
  /** px from the end of the content at which the page hears `reachBottom`. */
  reachBottomDistance?: number
  /** No overscroll at the ends. */
  noBounce?: boolean
  /** A button at the right of the kit's bar; the page hears `barButtonTap`. */
  barButton?: { icon: string, label: string }
}

interface HookArguments {
  load: Query
  show: void
  ready: void
  hide: void
  unload: void
  pullDownRefresh: void
  reachBottom: void
  /** px from the top */
  scroll: number
  backPress: void
  barButtonTap: void
}
export type HookName = keyof HookArguments
type Hook<Name extends HookName> = (argument: HookArguments[Name]) => unknown

export interface OpenPage {
  readonly id: number
  /** As in the route table, without a leading slash. */
  readonly route: string
  readonly query: Query
  readonly settings: RouteSettings
  /** The bar's texts and colours, which the page may change. */
  title: string
  barColor?: string
  barBackground?: string
  /** True once the page's logic has been set up. */
  isLoaded: boolean
  isShown: boolean
  /** What its web view shows may leave steps in the browser's history. */
  hasWebView?: boolean
  /** The element that scrolls. */
  scroller?: HTMLElement
  readonly hooks: { [Name in HookName]?: Set<Hook<Name>> }
}

/** Every open page, the one that shows last. What has been drawn stays mounted. */
export const pages = shallowReactive<OpenPage[]>([])

export const currentPage = (): OpenPage | undefined => pages[pages.length - 1]

// ---- page lifecycle

export const pageKey: InjectionKey<OpenPage> = Symbol('page')
let opening: OpenPage | undefined

/** The page that the calling setup belongs to. */
export function usePage(): OpenPage {
  const page = opening ?? inject(pageKey, undefined)
  if (!page) throw new Error('usePage() outside of a page')
  return page
}

/** A hook is removed with the page or component that registered it, or by calling the returned function. */
const hook = <Name extends HookName>(name: Name) => (run: Hook<Name>, { hooks } = usePage()): () => void => {
  const all = (hooks[name] ??= new Set<never>()) as Set<Hook<Name>>
  all.add(run)
  const stop = () => void all.delete(run)
  onScopeDispose(stop, true)
  return stop
}

/** Once, with the decoded query, before the page is first drawn. */
export const onLoad = hook('load')
/** Whenever the page comes to the front, also when the user returns from another app. */
export const onShow = hook('show')
/** Once, when the page has been drawn. */
export const onReady = hook('ready')
export const onHide = hook('hide')
export const onUnload = hook('unload')
/** The refresh sign stays until the returned promise has settled. */
export const onPullDownRefresh = hook('pullDownRefresh')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('scroll')
export const onBarButtonTap = hook('barButtonTap')
/** The user wants to go back. The latest listener runs first; returning true stops the others and keeps the page open. */
export const onBackPress = hook('backPress')

const hooksOf = <Name extends HookName>(page: OpenPage, name: Name) => [...(page.hooks[name] ?? []) as Set<Hook<Name>>]

async function run<Name extends HookName>(hook: Hook<Name>, argument: HookArguments[Name]) {
  try {
    return await hook(argument)
  }
  catch (error) {
    report(error)
  }
}

/** Runs a page's hooks in the order of their registration; settles when all of them have ended. */
export function fire<Name extends HookName>(page: OpenPage, name: Name, argument: HookArguments[Name]): Promise<unknown[]> {
  return Promise.all(hooksOf(page, name).map(hook => run(hook, argument)))
}

export function loaded(page: OpenPage) {
  page.isLoaded = true
  return fire(page, 'load', page.query)
}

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
let onPageClosed = () => {}

export interface PagesOptions {
  routes: Record<string, RouteSettings>
  /** The first page, and where "back" leads when nothing lies below. */
  entryPage: string
  addressBar?: AddressBar
  /** Told whenever a page comes to the front. */
  onPageView?: () => void
  /** Told whenever one has been left for good. */
  onPageClosed?: () => void
}

export function startPages(options: PagesOptions) {
  ;({ routes, entryPage, addressBar = noAddressBar, onPageView = () => {}, onPageClosed = () => {} } = options)
  addressBar.onUserMove(followUser)
  globalThis.document?.addEventListener('visibilitychange', () => updateShown())
  pages.splice(0)
  showPages(addressBar.read())
}

/** Closes and opens pages until these are open. Those below the last are loaded when the user comes back to them. */
function showPages(addresses: string[]) {
  let known = 0
  while (pages[known] && addressOf(pages[known]!) === addresses[known]) known++
  close(known)
  pages.push(...addresses.slice(known).map(address => createPage(address) ?? createPage(`${entryPage}${address.replace(/^[^?]*/, '')}`)!))
  addressBar.replace(addressOf(currentPage()!))
  updateShown()
}

export const addressOf = (page: OpenPage) => withQuery(`/${page.route}`, page.query)

function createPage(address: string): OpenPage | undefined {
  const [path = '', ...query] = address.split('?')
  const route = absolute(path)
  const settings = routes[route]
  if (!settings) return undefined
  return shallowReactive<OpenPage>({
    id: ++lastId,
    route,
    query: parseQuery(query.join('?')),
    settings,
    title: settings.title,
    isLoaded: false,
    isShown: false,
    hooks: {},
  })
}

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
  place(page)
  updateShown()
}

/** Opens a page on top. Query values are encoded here. A second tap while the page is still coming does nothing. */
export function navigateTo(address: string, query: QueryValues = {}) {
  open(address, query, (page) => {
    const top = currentPage()
    if (top && !top.isLoaded && addressOf(top) === addressOf(page)) return
    pages.push(page)
    addressBar.push(addressOf(page))
  })
}

/** Puts a page in the place of the one on top. */
export function redirectTo(address: string, query: QueryValues = {}) {
  open(address, query, (page) => {
    const hasSteps = currentPage()?.hasWebView && pages.length > 1
    close(pages.length - 1)
    pages.push(page)
    addressBar.replace(addressOf(page))
    if (!hasSteps) return
    // A new entry cuts off the web view's steps, each of which would swallow a "back".
    addressBar.goTo(pages.length - 1)
    addressBar.push(addressOf(page))
  })
}

/** Closes every page and opens one. */
export function reLaunch(address: string, query: QueryValues = {}) {
  open(address, query, (page) => {
    close(0)
    pages.push(page)
    addressBar.goTo(1)
    addressBar.replace(addressOf(page))
  })
}

export function navigateBack(steps = 1) {
  if (pages.length === 1) return reLaunch(`/${entryPage}`)
  close(Math.max(pages.length - steps, 1))
  addressBar.goTo(pages.length)
  updateShown()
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
  for (const hook of page ? hooksOf(page, 'backPress').reverse() : []) {
    if (await run(hook, undefined) === true) return true
  }
  return false
}

function close(from: number) {
  for (const page of pages.splice(from)) {
    void fire(page, 'unload', undefined)
    onPageClosed()
  }
}

/** The browser's back and forward buttons have already moved the address. */
async function followUser(addresses: string[]) {
  isAddressBehind = addresses.length < pages.length
  const isKept = isAddressBehind && await keepsPage()
  isAddressBehind = false
  if (isKept) addressBar.goTo(pages.length)
  else showPages(addresses)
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
  opening = page
  const opened = scope.run(logic)!
  opening = undefined
  return Object.assign(opened, {
    fire: (name: HookName, argument: unknown = name === 'load' ? page.query : undefined) => fire(page, name, argument as never),
    close() {
      close(pages.indexOf(page))
      scope.stop()
    },
  })
}
