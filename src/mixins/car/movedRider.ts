import { watch } from 'vue'
import { passingModal } from '@/kit/dialogs'
import { stamp } from '@/common/clock'
import { distanceBetween, type LngLat } from '@/components/map/engine'

/** Where a rider was, and when. */
export interface Sighting {
  point: LngLat
  at: number
}

/** Whether a start lies away from the rider. */
export const isFar = (start: LngLat, rider: LngLat) => distanceBetween(start, rider) > 500

/** m up to which a start is where he is himself: a station's set points may lie that far from him. */
const walk = 2000
/** ms after which he may be elsewhere. */
const lasting = 5 * 60_000
/** ms for which a tap waits for the phone. */
const patience = 5000

/** The question goes with the prices over which it stands. */
async function agreesTo(name: string, metres: number, isMeant: () => boolean) {
  const question = passingModal()
  const stop = watch(isMeant, isMeant => isMeant || question.withdraw())
  const content = `上车地点“${name}”距您约${(metres / 1000).toFixed(1)}公里。是否继续呼叫？`
  const { confirm } = await question.ask({ title: '提示', content, confirmText: '继续呼叫', cancelText: '返回修改', showCancel: true })
  stop()
  return confirm
}

/**
 * For the tap that calls a car, which would come to where he was when the page was opened hours ago. `rider` tells where the phone had
 * found him when he chose the start. Whoever has left that since is asked, and goes back to choose another where he doesn't agree. One
 * that he has chosen away from himself stays, like that of an appointment. `isMeant` is false once he has taken the tap back.
 */
export async function keepsStart(
  { name, point, time, rider }: { name: string, point: LngLat, time: string, rider?: Sighting },
  locate: () => Promise<LngLat | undefined>,
  isMeant: () => boolean,
): Promise<boolean> {
  const mayHaveLeft = !time && rider && stamp() - rider.at > lasting && distanceBetween(point, rider.point) < walk
  if (!mayHaveLeft) return true
  const now = await Promise.race([locate().catch(() => undefined), new Promise<undefined>(resolve => setTimeout(resolve, patience))])
  if (!now || !isMeant()) return true
  const away = distanceBetween(point, now)
  // Who walks to it is on his way.
  const hasLeft = isFar(point, now) && isFar(rider.point, now) && away > distanceBetween(point, rider.point)
  if (hasLeft && !await agreesTo(name, away, isMeant)) return false
  Object.assign(rider, { point: now, at: stamp() })
  return true
}
