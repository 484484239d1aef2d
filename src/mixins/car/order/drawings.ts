import { carOrderStatus, type RideDetail, type RideState } from '@/common/endpoints/car/order'
import { convertPosition, getCurrentLocation } from '@/common/travel/position'
import { type DrawnPoint, type OrderDrawing, pointOf } from '../ride'

const { calling, accepted, arrived, driving, toPay, timedOut } = carOrderStatus

const at = (longitude?: number, latitude?: number, Name?: string): DrawnPoint | undefined =>
  longitude && latitude ? { Name, LonLat: [longitude, latitude] } : undefined

/** Tells the map what to show of each answer about an order. */
export function orderDrawings(draw: (drawing: OrderDrawing) => void) {
  // A short answer names neither place.
  let start: DrawnPoint | undefined
  let end: DrawnPoint | undefined
  let hasSeenDriver = false
  let personalCount = 0
  let lastPersonalLocation = { at: '', hadEnd: false }

  /** The rider's own position, on every third call and only when it has news. */
  async function getPersonalPoint(pickUp?: DrawnPoint) {
    if (personalCount++ % 3) return
    const position = await getCurrentLocation({ maximumAge: 0 })
    const now = { at: `${position.longitude},${position.latitude}`, hadEnd: !!pickUp }
    if (now.at === lastPersonalLocation.at && (!pickUp || lastPersonalLocation.hadEnd)) return
    lastPersonalLocation = now
    draw({ type: 'personal', start: { LonLat: pointOf(await convertPosition(position)) }, end: pickUp })
  }

  function drawingOf({ orderStatus, useTime }: RideDetail, driver: DrawnPoint | undefined, isStatusChange: boolean, carTypeLen: number) {
    const whenNew = (drawing: OrderDrawing) => isStatusChange ? drawing : undefined
    const always = (drawing: OrderDrawing) => drawing
    if (orderStatus >= toPay) return always({ type: orderStatus >= timedOut ? 'tripCancel' : 'tripend', start, end })
    if (orderStatus === calling) return whenNew({ type: 'waitingCar', start, carTypeLen })
    if (orderStatus === arrived) return whenNew({ type: 'driverArrived', isStatusChange, start: driver, end: start })
    if (orderStatus !== accepted && orderStatus !== driving) return undefined
    if (!driver) return whenNew({ type: 'reservation', start, reservateDate: useTime })
    return orderStatus === accepted
      ? always({ type: 'waitingDriver', isStatusChange: isStatusChange || !hasSeenDriver, start: driver, end: start })
      : always({ type: 'driving', isStatusChange, start: driver, end })
  }

  return function noticeMapDrawing({ orderDetail, driverDetail }: RideState, isChange: boolean, carTypeLen: number) {
    const { orderStatus, fLon, fLat, tLon, tLat, startName, endName } = orderDetail
    const driver = at(driverDetail?.dlng, driverDetail?.dlat)
    start = at(fLon, fLat, startName || start?.Name) ?? start
    end = at(tLon, tLat, endName || end?.Name) ?? end
    const drawing = drawingOf(orderDetail, driver, isChange, carTypeLen)
    if (drawing) draw(drawing)
    hasSeenDriver = !!driver
    if (![calling, accepted, arrived].includes(orderStatus)) return
    getPersonalPoint(orderStatus === accepted && driver ? start : undefined).catch(() => {})
  }
}
