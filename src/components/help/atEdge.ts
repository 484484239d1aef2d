import { ref } from 'vue'
import { onPageScroll } from '@/kit/page'
import { pageTimers } from '@/kit/timers'

/**
 * A floating button waits half outside of the page, where only the margins of the cards lie under it and nothing that can be
 * tapped. Once called out it stays for 2 s, or until the page scrolls.
 */
export function atEdge() {
  const isHalfHidden = ref(true)
  const timers = pageTimers()
  let hiding: ReturnType<typeof setTimeout>

  function stay() {
    timers.stop(hiding)
    isHalfHidden.value = false
  }
  function hideHalf() {
    timers.stop(hiding)
    hiding = timers.after(2000, () => (isHalfHidden.value = true))
  }
  onPageScroll(() => (isHalfHidden.value = true))
  return { isHalfHidden, stay, hideHalf }
}
