import { report } from '../errors'

/** An open page, as the browser's history names it. One whose address was typed has no id yet. */
export interface HistoryPage {
  id?: string
  address: string
}

/** The browser's address and history, kept in step with the page stack: each call names all pages that are open from then on. */
export interface AddressBar {
  /** The pages that are open here, the one that shows last. */
  read(): HistoryPage[]
  push(pages: HistoryPage[]): void
  replace(pages: HistoryPage[]): void
  /** Moves back or forward in the history to the entry with as many pages. A web view on the way may have left steps of its own. */
  goTo(pages: HistoryPage[], hasWebSteps?: boolean): void
  /** Whether "back" or "forward" can lead to the page. */
  reaches(id: string): boolean
  /** While it is held, "back" on the only open page does not leave the app: its first use is told as `isHeld`. */
  hold(isHeld: boolean): void
  /** Starts the app anew with the pages that are open here. */
  reload(): void
  /** Takes a used parameter of the web page's own address out of it. */
  forget(name: string): void
  /** Gives way to a partner's page that leads back here. */
  leaveFor(address: string): void
  onUserMove(follow: (pages: HistoryPage[], isHeld?: boolean) => void): void
}

export const noAddressBar: AddressBar = {
  read: () => [{ address: '' }],
  push: () => {},
  replace: () => {},
  goTo: () => {},
  reaches: () => true,
  hold: () => {},
  reload: () => globalThis.location?.reload(),
  forget: () => {},
  leaveFor: address => location.replace(address),
  onUserMove: () => {},
}

/** Each entry keeps all its pages, so that a reload loses none. */
interface Entry {
  /** Their addresses and, in the same order, their ids. */
  pages: string[]
  ids?: string[]
  /** Its place in the history of this tab, where steps inside web views count too. */
  place?: number
  /** A second entry of the only page, which "back" uses up. */
  isSpare?: boolean
  /** It came without a touch. */
  isUntouched?: boolean
}

/** What the browser does not tell of its history, kept in the tab's storage. */
interface Journey {
  /** The ids of the pages in each entry, by its place. There are none for a web view's steps, and for what the browser has dropped. */
  ids: (string[] | null | undefined)[]
  /** Which of them came without a touch. */
  untouched: (boolean | null | undefined)[]
  /** Where the user is. */
  place: number
  /** Names the start of the app that was the last in this tab. */
  start?: string
  /** On the way there, the pages have been closed already. */
  goal?: HistoryPage[]
  /** Those that have been closed had web views, which may have left steps of their own. */
  hasWebSteps?: boolean
}

