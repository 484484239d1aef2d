import { computed, shallowRef } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo } from '@/kit/page'
import { Toast } from '@/common/feedback'

declare module '@/kit/events' {
  interface PageEvents {
    /** The order's number. The insurer has taken the claim on its insurance. */
    insuranceClaimed: string
  }
}

const notYetClaimable = 20
const claimPages: Record<number, 'application' | 'supply' | 'process'> = {
  30: 'application',
  70: 'supply',
  60: 'process',
  90: 'process',
  100: 'process',
}

export const hasClaimLink = (status: number) => status === notYetClaimable || status in claimPages
export const isInsuranceSound = (status: number) => [20, 30, 90, 100].includes(status)

interface Claimable {
  Status?: number
  StatusFormat?: string
  ButtomName?: string
  IsCanClick?: boolean
}

/** An order's insurance as it may be drawn: a claim that was taken since it was read can't be made again. */
export function currentInsurance<Insurance extends Claimable>(orderNo: string, read: () => Insurance | undefined) {
  const claimed = shallowRef<Insurance>()
  onEvent('insuranceClaimed', no => no === orderNo && (claimed.value = read()))
  return computed((): Insurance | undefined => {
    const insurance = read()
    if (!insurance || insurance !== claimed.value) return insurance
    return { ...insurance, Status: 60, StatusFormat: '已申请理赔', ButtomName: '理赔进度', IsCanClick: true }
  })
}

/** Opens the page for the next step of a claim. False when there is none. */
export function openClaimPage(orderNo: string, { Status, Reply }: { Status: number, Reply?: string }): boolean {
  const name = claimPages[Status]
  if (Status === notYetClaimable) Toast('超过离店时间之后才可以申请理赔')
  if (!name) return false
  navigateTo(`/pages/order2.0/insurance/${name}`, { orderNo, reply: name === 'supply' ? Reply ?? '' : undefined })
  return true
}
