/** The browser's address and history, kept in step with the page stack. */
export interface AddressBar {
  /** Addresses of the pages that are open here, the one that shows last. */
  read(): string[]
  push(address: string): void
  replace(address: string): void
  /** Moves back or forward in the history to the entry with this many pages open. A web view on the way may have left steps of its own. */
  goTo(pageCount: number, hasWebSteps?: boolean): void
  onUserMove(follow: (addresses: string[]) => void): void
}

export const noAddressBar: AddressBar = {
  read: () => [''],
  push: () => {},
  replace: () => {},
  goTo: () => {},
  onUserMove: () => {},
}

/** Pages stand behind "#" so that the build runs from any folder and inside the phone's shell. */
export function browserAddressBar(): AddressBar {
  /** Each entry of the history keeps all its addresses, so that a reload loses no page. */
  const read = (): string[] => history.state?.pages ?? [location.hash.slice(1) || location.search]
  let arrived: (() => void) | undefined
  let work = Promise.resolve()

  /** History moves are asynchronous, so steps are queued. */
  const later = (step: () => void | Promise<void>) => void (work = work.then(step))

  return {
    read,
    push: address => later(() => history.pushState({ pages: [...read(), address] }, '', `#${address}`)),
    replace: address => later(() => history.replaceState({ pages: [...read().slice(0, -1), address] }, '', `#${address}`)),
    goTo: (pageCount, hasWebSteps) => later(async () => {
      // No event comes for a step inside a web view, so another must follow. But a busy browser may just be late with one, and then
      // another step would close a page.
      const patience = hasWebSteps ? 25 : 500
      for (let tries = history.length; read().length !== pageCount && tries; tries--) {
        await new Promise<void>((resolve) => {
          arrived = resolve
          history.go(pageCount - read().length)
          // Short timers, since a busy page runs each of them late.
          const wait = (rest: number) => void (rest ? setTimeout(wait, patience, rest - 1) : resolve())
          wait(20)
        })
        arrived = undefined
      }
    }),
    onUserMove(follow) {
      addEventListener('popstate', ({ state }) => {
        if (arrived) arrived()
        else if (state) follow(read())
        // The user typed an address: restart the app there.
        else location.reload()
      })
    },
  }
}
