import { computed, shallowRef, watch } from 'vue'
import { currentPage, onHide, onUnload, usePage } from '@/kit/page'
import { useIndexCarStore } from '@/common/store/indexCar'

/**
 * The way from a form's button to its order, which may have to wait for answers. From the tap on `isWaiting` shows that it was taken,
 * and a further one does nothing: both would order. Whoever changes the `ride` for which he has tapped, or its time, or goes on to another
 * page, has ordered nothing: `isMeant` is then false. What had no value at the tap he has not seen, and doesn't change by getting one.
 */
export function oneTap<Result>(ride: () => unknown[], act: (isMeant: () => boolean) => Promise<Result>) {
  const page = usePage()
  const waiting = shallowRef<object>()
  const takeBack = () => void (waiting.value = undefined)
  const car = useIndexCarStore()
  watch(() => [car.carUseTimeInfo.timeVal, ...ride()], (now, before) => {
    if (before.some((value, index) => value !== undefined && value !== now[index])) takeBack()
  }, { flush: 'sync' })
  onHide(() => currentPage() === page || takeBack())
  onUnload(takeBack)

  async function tap() {
    if (waiting.value) return
    const own = waiting.value = {}
    return act(() => waiting.value === own && currentPage() === page).finally(() => waiting.value === own && takeBack())
  }

  return { tap, isWaiting: computed(() => !!waiting.value) }
}
