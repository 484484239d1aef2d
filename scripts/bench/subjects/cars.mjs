import { changeReplies, member, open, repeat } from '../tools.mjs'

export const rows = [
  { name: 'Car: a frame while the map is dragged, 30 markers', unit: 'ms', goal: 20, measure: () => repeat(3, dragMap) },
  { name: 'Car: a frame while the map is dragged, a route', unit: 'ms', goal: 20, measure: () => repeat(3, () => dragMap(true)) },
]

/** The page shows either the cars nearby or the route, never both. */
async function dragMap(withRoute = false) {
  const { context, page } = await open('pages/product3.0/car/index/index', await member())
  await changeReplies(page, 'api/driver/DriverNearByCar', ({ Data }) => {
    const [{ CarLng, CarLat }] = Data.CarList
    Data.CarList = Array.from({ length: 30 }, (_, index) => ({ CarLng: CarLng + index % 6 / 2000, CarLat: CarLat + index / 12_000 }))
  })
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  await page.getByRole('button', { name: '定位', exact: true }).click()
  await page.evaluate(() => window.drawn('[aria-label=车辆]', 30))
  if (withRoute) {
    await page.getByRole('button', { name: '打车', exact: true }).first().click()
    await page.getByRole('button', { name: /呼叫\d种车型/ }).waitFor()
  }
  const frame = await page.evaluate(async () => {
    const target = document.querySelector('[aria-label=地图]')
    const send = (type, step) => {
      const touch = new Touch({ identifier: 1, target, clientX: 200 + 120 * Math.sin(step / 20), clientY: 100 + step })
      target.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches: [touch], changedTouches: [touch] }))
      const { clientX, clientY } = touch
      const pointer = type === 'touchstart' ? 'pointerdown' : 'pointermove'
      target.dispatchEvent(new PointerEvent(pointer, { bubbles: true, cancelable: true, pointerType: 'touch', clientX, clientY }))
    }
    send('touchstart', 0)
    const start = performance.now()
    for (let step = 1; step <= 120; step++) {
      send('touchmove', step)
      await new Promise(requestAnimationFrame)
    }
    if (!document.querySelector('.leaflet-dragging')) throw new Error('The map was not dragged')
    return (performance.now() - start) / 120
  })
  await context.close()
  return frame
}
