import { currentPage } from '../page'

const mark = 'data-missing'

/**
 * Leads the user to what his form still lacks: the row comes into the middle of the page, above the bar at its foot, and stays marked
 * until he touches it. Rows are named by `data-row`; `path` names those around it first, and goes as far as they are drawn.
 */
export function leadToRow(...path: string[]) {
  const scroller = currentPage()?.scroller
  if (!scroller) return
  for (const marked of scroller.querySelectorAll(`[${mark}]`)) marked.removeAttribute(mark)
  let row: HTMLElement = scroller
  for (const name of path) row = row.querySelector<HTMLElement>(`[data-row="${CSS.escape(name)}"]`) ?? row
  if (row === scroller) return

  // The keyboard would cover half of the page.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  row.setAttribute(mark, '')
  const fits = row.clientHeight < scroller.clientHeight / 2
  row.scrollIntoView({ block: fits ? 'center' : 'start', behavior: 'smooth' })
  for (const touch of ['pointerdown', 'input']) row.addEventListener(touch, () => row.removeAttribute(mark), { once: true })
}
