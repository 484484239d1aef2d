import { expect, type Locator, type Page } from '@playwright/test'

/** Waits until something has stopped moving, since a tap that lands meanwhile goes elsewhere. */
export async function atRest(part: Locator) {
  let last = ''
  await expect.poll(async () => {
    const before = last
    last = JSON.stringify(await part.boundingBox())
    return last === before
  }, { intervals: [250] }).toBe(true)
}

/** On a wheel. The tap on one that is still coming up goes astray, and the wheel then chooses what it rests on. */
export async function turnWheel(entry: Locator) {
  await atRest(entry)
  await entry.tap()
}

/** On a hotel's page, which then scrolls to the room. */
export async function unfoldRoom(room: Locator) {
  await room.getByRole('button', { expanded: false }).tap()
  await atRest(room)
}

/** Where motion is allowed, all that moves from now on stands at its beginning, until the returned function is called. */
export async function holdMotion(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Animation.enable')
  const play = (playbackRate: number) => devtools.send('Animation.setPlaybackRate', { playbackRate })
  await play(0)
  return () => play(1)
}

/** The browser draws it, and does not pass over it as far from the screen. */
export const expectDrawn = (part: Locator) =>
  expect.poll(() => part.evaluate(element => element.checkVisibility({ contentVisibilityAuto: true }))).toBe(true)
