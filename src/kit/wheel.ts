/** A mouse wheel turns up and down only: over a row it moves along the row, by `step` px. */
export function wheelAlong(event: WheelEvent, step = event.deltaY) {
  if (event.deltaX || event.ctrlKey) return
  const row = event.currentTarget as HTMLElement
  const isAtEnd = event.deltaY < 0 ? row.scrollLeft <= 0 : row.scrollLeft + row.clientWidth >= row.scrollWidth - 1
  if (isAtEnd) return
  event.preventDefault()
  row.scrollLeft += step
}
