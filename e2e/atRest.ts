import { expect, type Locator } from '@playwright/test'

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
