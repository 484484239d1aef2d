import { covering } from '@/kit/cover'
import { currentPage, navigateTo } from '@/kit/page'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { inform } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { beginTrip } from '@/common/trip'
import { beginRide, rideAtHand } from '@/mixins/car/rideRecord'
import { integralSummaryMixin } from './integralSummary'

/** The member's points, and the rides that they pay. */
export function pointsRideMixin() {
  const points = integralSummaryMixin()
  const { summary, totalIntegral, getHistoryIntegralSummary } = points

  /** Before anybody is refused for a lack of points. True when the page is still in front. */
  async function waitForSummary() {
    const opener = currentPage()
    await covering(summary.load)
    if (summary.failure) throw { Msg: summary.failure }
    return currentPage() === opener
  }

  /** Whether there are enough points for a private ride; if not, the member is told. Nobody is refused for what was counted earlier. */
  async function checkPointsForRide(ride = '因私用车') {
    const { BonusPointsUseCarLimited: limit = 0 } = GetSettings()
    const isEnough = () => totalIntegral.value > 0 && totalIntegral.value >= limit
    getHistoryIntegralSummary()
    if (!isEnough() && !await waitForSummary()) return false
    if (!isEnough()) void inform(`您的可使用积分低于${limit}，无法${ride}。`)
    return isEnough()
  }

  /** A private ride, paid with points unless a form has put it together. One for points that still waits for its driver is found again. */
  async function toUseCar(tcCarParams?: DidiOrderParams) {
    if (!await checkPointsForRide()) return
    const { isPoints, isSettled } = rideAtHand()
    if (tcCarParams || !isPoints || isSettled) beginRide({ tcCarParams, picksPlaces: true })
    beginTrip({ bookingMethod: 0 }, () => navigateTo('/pages/car/index/index', { ispoint: tcCarParams ? undefined : 1 }))
  }

  return { ...points, checkPointsForRide, toUseCar }
}
