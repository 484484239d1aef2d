/** Whether the wheel can still scroll the element, or an ancestor that moves it. Bars that stay in place do not count. */
function scrollsAround(element: Element | null, isUp: boolean, row: Element): boolean {
  if (!element) return false
  if (element === row) return scrollsAround(row.parentElement, isUp, row)
  const { overflowY, position } = getComputedStyle(element)
  const room = isUp ? element.scrollTop : element.scrollHeight - element.clientHeight - element.scrollTop
  if (overflowY === 'auto' && room >= 1) return true
  return position !== 'fixed' && position !== 'sticky' && scrollsAround(element.parentElement, isUp, row)
}

/** Turns vertical wheel movement into scrolling the row sideways by `step` px, when neither what lies in it nor the page can use it. */
export function wheelAlong(event: WheelEvent, step = event.deltaY) {
  if (event.deltaX || event.ctrlKey || event.shiftKey) return
  const row = event.currentTarget as HTMLElement
  const isUp = event.deltaY < 0
  const isAtEnd = isUp ? row.scrollLeft <= 0 : row.scrollLeft + row.clientWidth >= row.scrollWidth - 1
  if (isAtEnd || scrollsAround(event.target as Element, isUp, row)) return
  event.preventDefault()
  row.scrollLeft += step
}
