/** The browser's address and history, kept in step with the page stack. */
export interface AddressBar {
  /** Addresses of the pages that are open here, the one that shows last. */
  read(): string[]
  push(address: string): void
  replace(address: string): void
  /** Moves back or forward in the history to the entry with this many pages open. */
  goTo(pageCount: number): void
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
    goTo: pageCount => later(async () => {
      // Pages in a web view leave steps of their own in the history, so it may take several to arrive.
      for (let tries = history.length; read().length !== pageCount && tries; tries--) {
        await new Promise<void>((resolve) => {
          arrived = resolve
          history.go(pageCount - read().length)
          // No event comes for a step inside a web view or past the end of the history, hence the timeout.
          setTimeout(resolve, 500)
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
