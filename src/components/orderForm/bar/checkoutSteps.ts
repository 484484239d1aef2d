import { reactive } from 'vue'
import { pageTimers } from '@/kit/timers'
import { productTypeConfig } from '@/common/products'

const subjects: Record<number, string[]> = {
  [productTypeConfig.flight]: ['校验机票舱位信息', '校验乘机人信息'],
  [productTypeConfig.train]: ['校验车次信息', '校验乘车人信息'],
}

/** What the overlay says is being checked. Visitors of the Quvex channel have neither a standard nor extras in a hotel. */
export function checkTips(productType: number, isQuvex: boolean) {
  const terms = isQuvex && productType === productTypeConfig.hotel ? [] : ['校验差标权限信息', '校验增值服务信息']
  return [...subjects[productType] ?? ['校验酒店房间信息', '校验入住人信息'], ...terms, '校验差旅信息']
}

const beat = 500

/** The overlay's course: a step is ticked with each beat, but the last only by success. */
export function checkoutSteps(count: () => number) {
  const timers = pageTimers()
  /** `index` steps are ticked. */
  const state = reactive({ visible: false, show: false, index: 0 })
  let timer: ReturnType<typeof timers.after> | undefined

  function next(ms: number, run: () => void) {
    timers.stop(timer)
    timer = timers.after(ms, run)
  }

  function tick() {
    if (state.index >= count() - 1) return
    state.index++
    next(beat, tick)
  }

  function open() {
    Object.assign(state, { visible: true, index: 0 })
    next(30, () => {
      state.show = true
      next(beat, tick)
    })
  }

  function fade() {
    state.show = false
    next(beat, () => Object.assign(state, { visible: false, index: 0 }))
  }

  function close(animated: boolean) {
    if (!state.visible) return
    if (!animated) return fade()
    state.index = count()
    next(beat, fade)
  }

  return { state, open, close }
}
