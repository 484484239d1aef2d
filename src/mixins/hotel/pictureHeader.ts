import { computed, reactive, toRefs } from 'vue'
import { closeOnBack } from '@/kit/closeOnBack'
import { onPageScroll, scrollPageTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import type { HotelPicture } from '@/common/endpoints/hotel/info'

/** px */
const pullToExpand = 50
const mostScrolled = 160
const swipe = 40

/** ms: the movement, and the rest after it. */
const untilToolbar = 300 + 500

/** The pictures at the head of a hotel's page: their categories, and the pull that makes them fill the screen. */
export function pictureHeaderMixin(imageList: () => HotelPicture[]) {
  const page = usePage()
  const timers = pageTimers()
  const state = reactive({ currentImgIndex: 0, showHead: false, expandToolbarShow: false })
  let scrolled = 0
  let toolbarTimer: ReturnType<typeof setTimeout> | undefined
  onPageScroll(top => (scrolled = top))

  const typeList = computed(() => {
    const named = imageList().flatMap(({ Type, Name }) => Type && Name ? { key: Type, title: Name } : [])
    return named.filter(({ key }, index) => named.findIndex(other => other.key === key) === index)
  })

  /** A picture without a category leaves the one before it marked. */
  const toolbarValue = computed<string | undefined>((before) => {
    const { Type } = imageList()[state.currentImgIndex] ?? {}
    return typeList.value.some(({ key }) => key === Type) ? Type : before ?? typeList.value[0]?.key
  })

  function toSwiperImg(index: number) {
    if (imageList()[index]) state.currentImgIndex = index
  }

  /** A finger has been drawn so far down over what lies under the pictures. */
  function dragPanel(dy: number) {
    if (dy <= pullToExpand || state.showHead || scrolled >= mostScrolled) return
    state.showHead = true
    scrollPageTo(0, 100, page)
    toolbarTimer = timers.after(untilToolbar, () => (state.expandToolbarShow = true))
  }

  function dragPictures(dx: number, dy: number) {
    if (dy < -swipe) collapse()
    if (Math.abs(dx) >= swipe) toSwiperImg(state.currentImgIndex - Math.sign(dx))
  }

  function collapse() {
    timers.stop(toolbarTimer)
    state.showHead = state.expandToolbarShow = false
  }
  closeOnBack(() => state.showHead, collapse)

  return {
    ...toRefs(state),
    typeList,
    toolbarValue,
    onToolTypeChange: (key: string) => toSwiperImg(imageList().findIndex(({ Type }) => Type === key)),
    dragPanel,
    dragPictures,
    collapse,
  }
}
