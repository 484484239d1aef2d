/** px to each side, and ms within which a second tap belongs to the first */
const reach = 24
const doubleTap = 450

let tap: PointerEvent | undefined
addEventListener('pointerdown', event => (tap = event), { capture: true, passive: true })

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
