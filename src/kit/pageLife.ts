// One open page and its hooks. The stack of them is in page.ts, which passes all this on.

import { inject, type InjectionKey, onScopeDispose } from 'vue'
import { report } from './errors'
import type { Query, Route } from './query'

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
  /** It chooses for the page below, which finds there what it has left. */
  isPicker?: boolean
  /** It shows nothing of a user: whoever is signed in, it stays. */
  isForAnybody?: boolean
}

/** What a page is about, and may pass on to those that it opens. The app declares it, beside the code that begins it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Matter {}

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
  /** Names the page in the browser's history, and what is kept of it. */
  readonly id: string
  /** Counts the pages that this run of the app has opened. */
  readonly count: number
  readonly route: Route
  readonly query: Query
  readonly settings: RouteSettings
  /** The bar's texts and colours, which the page may change. */
  title: string
  barColor?: string
  barBackground?: string
  /** Its bar goes without the route's button. */
  isBarPlain?: boolean
  /** True once the page's logic has been set up. */
  isLoaded: boolean
  isShown: boolean
  /** Its address still names the secrets that a link has brought: a reload before the page has used them must find them again. */
  isLinked?: boolean
  /** What its web view shows may leave steps in the browser's history. */
  hasWebView?: boolean
  /** How many of its parts do not come. */
  missingParts?: number
  /** How many overlays lie over it. */
  overlays?: number
  /** See owner.ts. */
  owner?: string
  readonly matter: Matter
  /** What it held when the app ended, until it takes it, and how to read what it holds now: see draft.ts. */
  readonly drafts: Record<string, unknown>
  readonly readers: Record<string, () => unknown>
  /** The element that scrolls. */
  scroller?: HTMLElement
  readonly hooks: { [Name in HookName]?: Set<Hook<Name>> }
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')
let opening: OpenPage | undefined

/** The page that the calling setup belongs to. */
export function usePage(): OpenPage {
  const page = opening ?? inject(pageKey, undefined)
  if (!page) throw new Error('usePage() outside of a page')
  return page
}

/** Runs a page's logic where no component provides the page. */
export function setUpAs<Logic>(page: OpenPage, logic: () => Logic) {
  opening = page
  const result = logic()
  opening = undefined
  return result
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

/** Whether one of the page's listeners keeps it open. */
export async function refusesBack(page: OpenPage) {
  for (const hook of hooksOf(page, 'backPress').reverse()) {
    if (await run(hook, undefined) === true) return true
  }
  return false
}
