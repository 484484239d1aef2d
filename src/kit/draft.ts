import { type EffectScope, getCurrentScope, reactive } from 'vue'
import { dialogs } from './dialogs'
import { forgetDraft, forgetPages, keepPage } from './frame/keptPages'
import { ownerOf } from './frame/owner'
import { currentPage, onShow, onUnload, type OpenPage, pages, renew, usePage } from './page'

/** As they are now, for the next start of the app. */
export const keepPages = () => pages.forEach(keepPage)

export const forgetClosedPages = () => forgetPages(id => pages.every(page => page.id !== id))

/** Before another account takes over: when the user comes back to his, he finds these pages as after a reload. */
export function putAway(isMeant: (page: OpenPage) => boolean) {
  keepPages()
  for (const page of [...pages]) {
    if (!ownerOf(page) || !isMeant(page)) continue
    renew(page)
    // Nobody answers for him what they ask.
    dialogs.modals = []
  }
}

const patience = 400

/** An app that is ended in the background hears nothing of it, and one that fails in the foreground neither. */
export function keepPagesInTab() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const keepSoon = () => void (timer ??= setTimeout(() => {
    timer = undefined
    const page = currentPage()
    if (page) keepPage(page)
  }, patience))
  for (const touch of ['click', 'input', 'change']) addEventListener(touch, keepSoon, true)
  let behind: ReturnType<typeof setInterval> | undefined
  document.addEventListener('visibilitychange', () => {
    clearInterval(behind)
    if (document.visibilityState !== 'hidden') return
    keepPages()
    // Until the phone stops the app, replies go on changing what it holds.
    behind = setInterval(keepPages, patience)
  })
  addEventListener('pagehide', keepPages)
}

/** What another page has kept, as long as that one has not taken it. */
export const draftOf = <Draft>({ drafts }: OpenPage, name: string) => drafts[name] as Draft | undefined

/** What any open page holds now, also when it has not loaded again after a reload. */
export const heldBy = <Draft>({ readers, drafts }: OpenPage, name: string) => (readers[name]?.() ?? drafts[name]) as Draft | undefined

const scopes = new WeakMap<() => unknown, EffectScope>()

/** The second would take the place of the first, and the page would find neither. Whoever mounts a part again is no second. */
function checkName(name: string, earlier?: () => unknown) {
  if (earlier && scopes.get(earlier)?.active) throw new Error(`This page has two drafts with the name "${name}"`)
}

/**
 * What the user has entered outlives the app's end. `read` gives it as plain data, never a password or a card's number, or undefined
 * while there is nothing to keep. The returned function gives, once, what the page held before.
 */
export function draft<Draft>(name: string, read: () => Draft | undefined) {
  const { drafts, readers } = usePage()
  if (import.meta.env.MODE !== 'production') checkName(name, readers[name])
  scopes.set(read, getCurrentScope()!)
  readers[name] = read
  return () => {
    const kept = drafts[name] as Draft | undefined
    delete drafts[name]
    return kept
  }
}

/** What is chosen on a page and sent nowhere, such as a tab or a filter: in place of `reactive`, it is as the user has left it. */
export function asLeft<Choice extends object>(choice: Choice, name = 'choice') {
  const own = reactive(choice)
  Object.assign(own, draft(name, () => own)())
  return own
}

/** For a code that opens something: it is gone with its page, though "forward" leads there again. */
export function draftWhileOpen<Draft>(name: string, read: () => Draft | undefined) {
  const { id } = usePage()
  onUnload(() => forgetDraft(id, name))
  return draft(name, read)
}

/** What a page is opened with. It is that page's alone, over reload, back and forward, and nobody has to clear it. */
export const gift = <Value>(name: string) => ({
  name,
  /** `open` opens the page that gets it. */
  give(value: Value | undefined, open: () => unknown) {
    const opener = currentPage()
    open()
    const page = currentPage()
    if (page !== opener) page!.drafts[name] = value
  },
  /** While that page is set up. */
  take() {
    const value: Value | undefined = draft(name, () => value)()
    return value
  },
})

const restorations = new WeakMap<OpenPage, Promise<unknown>>()

/** Until then the calling page hears no choice: what comes back would undo it. */
export const restoresUntil = (end: Promise<unknown>) => void restorations.set(usePage(), end)

/**
 * What is chosen on one page for the page that has opened it, and for no other. That one hears it once, when it shows with all its
 * entries, also after a reload. A secret, such as an account's number, is lost with the app.
 */
export const choice = <Value>(name: string, { isSecret = false } = {}) => ({
  /** On the picker, before it closes. */
  give(value: Value, opener = pages[pages.length - 2]) {
    if (!opener) return
    // Only what can be enumerated is stored.
    Object.defineProperty(opener.drafts, name, { value, enumerable: !isSecret, configurable: true })
    keepPage(opener)
  },
  /** While the opener is set up. Gives what hears a choice that comes when the page shows already. */
  onGiven(use: (value: Value) => unknown) {
    const page = usePage()
    function hear() {
      if (!(name in page.drafts)) return
      const value = page.drafts[name] as Value
      delete page.drafts[name]
      return use(value)
    }
    function hearWhenBack() {
      const end = restorations.get(page)
      return end ? end.then(hear) : hear()
    }
    onShow(hearWhenBack)
    // A part of the page that comes late has missed that.
    if (page.isShown) void Promise.resolve().then(hearWhenBack)
    return hearWhenBack
  },
})
