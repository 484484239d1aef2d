import { emitEvent, onEvent } from '@/kit/events'
import { currentPage, onShow, type OpenPage, usePage } from '@/kit/page'
import { type Endpoint, type Envelope, GetResultState } from './endpoint'
import { isUnknownUser } from './members/lender'

declare module '@/kit/events' {
  interface PageEvents {
    refreshTripList: void
    /** Something was changed from a page that no longer shows. */
    lateNews: void
    /** A command of the page on top was refused or got no reply. */
    commandFailed: void
  }
}

/** Counts what may have changed the member's data. */
let changes = 0

/** An order was made, changed, cancelled, paid or decided, or may have been. Every `orderCommand` tells it by itself. */
export function tellOrdersChanged() {
  changes++
  emitEvent('refreshTripList')
}

/** A command has ended. Without a reply it may have worked, and a refusal often means that what the pages show is old. */
export function noteCommand({ isCommand, isErrand, changesOrders }: Partial<Endpoint>, sender?: OpenPage, reply?: Envelope) {
  if (!isCommand || isErrand) return
  changes++
  if (changesOrders && (!reply || GetResultState(reply))) tellOrdersChanged()
  if (currentPage() !== sender) emitEvent('lateNews')
  else if (!GetResultState(reply)) emitEvent('commandFailed')
}

const underWay = new Set<Promise<unknown>>()

export function followCommand({ isCommand, isErrand }: Partial<Endpoint>, reply: Promise<unknown>) {
  if (!isCommand || isErrand) return
  const end = reply.catch(() => {}).finally(() => underWay.delete(end))
  underWay.add(end)
}

/** Asks after every command that is under way, and again where one has ended meanwhile: the reply may tell how things were before it. */
export async function askUnchanged<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  await Promise.all(underWay)
  const before = changes
  const answer = await ask()
  return before === changes ? answer : askUnchanged(ask)
}

/**
 * Loads again, when the page shows next, what a command may have changed since. The returned function runs each load;
 * `forget` is for what the page no longer wants.
 */
export function followChanges(reload: () => unknown, isLoaded = false) {
  const page = usePage()
  /** As of which change it has loaded, if it has. */
  let known = isLoaded ? changes : undefined
  let latest = 0
  // Whoever comes back from the login page without having signed in would be sent there again.
  const catchUp = () => page.isShown && known !== undefined && known !== changes && !isUnknownUser() ? reload() : undefined
  // What the page loads by itself as it shows has begun by then.
  onShow(() => Promise.resolve().then(catchUp))
  onEvent('lateNews', catchUp)

  async function follow<Answer>(load: () => Promise<Answer>) {
    const run = ++latest
    known = changes
    try {
      return await load()
    }
    catch (error) {
      if (run === latest) known = -1
      throw error
    }
  }
  return Object.assign(follow, { forget: () => void (latest++, known = undefined) })
}

/**
 * Keeps a page's list of orders true: it loads again with every such news, also under another page, so that it stands
 * when the user comes back. `reload` gives false when that failed; the return is then another try.
 */
export function reloadWithOrders(reload: () => Promise<boolean>) {
  let isStale = false
  const refresh = async () => void (isStale = !await reload())
  onEvent('refreshTripList', refresh)
  onShow(() => isStale ? refresh() : undefined)
}
