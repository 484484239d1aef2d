import { computed, reactive } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { PriceDetail } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { sumYuan } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Cost } from '@/mixins/orderForm/price'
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
  const insurance = order.insurances.find(({ InsuranceId }) => isSameId(InsuranceId, id))
  if (!insurance) return
  if (insurance.IsSelect && insurance.IsMustBuy) return Toast(insurance.MustBuyMsg)
  insurance.IsSelect = !insurance.IsSelect
  order.ownInsurances[id] = insurance.IsSelect ? insurance.InsuranceName : ''
  if (order.passengerList.length) steps.validataStandard()
}

export function costOf(kit: OrderFormKit, lines: PriceLine[]): Cost {
  const own = sumYuan(totalOf(lines.filter(({ isPersonal }) => isPersonal)), kit.isSelfPaid ? kit.overAmount : 0)
  return {
    beforeCoupon: lines.length ? totalOf(lines) : undefined,
    total: off => Math.max(0, sumYuan(totalOf(lines), -off)),
    personal: total => kit.isTravelBussiness ? Math.min(own, total) : 0,
  }
}

export const couponOf = (kit: OrderFormKit, lines: PriceLine[]) =>
  lines.length && kit.usedCoupons.length ? { name: kit.couponInfo.Name ?? '', price: kit.off } : undefined

/** The order's lines, and what becomes of them. */
export function flightPriceMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps) {
  const lines = computed(() => flightPriceLines({
    legs: order.legs.map(pricedLegOf),
    travellers: order.isSellOut ? 0 : order.passengerList.length,
    otherServices: order.OtherServiceInfoList,
    insurances: order.insurances,
    roundTripDiscount: order.submitInfoData.CouponsAmount,
  }))

  return reactive({
    cost: () => costOf(kit, lines.value),
    periceDetailDataNew: computed((): PriceDetail => kit.withPoints({
      TotalAmount: kit.totalPrice,
      FeeDetailList: feeGroupsOf(lines.value, !!kit.isTravelBussiness, couponOf(kit, lines.value)),
      AmountOfPersonal: kit.amountOfPersonal,
      AmountOfCompany: kit.amountOfPersonal > 0 ? sumYuan(kit.totalPrice, -kit.amountOfPersonal) : null,
    })),
    checkInsurance: (id: number) => toggleInsurance(order, steps, id),
  })
}
