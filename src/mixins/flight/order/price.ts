import { reactive, ref } from 'vue'
import type { PriceDetail } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { sumYuan } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { FlightFormSteps, FlightOrder } from './flightOrder'
import { pricedLegOf } from './legs'
import { feeGroupsOf, flightPriceLines, type PriceLine, totalOf } from './priceRules'

/** Ticks gifts and what is compulsory. One way also keeps the service's own ticks. */
export function preselectInsurances({ insurances, isRoundTrip }: FlightOrder) {
  for (const insurance of insurances) {
    const { Worth = 0, IsMustBuy, IsSelect } = insurance
    insurance.IsSelect = Worth > 0 || !!IsMustBuy || (!isRoundTrip && !!IsSelect)
  }
}

export function toggleInsurance(order: FlightOrder, steps: FlightFormSteps, id: number) {
  const insurance = order.insurances.find(({ InsuranceId }) => InsuranceId === id)
  if (!insurance) return
  if (insurance.IsSelect && insurance.IsMustBuy) return Toast(insurance.MustBuyMsg)
  insurance.IsSelect = !insurance.IsSelect
  order.ownInsurances[id] = insurance.IsSelect ? insurance.InsuranceName : ''
  steps.getTotalPrice()
  if (order.passengerList.length) steps.validataStandard()
}

function couponFor(kit: OrderFormKit, amount: number) {
  kit.resetCoupon(amount)
  return kit.usedCoupons.length ? { name: kit.couponInfo.Name ?? '', price: kit.priceCoupon(amount) } : undefined
}

/** Takes the coupon and the points off these lines, tells who pays what, and gives the coupon. */
export function settlePrice(kit: OrderFormKit, lines: PriceLine[]) {
  const coupon = lines.length ? couponFor(kit, totalOf(lines)) : undefined
  kit.totalPrice = Math.max(0, sumYuan(totalOf(lines), -(coupon?.price ?? 0)))
  kit.getDeductionPoint()
  kit.getTotalPoint()
  const own = sumYuan(totalOf(lines.filter(({ isPersonal }) => isPersonal)), kit.isSelfPaid ? kit.overAmount : 0)
  kit.amountOfPersonal = kit.isTravelBussiness ? Math.min(own, kit.totalPrice) : 0
  return coupon
}

/** The order's lines, and what becomes of them. */
export function flightPriceMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps) {
  const periceDetailDataNew = ref<PriceDetail>({ TotalAmount: 0 })

  function getTotalPrice() {
    const lines = flightPriceLines({
      legs: order.legs.map(pricedLegOf),
      travellers: order.isSellOut ? 0 : order.passengerList.length,
      otherServices: order.OtherServiceInfoList,
      insurances: order.insurances,
      roundTripDiscount: order.submitInfoData.CouponsAmount,
    })
    const coupon = settlePrice(kit, lines)
    periceDetailDataNew.value = kit.withPoints({
      TotalAmount: kit.totalPrice,
      FeeDetailList: feeGroupsOf(lines, !!kit.isTravelBussiness, coupon),
      AmountOfPersonal: kit.amountOfPersonal,
      AmountOfCompany: kit.amountOfPersonal > 0 ? sumYuan(kit.totalPrice, -kit.amountOfPersonal) : null,
    })
  }

  return reactive({ periceDetailDataNew, getTotalPrice, checkInsurance: (id: number) => toggleInsurance(order, steps, id) })
}
