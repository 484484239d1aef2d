import { showModal } from '@/kit/dialogs'
import { navigateTo } from '@/kit/page'
import { asTime } from '@/common/calendar/date'
import { type MileagePoint, type MileageRecord, mileageStates } from '@/common/endpoints/car/mileage'
import { GetSettings } from '@/common/settings'
import { toFen, toYuan } from '@/common/utils/money'

export const journeyOf = (points: MileagePoint[] = []) => ({
  startDetail: points.filter(({ placeStatus }) => placeStatus === 'start').at(-1),
  endDetail: points.filter(({ placeStatus }) => placeStatus === 'end').at(-1),
  viaDetail: points.filter(({ placeStatus }) => placeStatus !== 'start' && placeStatus !== 'end'),
  warning: points.find(point => point.speedExceptionReason)?.speedExceptionReason ?? '',
})
export type Journey = ReturnType<typeof journeyOf>

/** Its subsidy is computed. */
export const isFinished = ({ status }: MileageRecord) => status !== mileageStates.recording && status !== mileageStates.ended

export const durationText = ({ startTime, endTime }: Partial<MileageRecord>) =>
  startTime && endTime ? `${asTime(endTime).diff(startTime, 'minute')} 分钟` : '--'

export const feeText = ({ mileageFees, drivingDistance, priceStandard }: Partial<MileageRecord>) =>
  mileageFees ? String(mileageFees) : toYuan(toFen((priceStandard ?? 0) * (drivingDistance ?? 0))).toFixed(2)

/** A question without a title. */
export const agrees = async (content: string) =>
  (await showModal({ title: '', content, confirmText: '确定', cancelText: '取消', showCancel: true })).confirm

/** Opens the sign-in page for anybody who is not. */
export function isSignedIn() {
  if (GetSettings().MemberInfo?.MemberId) return true
  navigateTo('/pages/loginAndRegister/login/login')
  return false
}
