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
  onUserMove: () => {},
}

/** Each entry keeps all its pages, so that a reload loses none. */
interface Entry {
  /** Their addresses and, in the same order, their ids. */
  pages: string[]
  ids?: string[]
  /** Its place in the history of this tab. */
  place?: number
  /** A second entry of the only page, which "back" uses up. */
  isSpare?: boolean
}

/** What the browser does not tell of its history, kept in the tab's storage. */
interface Journey {
  /** The ids of the pages in each entry, by its place. */
  ids: string[][]
  /** Where the user is. */
  place: number
  /** On the way there, the pages have been closed already. */
  goal?: HistoryPage[]
}

/** Pages stand behind "#" so that the build runs from any folder and inside the phone's shell. */
export function browserAddressBar(): AddressBar {
  const here = (): Entry | null => history.state?.pages ? history.state : null
  const read = (): HistoryPage[] => {
    const entry = here()
    if (!entry) return [{ address: location.hash.slice(1) || location.search }]
    return entry.pages.map((address, index) => ({ address, id: entry.ids?.[index] }))
  }
  const isSpare = () => !!here()?.isSpare
  let wasSpare = isSpare()
  let arrived: (() => void) | undefined
  let work = Promise.resolve()

  const journey = readJourney()
  /** An address that was typed has cut off what lay ahead, as a new page does. */
  const place = () => here()?.place ?? journey.place + 1
  function note(change: Partial<Journey>) {
    Object.assign(journey, change)
    try {
      sessionStorage.setItem('journey', JSON.stringify(journey))
    }
    catch {
      // There is no room for it.
    }
  }

  /** A page that is about to go takes no move along, but its goal: the next start of the app gets there. */
  let leaving: Promise<unknown> | undefined
  let stay = () => {}
  addEventListener('beforeunload', () => {
    leaving = new Promise<void>((resolve) => {
      stay = resolve
      setTimeout(resolve, 2000)
    })
  })
  // A phone number and another app's address leave the page open, though the browser says the same of them.
  for (const touch of ['pointerdown', 'keydown']) addEventListener(touch, () => stay(), true)

  /** History moves are asynchronous, so steps are queued. */
  const later = (step: () => void | Promise<void>) => void (work = work.then(() => leaving).then(step))

  function write(how: 'pushState' | 'replaceState', pages: HistoryPage[], isSpare?: boolean) {
    const isCut = how === 'pushState' || !here()
    const at = place() + Number(how === 'pushState' && !!here())
    const ids = pages.map(({ id = '' }) => id)
    const entry: Entry = { pages: pages.map(({ address }) => address), ids, place: at, isSpare }
    history[how](entry, '', `#${pages.at(-1)!.address}`)
    wasSpare = isSpare ?? false
    const known = [...journey.ids]
    if (isCut) known.length = Math.min(known.length, at)
    known[at] = ids
    note({ ids: known, place: at })
  }

  async function move(isThere: () => boolean, steps: () => number, hasWebSteps = false) {
    // No event comes for a step inside a web view, so another must follow. But a busy browser may just be late with one, and then
    // another step would close a page.
    const patience = hasWebSteps ? 25 : 500
    for (let tries = history.length; !isThere() && tries; tries--) {
      await new Promise<void>((resolve) => {
        arrived = resolve
        history.go(steps())
        // Short timers, since a busy page runs each of them late.
        const wait = (rest: number) => void (rest ? setTimeout(wait, patience, rest - 1) : resolve())
        wait(20)
      })
      arrived = undefined
    }
  }
  const leaveSpare = () => move(() => !isSpare(), () => -1)

  function goTo(pages: HistoryPage[], hasWebSteps?: boolean) {
    note({ goal: pages })
    later(async () => {
      await move(() => read().length === pages.length, () => pages.length - read().length, hasWebSteps)
      if (isSpare()) await leaveSpare()
      if (read().some(({ id }, index) => id !== pages[index]!.id)) write('replaceState', pages)
      if (journey.goal === pages) note({ goal: undefined })
    })
  }

  if (!here()) note({ goal: undefined })
  if (journey.goal) {
    // The browser passes over a move while it is still loading.
    if (document.readyState !== 'complete') later(() => new Promise(resolve => addEventListener('load', () => resolve(), { once: true })))
    goTo(journey.goal)
  }

  return {
    read: () => journey.goal ?? read(),
    push: pages => later(() => write(isSpare() ? 'replaceState' : 'pushState', pages)),
    replace: pages => later(async () => {
      if (isSpare()) await leaveSpare()
      write('replaceState', pages)
    }),
    goTo,
    reaches: id => journey.ids.some(ids => ids?.includes(id)),
    hold: isHeld => later(async () => {
      if (isHeld && !isSpare() && read().length === 1) write('pushState', read(), true)
      if (!isHeld && isSpare()) await leaveSpare()
    }),
    reload: () => later(() => location.reload()),
    forget: name => later(() => {
      const kept = location.search.slice(1).split('&').filter(pair => pair && !pair.startsWith(`${name}=`)).join('&')
      history.replaceState(history.state, '', `${location.pathname}${kept && `?${kept}`}${location.hash}`)
    }),
    onUserMove(follow) {
      // Another start of the app has gone on from here meanwhile.
      addEventListener('pageshow', event => event.persisted && note({ ...readJourney(), place: place() }))
      addEventListener('popstate', ({ state }) => {
        stay()
        const isHeld = wasSpare && !isSpare()
        wasSpare = isSpare()
        if (here()) note({ place: place() })
        if (arrived) arrived()
        else if (state) follow(read(), isHeld)
        // The user typed an address: restart the app there.
        else location.reload()
      })
    },
  }
}

function readJourney(): Journey {
  const none = { ids: [], place: -1 }
  try {
    // An error at the start, though caught, makes the browser read the whole script again.
    return (JSON.parse(sessionStorage.getItem('journey') ?? 'null') as Journey | null) ?? none
  }
  catch {
    return none
  }
}
