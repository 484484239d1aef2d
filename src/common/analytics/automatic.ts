import { currentPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { stamp } from '../clock'

type Track = (event: string, name: string, properties?: Record<string, unknown>) => void

/** ms: who is away for longer begins a new visit. */
const longestAbsence = 30_000
const visitItem = 'visit'

/** The phone ends apps without a word, so the end of a visit is told when the next one begins. */
function tellVisits(track: Track) {
  let started = 0
  function come() {
    const last = JSON.parse(storage.get(visitItem) ?? 'null') as { started: number, left: number } | null
    const isBack = !!last && stamp() - last.left < longestAbsence
    started = isBack ? last.started : stamp()
    if (isBack) return
    if (last) track('visit_end', '访问结束', { duration: last.left - last.started })
    track('visit_start', '访问开始')
    leave()
  }
  const leave = () => storage.set(visitItem, JSON.stringify({ started, left: stamp() }))
  document.addEventListener('visibilitychange', () => document.hidden ? leave() : come())
  addEventListener('pagehide', leave)
  come()
}

/** Where pages are tapped and how far they are read, in rpx; never what stands there. */
function tellPlaces(track: Track) {
  const placeIn = (scroller: HTMLElement, x: number, y: number) => {
    const { left, top, width } = scroller.getBoundingClientRect()
    const inRpx = (px: number) => Math.round(px / width * 750)
    return { x: inRpx(x - left), y: inRpx(y - top + scroller.scrollTop) }
  }
  document.addEventListener('click', ({ target, clientX, clientY }) => {
    const scroller = currentPage()?.scroller
    // A key or a script "taps" at no place.
    if (!scroller || !(target instanceof Element) || !(clientX || clientY)) return
    track('tap', '点击', { element: target.localName, ...placeIn(scroller, clientX, clientY) })
  }, { capture: true, passive: true })

  let rest: ReturnType<typeof setTimeout> | undefined
  document.addEventListener('scroll', ({ target }) => {
    const scroller = currentPage()?.scroller
    if (!scroller || target !== scroller) return
    clearTimeout(rest)
    rest = setTimeout(() => {
      const { left, bottom } = scroller.getBoundingClientRect()
      if (currentPage()?.scroller === scroller) track('scroll', '滚动', { to: placeIn(scroller, left, bottom).y })
    }, 1000)
  }, { capture: true, passive: true })
}

/** What is told without being asked for. */
export function tellByItself(track: Track) {
  tellVisits(track)
  tellPlaces(track)
}
