// Swipes listen only to touches. A mouse that is held gives them too, and as after a finger's swipe no click follows.

/** px by which a mouse may move within a click */
const slack = 12

/** What hears the mouse by itself, or lets it choose a part of its text */
const hearsMouse = '[aria-label="地图"], input:not([type=radio], [type=checkbox]), textarea'

let held: PointerEvent | undefined
let isSwipe = false

function touch(type: string, { clientX, clientY }: PointerEvent) {
  const { target } = held!
  const point = { identifier: 0, target, clientX, clientY }
  const touches = type === 'touchstart' || type === 'touchmove' ? [point] : []
  const event = new Event(type, { bubbles: true, cancelable: true, composed: true })
  target!.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [point] }))
}

function letGo(type: string, event: PointerEvent) {
  if (event.pointerId !== held?.pointerId) return
  touch(type, event)
  held = undefined
}

addEventListener('pointerdown', (event) => {
  isSwipe = false
  if (event.pointerType !== 'mouse' || event.button || (event.target as Element).closest(hearsMouse)) return
  held = event
  touch('touchstart', event)
}, true)
addEventListener('pointermove', (event) => {
  if (event.pointerId !== held?.pointerId) return
  // It was let go over a page of others, which keeps that to itself.
  if (!event.buttons) return letGo('touchcancel', event)
  isSwipe ||= Math.hypot(event.clientX - held.clientX, event.clientY - held.clientY) > slack
  touch('touchmove', event)
}, true)
addEventListener('pointerup', event => letGo('touchend', event), true)
// The browser drags a picture or a text now.
addEventListener('pointercancel', event => letGo('touchcancel', event), true)
addEventListener('click', (event) => {
  if (!isSwipe || !event.detail) return
  isSwipe = false
  event.preventDefault()
  event.stopImmediatePropagation()
}, true)
