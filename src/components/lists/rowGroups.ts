import { computed, ref, watch } from 'vue'
import { afterDrawing } from '@/kit/timers'

/** A slow phone catches up in so many frames after drawing a group. */
const restFrames = 5
/** More than any screen shows. */
const mostAtOnce = 100

const isSame = <Row>(rows: Row[], others?: Row[]) => rows.length === others?.length && rows.every((row, index) => row === others[index])

/**
 * Rows in small groups; one that has not changed stays the same array. The first hundred of a new list come at once, those after them
 * and further rows group by group, or faster while he has scrolled past them and `isAwaited`.
 */
export function rowGroups<Row>(rows: () => Row[], size = 3, isAwaited = () => false) {
  const count = ref(0)
  watch([() => rows()[0], () => rows().length], async ([first, length], [firstBefore], onCleanup) => {
    let isOver = false
    onCleanup(() => (isOver = true))
    if (first !== firstBefore || length < count.value) count.value = Math.min(length, Math.max(count.value, mostAtOnce))
    while (!isOver && count.value < length) {
      count.value = Math.min(length, count.value + (isAwaited() ? mostAtOnce : size - count.value % size))
      let frame = 0
      do await afterDrawing()
      while (++frame < restFrames && !isAwaited())
    }
  }, { immediate: true })

  return computed<Row[][]>((before = []) => {
    const shown = rows().slice(0, count.value)
    return Array.from({ length: Math.ceil(shown.length / size) }, (_, place) => {
      const group = shown.slice(place * size, (place + 1) * size)
      return isSame(group, before[place]) ? before[place]! : group
    })
  })
}
