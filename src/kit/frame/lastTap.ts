import { noteTap } from '../dialogs'

/** px to each side, and ms within which a second tap belongs to the first */
const reach = 24
const doubleTap = 450

let tap: PointerEvent | undefined
let tappedAt = 0
addEventListener('pointerdown', (event) => {
  tap = event
  tappedAt = performance.now()
  noteTap()
  byKeys(false)
}, { capture: true, passive: true })

/** Browsers also draw the ring around what a dialog focuses after a touch. It is for whoever goes from one control to the next by keys. */
const byKeys = (isByKeys: boolean) => document.documentElement.toggleAttribute('data-by-keys', isByKeys)
addEventListener('keydown', ({ key }) => void (key === 'Tab' && byKeys(true)), { capture: true, passive: true })

const controlOf = ({ target }: Event) => (target as Element).closest('button') ?? target as Element
/** But for colours, in which rows differ. */
const looksOf = ({ className, parentElement }: Element) => `${className} ${parentElement?.className}`.replace(/\b(text|bg)-\S+/g, '')

/** The control in this part of the page by which the user has just asked for something. */
export function justTapped(part?: Element | null) {
  const control = tap && performance.now() - tappedAt < 3000 ? controlOf(tap) : undefined
  return control && part?.contains(control) ? control : undefined
}

/** What the focus returns to after an overlay. A tap gives it to no button on an iPhone. */
export const openerOfOverlay = () => document.activeElement === document.body ? justTapped(document.body) : document.activeElement

/** Hears of each tap on a control, or on its like in another row, until the returned function is called. */
export function onTapLike(asker: Element, listener: () => void) {
  const onClick = (event: Event) => {
    const control = controlOf(event)
    if (control === asker || looksOf(control) === looksOf(asker)) listener()
  }
  addEventListener('click', onClick, true)
  return () => removeEventListener('click', onClick, true)
}

/** What a closing overlay uncovers must not take the second half of the double tap that closed it. */
export function coverLastTap() {
  if (!tap || performance.now() - tap.timeStamp > doubleTap) return
  const cover = document.createElement('i')
  const [left, top] = [tap.clientX - reach, tap.clientY - reach].map(px => `${px}px`)
  const side = `${2 * reach}px`
  Object.assign(cover.style, { position: 'fixed', zIndex: 99999, left, top, width: side, height: side })
  document.body.append(cover)
  cover.animate(null, doubleTap).onfinish = () => cover.remove()
}
