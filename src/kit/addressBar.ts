/** The browser's address and history, kept in step with the page stack. */
export interface AddressBar {
  current(): string
  push(address: string): void
  replace(address: string): void
  back(steps: number): void
  forward(steps: number): void
  /** Whether the app itself has put something before its first page: a reload opens only the last one again. */
  hasEarlier(): boolean
  /** Goes there, if there is something. */
  leave(): boolean
  onUserMove(follow: (steps: number, address: string) => void): void
}

export const noAddressBar: AddressBar = {
  current: () => '',
  push: () => {},
  replace: () => {},
  back: () => {},
  forward: () => {},
  hasEarlier: () => false,
  leave: () => false,
  onUserMove: () => {},
}

/** Pages stand behind "#" so that the build runs from any folder and inside the phone's shell. */
export function browserAddressBar(): AddressBar {
  let follow: (steps: number, address: string) => void = () => {}
  let index: number = history.state?.index ?? 0
  let arrived: (() => void) | undefined
  let work = Promise.resolve()

  const current = () => location.hash.slice(1) || location.search
  /** The browser moves later; what follows waits for it. */
  const later = (step: () => void | Promise<void>) => void (work = work.then(step))
  /** Pages in a web view leave steps of their own in the history, so it may take several to arrive. */
  const go = (steps: number) => later(async () => {
    index += steps
    for (let left = steps, tries = history.length; left && tries; tries--) {
      await new Promise<void>((resolve) => {
        arrived = resolve
        history.go(left)
        // A step within a web view, or to nowhere, says nothing.
        setTimeout(resolve, 500)
      })
      arrived = undefined
      left = index - (history.state?.index ?? index)
    }
  })

  addEventListener('popstate', () => {
    if (arrived) return arrived()
    // An address that the user has typed is a step ahead.
    if (!history.state) history.replaceState({ index: index + 1 }, '')
    const to: number = history.state.index
    const steps = to - index
    index = to
    if (steps) follow(steps, current())
  })

  return {
    current,
    push: address => later(() => history.pushState({ index: ++index }, '', `#${address}`)),
    replace: address => later(() => history.replaceState({ index }, '', `#${address}`)),
    back: steps => go(-steps),
    forward: steps => go(steps),
    hasEarlier: () => index > 0,
    leave() {
      if (index === 0) return false
      history.back()
      return true
    },
    onUserMove: newFollow => void (follow = newFollow),
  }
}
