import { reactive, ref, watch } from 'vue'
import { pageTimers } from '@/kit/timers'
import { waitLimit } from './waiting'

/** ms for which a loaded form waits for what would push its controls away. What is later must not push them. */
const patience = 1500

/** Scripts of the cards that the open forms show at once. */
export const partsUnderWay = ref(0)

interface Answers {
  isLoaded(): boolean
  /** No question is open on which a card depends. */
  areChecksOver(): boolean
  /** The same of the card about the business trip. */
  isTripKnown(): boolean
}

/** Whether rows may still come and go. An answer that takes longer than an order waits for it holds up nothing. */
export function tripHold(isAsked: () => boolean) {
  const timers = pageTimers()
  const isTripAsked = ref(false)
  let release: ReturnType<typeof timers.after> | undefined
  watch(isAsked, (isAsked) => {
    timers.stop(release)
    isTripAsked.value = isAsked
    if (isAsked) release = timers.after(waitLimit, () => (isTripAsked.value = false))
  }, { flush: 'sync', immediate: true })
  return isTripAsked
}

/** The same for a form whose rows are grey until all have come, while its button stands beside them. They tell when they are drawn. */
export function rowsHold(isAsked: () => boolean) {
  const areRowsDrawn = ref(true)
  return { isTripAsked: tripHold(isAsked), areRowsDrawn, drawRows: (areDrawn: boolean) => void (areRowsDrawn.value = areDrawn) }
}

/** A control that has been shown stays where it is. So a form shows itself once it knows all its cards, and that of the trip later. */
export function firstShowMixin({ isLoaded, areChecksOver, isTripKnown }: Answers) {
  const timers = pageTimers()
  const awaited = ref(0)

  /** It comes true once, and stays. */
  function once(isKnown: () => boolean) {
    const isShown = ref(false)
    const show = () => void (isShown.value = true)
    let next: ReturnType<typeof timers.after> | undefined
    watch(isLoaded, isLoaded => isLoaded && timers.after(patience, show), { immediate: true })
    // An answer often leads to the next question at once.
    watch(() => isLoaded() && isKnown(), (isKnown) => {
      timers.stop(next)
      next = isKnown ? timers.after(0, show) : undefined
    }, { immediate: true })
    return isShown
  }

  const isShown = once(() => areChecksOver() && !awaited.value && !partsUnderWay.value)
  const isTripShown = once(() => isShown.value && isTripKnown())

  /** The form shows itself after this one too. */
  async function showAfter<Answer>(answer: Promise<Answer>) {
    awaited.value++
    return answer.finally(() => awaited.value--)
  }

  /** The form shows the trip, and asks about it again. */
  const isTripAsked = tripHold(() => isTripShown.value && !(areChecksOver() && isTripKnown()))

  return reactive({ isShown, isTripShown, isTripAsked, showAfter })
}
