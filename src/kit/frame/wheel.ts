/** Whether the wheel can still scroll an ancestor that moves the element. Bars that stay in place do not count. */
function scrollsAround(element: Element | null, isUp: boolean): boolean {
  if (!element) return false
  const { overflowY, position } = getComputedStyle(element)
  const room = isUp ? element.scrollTop : element.scrollHeight - element.clientHeight - element.scrollTop
  if (overflowY === 'auto' && room >= 1) return true
  return position !== 'fixed' && position !== 'sticky' && scrollsAround(element.parentElement, isUp)
}

/** Turns vertical wheel movement into scrolling the row sideways by `step` px, when the page itself cannot use it. */
export function wheelAlong(event: WheelEvent, step = event.deltaY) {
  if (event.deltaX || event.ctrlKey || event.shiftKey) return
  const row = event.currentTarget as HTMLElement
  const isUp = event.deltaY < 0
  const isAtEnd = isUp ? row.scrollLeft <= 0 : row.scrollLeft + row.clientWidth >= row.scrollWidth - 1
  if (isAtEnd || scrollsAround(row.parentElement, isUp)) return
  event.preventDefault()
  row.scrollLeft += step
}
