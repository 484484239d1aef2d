import { type ComponentPublicInstance, nextTick, type Ref } from 'vue'
import { onShow, scrollPageTo, usePage } from '@/kit/page'
import { useIndexHotelStore } from '@/common/store/indexHotel'

type Part = Readonly<Ref<Pick<ComponentPublicInstance, '$el'> | null>>

/** Brings an unfolded room under a hotel page's bar, and the dates when the reviews send the user to the rooms. */
export function roomScrolling(bar: Part, dateBar: Part) {
  const frame = usePage()
  const hotelStore = useIndexHotelStore()

  /** Brings a part of the page to so many px under the top of the screen. */
  function scrollTo(part: Element, gap: number, ms: number) {
    const scroller = frame.scroller!
    scrollPageTo(Math.round(scroller.scrollTop + part.getBoundingClientRect().top - scroller.getBoundingClientRect().top) - gap, ms, frame)
  }

  onShow(async () => {
    if (!hotelStore.backFromRemarkPage) return
    hotelStore.setBackFromRemarkPage(false)
    await nextTick()
    if (dateBar.value) scrollTo(dateBar.value.$el, 75, 200)
  })

  return { checkRoom: (row: Element) => scrollTo(row, bar.value!.$el.offsetHeight + 10, 120) }
}
