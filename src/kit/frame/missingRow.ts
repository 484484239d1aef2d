import type { ToastOptions } from '../dialogs'
import { currentPage } from '../page'

const mark = 'data-missing'

/**
 * Leads the user to what his form still lacks: the row comes into the middle of the page, above the bar at its foot, and stays marked
 * until he touches it. Rows are named by `data-row`; `path` names those around it first, and goes as far as they are drawn.
 * Tells where a message does not lie on it.
 */
export function leadToRow(...path: string[]): ToastOptions['position'] {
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

  // One near the page's end stays at the foot.
  const { top, bottom } = row.getBoundingClientRect()
  const below = scroller.scrollHeight - scroller.scrollTop + scroller.getBoundingClientRect().top - (top + bottom) / 2
  return below < scroller.clientHeight / 2 ? 'top' : 'bottom'
}
