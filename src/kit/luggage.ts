import { onReady, type OpenPage, usePage } from './pageLife'

/** What pages leave for one another outside the kit. It belongs to the page on top; each finds its own when the user comes back. */
export interface Luggage {
  pack(): unknown
  /** `isWhole`: also what a page usually takes over from those that have lain on it. */
  unpack(packed: unknown, isWhole: boolean): void
}

let luggage: Luggage = { pack: () => undefined, unpack: () => {} }
export const carry = (own: Luggage) => void (luggage = own)

/** For what a page would lose by a reload. */
export const luggageOf = (page: OpenPage, isOnTop: boolean) => isOnTop && !page.isFixed ? luggage.pack() : page.luggage

/** The page is about to be covered. */
export function packFor(page?: OpenPage) {
  if (page && !page.isFixed) page.luggage = luggage.pack()
}

/** A form books what it was opened for: whatever is left for the pages over it, it finds again what it had at first. */
export function fixLuggage() {
  const page = usePage()
  const fix = () => void (page.luggage = luggage.pack())
  page.isFixed = true
  fix()
  // Its load has cleared what was left by other forms.
  onReady(fix)
}

/** Before a page shows again. What the closed ones have left is not meant for it, unless he chose it there. */
export function unpackFor(page: OpenPage | undefined, closed: OpenPage[]) {
  if (!page || !closed.length) return
  const isChoice = closed.every(({ settings }) => settings.isPicker)
  if (!isChoice && page.luggage) luggage.unpack(page.luggage, [page, ...closed].some(({ isFixed }) => isFixed))
  else if (isChoice && page.isFixed) page.luggage = luggage.pack()
}

/** For a page that is opened anew after a reload or by the browser's "forward". */
export function unpackAll(page?: OpenPage) {
  if (page?.luggage) luggage.unpack(page.luggage, true)
}
