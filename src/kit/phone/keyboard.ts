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

/**
 * An iPhone's keyboard writes thin blanks between the syllables of a word that was not chosen, as in a Latin name or a code. Contact
 * lists and web pages put marks around a number that is copied.
 */
const unseen = /[\u00AD\u200B\u200E\u200F\u2006\u202A-\u202E\u2060-\u2069\uFEFF]/g
/** Within a name such as 买买提·艾力, it offers a bullet, which looks the same. */
const bullets = /(\p{Script=Han})[•‧・](?=\p{Script=Han})/gu

/** Other scripts' digits, and those of full width, begin with their 0 at a code that ends in 0 or 6. */
function asPlainDigit(digit: string) {
  const code = digit.charCodeAt(0)
  const start = code & ~15
  return String(code - start - (/\p{Nd}/u.test(String.fromCharCode(start)) ? 0 : 6))
}

/** What is typed or pasted, as others read it: without what nobody sees, and with the digits that every service knows. */
export const plainText = (text: string) =>
  text.replace(unseen, '').replace(bullets, '$1·').replace(/[^\P{Nd}\d\u{10000}-\u{10FFFF}]/gu, asPlainDigit)

/** Gives each field its plain text, before the field itself hears of it. */
export function keepPlain() {
  function clean(event: Event) {
    const field = event.target as HTMLInputElement
    const { value, selectionStart: caret } = field
    const text = (event as InputEvent).isComposing ? undefined : value && plainText(value)
    if (text === undefined || text === value) return
    field.value = text
    // Who types within a text goes on there, not at its end.
    if (caret !== null && caret < value.length) {
      const next = plainText(value.slice(0, caret)).length
      field.setSelectionRange(next, next)
    }
    // Many a field hears of no other event than this one, and has heard of the text as it was being composed.
    if (event.type === 'compositionend') field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  for (const type of ['input', 'compositionend']) addEventListener(type, clean, true)
}
