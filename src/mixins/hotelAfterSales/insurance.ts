import { navigateTo } from '@/kit/page'
import { Toast } from '@/common/feedback'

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

/** Opens the page for the next step of a claim. False when there is none. */
export function openClaimPage(orderNo: string, { Status, Reply }: { Status: number, Reply?: string }): boolean {
  const name = claimPages[Status]
  if (Status === notYetClaimable) Toast('超过离店时间之后才可以申请理赔')
  if (!name) return false
  navigateTo(`/pages/order2.0/insurance/${name}`, { orderNo, reply: name === 'supply' ? Reply ?? '' : undefined })
  return true
}
