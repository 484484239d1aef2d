/** An iPhone lays its keyboard over the page instead of shortening it. The app then keeps to what can be seen. */
export function keepAboveKeyboard(app: HTMLElement) {
  const view = window.visualViewport
  if (!view) return
  // Zooming in makes the view smaller too.
  const isCovered = () => view.scale < 1.01 && document.documentElement.clientHeight - view.height > 100

  function fit() {
    app.style.setProperty('--view-height', isCovered() ? `${view!.height}px` : '')
    app.style.top = isCovered() ? `${view!.offsetTop}px` : ''
  }
  view.addEventListener('scroll', fit)
  view.addEventListener('resize', () => {
    fit()
    if (isCovered() && document.activeElement?.matches('input, textarea')) document.activeElement.scrollIntoView({ block: 'center' })
  })
}