/** Pages stand behind "#" so that the build runs from any folder and inside the phone's shell. */
export function browserAddressBar(): AddressBar {
  comeBack()
  const here = (): Entry | null => history.state?.pages ? history.state : null
  const read = (): HistoryPage[] => {
    const entry = here()
    if (!entry) return [{ address: location.hash.slice(1) || location.search }]
    return entry.pages.map((address, index) => ({ address, id: entry.ids?.[index] }))
  }
  const isSpare = () => !!here()?.isSpare
  let wasSpare = isSpare()
  let wasUntouched = !!here()?.isUntouched
  let arrived: (() => void) | undefined
  let work = Promise.resolve()

  const journey = readJourney()
  /** An address that was typed has cut off what lay ahead, as a new page does. */
  const place = () => here()?.place ?? Math.max(journey.place + 1, history.length - 1)
  function note(change: Partial<Journey>) {
    Object.assign(journey, change)
    keepItem('journey', journey)
  }

  /** A page that is about to go takes no move along, but its goal: the next start of the app gets there. */
  let leaving: Promise<unknown> | undefined
  let stay = () => {}
  function leave() {
    leaving = new Promise<void>((resolve) => {
      stay = resolve
      setTimeout(resolve, 2000)
    })
  }
  addEventListener('beforeunload', leave)
  // A phone number and another app's address leave the page open, though the browser says the same of them.
  for (const touch of ['pointerdown', 'keydown']) addEventListener(touch, () => stay(), true)

  /** History moves are asynchronous, so steps are queued. */
  const later = (step: () => void | Promise<void>) => void (work = work.then(() => leaving).then(step).catch(report))

  function write(how: 'pushState' | 'replaceState', pages: HistoryPage[], isSpare?: boolean) {
    const isNew = how === 'pushState' || !here()
    const ids = pages.map(({ id = '' }) => id)
    wasUntouched = how === 'pushState' ? navigator.userActivation?.isActive === false : wasUntouched
    const entry = {
      pages: pages.map(({ address }) => address),
      ids,
      place: place() + Number(how === 'pushState'),
      isSpare,
      isUntouched: wasUntouched,
    }
    history[how](entry, '', `#${pages.at(-1)!.address}`)
    // A new entry is the last one, which tells how many steps a web view has left below it.
    if (isNew && history.length - 1 > entry.place) history.replaceState({ ...entry, place: entry.place = history.length - 1 }, '')
    wasSpare = isSpare ?? false
    const known = [...journey.ids]
    if (isNew) {
      known.length = Math.min(known.length, entry.place)
      known.fill(null, 0, Math.max(entry.place + 1 - history.length, 0))
    }
    known[entry.place] = ids
    const untouched = journey.untouched.slice(0, known.length)
    untouched[entry.place] = wasUntouched
    note({ ids: known, untouched, place: entry.place })
  }

  /** Goes to another entry, and tells whether the browser got there. */
  async function move(steps: number): Promise<boolean> {
    for (let tries = 2; tries; tries--) {
      const isThere = await new Promise<boolean>((resolve) => {
        arrived = () => resolve(true)
        history.go(steps)
        // A busy browser may be late. Short timers, since a busy page runs each of them late.
        const wait = (rest: number) => void (rest ? setTimeout(wait, 500, rest - 1) : resolve(false))
        wait(20)
      })
      arrived = undefined
      if (isThere) return true
    }
    return false
  }
  /**
   * From a page that came without a touch, Safari's "back" also passes over those that came so below it, and over the one that they began
   * with. By how much, if it did: whoever has picked an entry of the list of pages lands elsewhere. Other browsers pass over the whole app.
   */
  function passedOver() {
    let first = journey.place
    while (journey.untouched[first]) first--
    const isPassed = !isChromium && first < journey.place && place() === first - 1 && journey.ids[journey.place - 1]
    return isPassed ? journey.place - 1 - place() : 0
  }
  const leaveSpare = async () => void (isSpare() && await move(-1))

  /**
   * Goes back to the nearest entry with at most so many pages, or to the oldest one where the browser has dropped that, or one below it.
   * True when none is missing there.
   */
  async function goDown(count: number, hasWebSteps?: boolean): Promise<boolean> {
    // Inside a web view nobody knows how far it has gone. The end of the history, which a new entry makes, has a known place.
    if (hasWebSteps) write('pushState', read())
    const known = journey.ids.flatMap((ids, at) => ids && at <= place() ? { at, isLow: ids.length <= count } : [])
    const low = known.findLastIndex(({ isLow }) => isLow)
    let steps = place() - (known[low + 1]?.at ?? place()) + Number(low >= 0)
    // Where the browser has dropped entries, it may have been more steps than it could tell.
    for (; steps && steps < history.length; steps++) {
      if (!await move(-steps)) return true
      const below = history.length - 1 - steps
      if (read().length <= count && below < read().length - 1) {
        if (below) await move(-below)
        return false
      }
      if (read().length <= count || low < 0) return true
      await move(steps)
    }
    if (steps) await move(1 - history.length)
    return true
  }

  function goTo(pages: HistoryPage[], hasWebSteps?: boolean) {
    note({ goal: pages, hasWebSteps })
    later(async () => {
      try {
        const ahead = journey.ids.findIndex((ids, at) => at > place() && ids?.at(-1) === pages.at(-1)!.id)
        let isWhole = true
        if (read().length > pages.length) isWhole = await goDown(pages.length, hasWebSteps)
        else if (read().length < pages.length && ahead >= 0) await move(ahead - place())
        await leaveSpare()
        // What is missing above the nearest entry is entered anew.
        const found = isWhole && read().length <= pages.length ? read().length : 1
        write('replaceState', pages.slice(0, found))
        for (let count = found; count < pages.length;) write('pushState', pages.slice(0, ++count))
      }
      finally {
        if (journey.goal === pages) note({ goal: undefined })
      }
    })
  }

  const start = Math.random().toString(36).slice(2)
  note({ start })
  if (!here()) note({ goal: undefined })
  if (journey.goal) {
    // The browser passes over a move while it is still loading.
    if (document.readyState !== 'complete') later(() => new Promise(resolve => addEventListener('load', () => resolve(), { once: true })))
    goTo(journey.goal, journey.hasWebSteps)
  }

  const reload = () => later(() => {
    // An iPhone does not tell that the page is about to go.
    leave()
    location.reload()
  })

  return {
    read: () => journey.goal ?? read(),
    push: pages => later(() => write(isSpare() ? 'replaceState' : 'pushState', pages)),
    replace: pages => later(async () => {
      await leaveSpare()
      write('replaceState', pages)
    }),
    goTo,
    reaches: id => journey.ids.some(ids => ids?.includes(id)),
    hold: isHeld => later(async () => {
      if (isHeld && !isSpare() && read().length === 1) write('pushState', read(), true)
      if (!isHeld) await leaveSpare()
    }),
    reload,
    forget: name => later(() => {
      const kept = location.search.slice(1).split('&').filter(pair => pair && !pair.startsWith(`${name}=`)).join('&')
      history.replaceState(history.state, '', `${location.pathname}${kept && `?${kept}`}${location.hash}`)
    }),
    leaveFor: address => later(() => {
      keepItem(leftItem, { hash: location.hash, state: history.state })
      leave()
      location.replace(address)
    }),
    onUserMove(follow) {
      // The browser has kept the page as it was.
      addEventListener('pageshow', ({ persisted }) => {
        if (!persisted) return
        stay()
        note({ ...readJourney(), place: place() })
        // Another start of the app has gone on from here meanwhile, and may have sent what stands here.
        if (journey.start !== start) reload()
      })
      addEventListener('popstate', ({ state }) => {
        stay()
        const isHeld = wasSpare && !isSpare()
        wasSpare = isSpare()
        const steps = passedOver()
        wasUntouched = !!here()?.isUntouched
        if (here()) note({ place: place() })
        if (arrived) arrived()
        else if (steps) history.go(steps)
        else if (state) follow(read(), isHeld)
        // The user typed an address: restart the app there.
        else location.reload()
      })
    },
  }
}

const isChromium = /Chrome\//.test(globalThis.navigator?.userAgent ?? '')

const leftItem = 'left'

/** The browser has forgotten what the entry knew from which he had left for a partner. */
function comeBack() {
  const { hash, state } = readItem<{ hash: string, state: Entry }>(leftItem) ?? {}
  if (!hash) return
  sessionStorage.removeItem(leftItem)
  if (!history.state && location.hash === hash) history.replaceState(state, '')
}

function keepItem(name: string, content: unknown) {
  try {
    sessionStorage.setItem(name, JSON.stringify(content))
  }
  catch {
    // There is no room for it.
  }
}

function readItem<Content>(name: string): Content | undefined {
  try {
    // An error at the start, though caught, makes the browser read the whole script again.
    return (JSON.parse(sessionStorage.getItem(name) ?? 'null') as Content | null) ?? undefined
  }
  catch {
    return undefined
  }
}

const readJourney = (): Journey => ({ ids: [], untouched: [], place: -1, ...readItem<Journey>('journey') })
