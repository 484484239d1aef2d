import { reactive } from 'vue'
import { showModal, showToast } from '../dialogs'
import { stateOf } from '../frame/keptPages'
import { currentPage, reloadApp } from '../page'
import { phone } from '../phone'

/** A deployment removes the files of the version before, which people still have open. */
export const version = reactive({ isOutdated: false })

const missing = new WeakSet<object>()
/** Marks an error as the failure to get one of the app's own files. */
export function missingFile(error: Error) {
  missing.add(error)
  return error
}
export const isMissingFile = (error: unknown) => error instanceof Error && missing.has(error)
// The build tells of every import that fails.
globalThis.addEventListener?.('vite:preloadError', ({ payload }) => void missingFile(payload))
// Safari never asks again for a script whose preload has failed, unless it is fetched in another way meanwhile.
globalThis.addEventListener?.('error', ({ target }) => {
  if (target instanceof HTMLLinkElement && target.rel === 'modulepreload') fetch(target.href, { cache: 'reload' }).catch(() => {})
}, true)

// The login page of a Wi-Fi or a company's gateway, sent in place of a style sheet, counts as loaded: the app would stay without that one.
globalThis.document?.addEventListener('load', (event) => {
  const { target } = event
  if (!(target instanceof HTMLLinkElement) || target.rel !== 'stylesheet' || target.sheet?.cssRules.length) return
  event.stopImmediatePropagation()
  target.dispatchEvent(new Event('error'))
}, true)

/** The scripts that the server's page names. Their names change with anything in the build. */
let newest = ''
const scriptsOf = (page: Document) => [...page.querySelectorAll('script[type=module]')].map(script => script.getAttribute('src')).join()

const takenOver = {
  key: 'takenOver',
  read() {
    try {
      return sessionStorage.getItem(takenOver.key)
    }
    catch {
      // A browser that gives no storage could take one over again and again.
      return newest
    }
  },
}

async function askForPage() {
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), 5000)
  try {
    const reply = await fetch(location.pathname, { cache: 'no-cache', signal: controller.signal })
    return reply.ok ? await reply.text() : ''
  }
  catch {
    return ''
  }
  finally {
    clearTimeout(timer)
  }
}

/** Asks the server for its version, and tells whether it can be reached. */
export async function lookForNewVersion(): Promise<boolean> {
  const page = await askForPage()
  newest = scriptsOf(new DOMParser().parseFromString(page, 'text/html'))
  // A phone's app has its files with it. One that was taken over in vain, past a cache on the way, would be so again.
  version.isOutdated = !phone.system && !!newest && newest !== scriptsOf(document) && newest !== takenOver.read()
  return !!page
}

/** Starts the app anew with the server's version. Whoever waits for a page of the old one waits for good. */
export function takeNewVersion(): Promise<never> {
  sessionStorage.setItem(takenOver.key, newest)
  reloadApp()
  return new Promise(() => {})
}

const lookAgainAfter = 600_000

/** People leave the app open for days. */
export function watchVersion() {
  let last = performance.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden || performance.now() - last < lookAgainAfter) return
    last = performance.now()
    void lookForNewVersion()
  })
}

/** What to tell where something is missing. */
export function missingText() {
  const page = currentPage()
  const isKept = !!page && Object.keys(stateOf(page).drafts).length > 0
  return `${version.isOutdated ? '应用已更新，重新加载后可以继续' : '有内容没有加载出来，请重新加载'}${isKept ? '，已填写的内容会保留' : ''}`
}

/** Whether the server answers; if not, the user is told. Without it a reload would lose the app. */
async function isReached() {
  const isThere = await lookForNewVersion()
  if (!isThere) showToast({ title: '网络异常，请检查网络' })
  return isThere
}

export const reloadIfReached = async () => void (await isReached() && reloadApp())

let isOffering = false

/** For a tap that needs a missing file. */
export async function offerReload() {
  if (isOffering) return
  isOffering = true
  if (await isReached()) {
    const { confirm } = await showModal({ title: '提示', content: missingText(), confirmText: '重新加载', cancelText: '稍后', showCancel: true })
    if (confirm) reloadApp()
  }
  isOffering = false
}
