/** The browser's address and history, kept in step with the page stack. */
export interface AddressBar {
  /** Addresses of the pages that are open here, the one that shows last. */
  read(): string[]
  push(address: string): void
  replace(address: string): void
  /** Moves back or forward in the history to the entry with this many pages open. A web view on the way may have left steps of its own. */
  goTo(pageCount: number, hasWebSteps?: boolean): void
  /** While it is held, "back" on the only open page does not leave the app: its first use is told as `isHeld`. */
  hold(isHeld: boolean): void
  /** Starts the app anew with the pages that are open here. */
  reload(): void
  /** Takes a used parameter of the web page's own address out of it. */
  forget(name: string): void
  onUserMove(follow: (addresses: string[], isHeld?: boolean) => void): void
}

export const noAddressBar: AddressBar = {
  read: () => [''],
  push: () => {},
  replace: () => {},
  goTo: () => {},
  hold: () => {},
  reload: () => globalThis.location?.reload(),
  forget: () => {},
  onUserMove: () => {},
}

/** Pages stand behind "#" so that the build runs from any folder and inside the phone's shell. */
export function browserAddressBar(): AddressBar {
  /** Each entry of the history keeps all its addresses, so that a reload loses no page. */
  const read = (): string[] => history.state?.pages ?? [location.hash.slice(1) || location.search]
  /** A second entry of the only page, which "back" uses up. */
  const isSpare = () => !!history.state?.isSpare
  let wasSpare = isSpare()
  let arrived: (() => void) | undefined
  let work = Promise.resolve()

  /** History moves are asynchronous, so steps are queued. */
  const later = (step: () => void | Promise<void>) => void (work = work.then(step))

  function write(how: 'pushState' | 'replaceState', state: { pages: string[], isSpare?: boolean }) {
    history[how](state, '', `#${state.pages.at(-1)}`)
    wasSpare = isSpare()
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

  return {
    read,
    push: address => later(() => write(isSpare() ? 'replaceState' : 'pushState', { pages: [...read(), address] })),
    replace: address => later(async () => {
      if (isSpare()) await leaveSpare()
      write('replaceState', { pages: [...read().slice(0, -1), address] })
    }),
    goTo: (pageCount, hasWebSteps) => later(() => move(() => read().length === pageCount, () => pageCount - read().length, hasWebSteps)),
    hold: isHeld => later(async () => {
      if (isHeld && !isSpare() && read().length === 1) write('pushState', { pages: read(), isSpare: true })
      if (!isHeld && isSpare()) await leaveSpare()
    }),
    reload: () => later(() => location.reload()),
    forget: name => later(() => {
      const kept = location.search.slice(1).split('&').filter(pair => pair && !pair.startsWith(`${name}=`)).join('&')
      history.replaceState(history.state, '', `${location.pathname}${kept && `?${kept}`}${location.hash}`)
    }),
    onUserMove(follow) {
      addEventListener('popstate', ({ state }) => {
        const isHeld = wasSpare && !isSpare()
        wasSpare = isSpare()
        if (arrived) arrived()
        else if (state) follow(read(), isHeld)
        // The user typed an address: restart the app there.
        else location.reload()
      })
    },
  }
}
