import { navigateTo } from '@/kit/page'
import type { FlightGift, GiftItem, OfferedInsurance } from '@/common/endpoints/orderForm/types'

export const flightGiftItems = (gifts: FlightGift[] = []) => gifts.map(({ Name, WorthPrice, TextList, Description }): GiftItem =>
  ({ ItemType: 1, Amount: WorthPrice, Title: Name, BenefitsDesc: TextList?.[0] ?? '', Body: Description }))

/** A premium service brings the insurance of this type along. */
export const includedInsuranceType = 1

/** An insurance is not offered when every leg has it already. `orderType`: 0 one way, 2 there and back. */
export function offeredInsurances(insurances: OfferedInsurance[], orderType: number, excellentCount: number) {
  const legs = orderType === 2 ? 2 : 1
  return insurances.filter(({ InsuranceType }) => InsuranceType !== includedInsuranceType || excellentCount < legs)
}

export function openDocument(url?: string) {
  if (url) navigateTo('/pages/index/iframeWeb', { url })
}
