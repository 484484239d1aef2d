import { firstPages, homes } from 'virtual:firstPages'
import { watch } from 'vue'
import { stylePartsWith } from './kit/asyncPart'
import { getIndexPageUrl } from './common/app'
import { isHandingOver } from './common/handOver'
import { GetSettings } from './common/settings'
import { currentPage, pages, type Route } from './kit/page'
import type { PageLoader } from './kit/frame/PageFrame.vue'
import { routeOf } from './kit/query'
import { lookForNewVersion, missingFile, takeNewVersion, version } from './kit/web/newVersion'
import { entryPage } from './routes'
import homeStylesAddress from './styles/homes.css?url'
import stylesAddress from './styles/pages.css?url'

const sheets = new Map<string, Promise<unknown>>()

function loadSheet(href: string) {
  const sheet = sheets.get(href) ?? new Promise((resolve, reject) => {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href, onload: resolve })
    link.onerror = () => {
      link.remove()
      sheets.delete(href)
      reject(missingFile(new Error('The styles did not come')))
    }
    document.head.append(link)
  })
  sheets.set(href, sheet)
  return sheet
}

const loadStyles = () => loadSheet(stylesAddress)

function loadHomeStyles() {
  // Placed after the styles of all, the homes' would upset their order.
  if (sheets.has(stylesAddress)) return loadStyles()
  stylePartsWith(loadStyles)
  return loadSheet(homeStylesAddress)
}

/** The first pages come with the app, the homes have small styles of their own, and the others need the styles and the table of all. */
const fetchPage: PageLoader = async (route) => {
  if (firstPages[route]) return firstPages[route]
  const [page] = await Promise.all(homes[route]
    ? [homes[route](), loadHomeStyles()]
    : [import('./pageTable').then(table => table.importPage(route)), loadStyles()])
  return page
}

/** What one page has left for the next would be lost. */
const mayTakeOver = () => version.isOutdated && !isHandingOver()

/** Nothing has been entered yet on a page that is only being opened, so a newer version may take its place. */
export const loadPage: PageLoader = async (route) => {
  if (pages.length === 1 && mayTakeOver()) return takeNewVersion()
  try {
    return await fetchPage(route)
  }
  catch (error) {
    const isReached = await lookForNewVersion()
    if (mayTakeOver()) return takeNewVersion()
    // One file was lost on the way, or is a style sheet that Safari refuses once since the server calls it unchanged.
    if (isReached) return fetchPage(route)
    throw error
  }
}

async function fetchAfter(route: Route) {
  const [{ pagesAfter, pagesBehind }] = await Promise.all([import('./pageTable'), loadStyles()])
  await Promise.all([...pagesAfter(route), 'components/netError' as const].map(fetchPage))
  // One by one, and only while he stays, so that they never hold up the page that he opens.
  for (const other of pagesBehind(route, GetSettings())) {
    if (currentPage()?.route !== route) return
    await Promise.all([import('./kit/frame/PullRefresh.vue'), fetchPage(other)])
  }
}

/** A signed-in member's home comes while the start page waits for the service. */
function fetchHome() {
  if (GetSettings().isLogin) fetchPage(routeOf(getIndexPageUrl())).catch(() => {})
}

/** How long a page has the network and the processor to itself. */
const ownMs = 1500

/** Fetches the pages that may come next while the user reads the one on top; the page for a lost network cannot be fetched later. */
export function fetchAhead() {
  watch(() => currentPage()?.isLoaded && currentPage()!.route, (route, _, onCleanup) => {
    if (!route) return
    if (route === entryPage) setTimeout(fetchHome)
    let timer: ReturnType<typeof setTimeout> | undefined
    // Counted from its first frame, which a slow phone is late to draw. The page that needs what failed here tells the user.
    const fetchNext = () => navigator.onLine && fetchAfter(route).catch(lookForNewVersion)
    const frame = requestAnimationFrame(() => (timer = setTimeout(fetchNext, ownMs)))
    onCleanup(() => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    })
  }, { immediate: true })
}
