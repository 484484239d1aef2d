import { computed, reactive, watch } from 'vue'
import { discountCouponType } from '@/common/endpoints/coupons/coupons'
import type { PriceDetail } from '@/common/endpoints/orderForm/types'
import { sumYuan } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { HotelOrder } from './hotelOrder'
import { afterCoupons, beforeCoupons, type Bill, feeGroupsAbroad, feeGroupsAtHome, recommendedPoints, totalAbroad } from './priceRules'

/** The total, who pays which part of it, and the points that it earns. */
export function hotelPriceMixin(kit: OrderFormKit, order: HotelOrder) {
  const bill = computed((): Bill => ({
    roomName: [order.bookedRate.Name, order.bookedRate.BreakfastrDesc].filter(Boolean).join(' '),
    unitPrice: order.unitPrice,
    rooms: order.selectedNum,
    nights: order.submitInfoData.CheckAmount || order.hotelPolicyInfo.days || 0,
    gift: order.chosenGift,
    supplierCoupons: order.submitInfoData.Coupons ?? [],
    isInsured: order.InsureInfos.length > 0,
  }))

  const isCouponNonCheck = () => !!order.submitInfoData.IsEnterpriseCouponNonCheck
  const reducesCompanyShareOnly = computed(() => kit.couponInfo.IncrementType === discountCouponType && isCouponNonCheck())

  function domesticTotal() {
    const amount = beforeCoupons(bill.value)
    kit.resetCoupon(amount)
    const paysExcess = isCouponNonCheck() && kit.isSelfPaid && kit.overAmount < amount
    return afterCoupons(bill.value, kit.priceCoupon(paysExcess ? sumYuan(amount, -kit.overAmount) : amount))
  }

  function calculateTotalPrice() {
    kit.totalPrice = kit.isInternational ? totalAbroad(order.bookNumData?.FeeList) : domesticTotal()
    kit.getDeductionPoint()
    kit.getTotalPoint()
    kit.amountOfPersonal = kit.isSelfPaid ? Math.min(kit.overAmount, kit.totalPrice) : 0
  }

  // Whatever changes the bill, even a restored gift, the page never shows the total of another one.
  watch(bill, () => kit.isLoaded && calculateTotalPrice())

  function domesticGroups() {
    const { Name = '', Price = 0 } = kit.couponInfo
    const name = reducesCompanyShareOnly.value ? `${Name} (只抵扣企业支付部分)` : Name
    return feeGroupsAtHome(bill.value, kit.usedCoupons.length ? { name, price: Price } : undefined)
  }

  const periceDetailData = computed((): PriceDetail => {
    const FeeDetailList = kit.isInternational ? feeGroupsAbroad(order.bookNumData?.FeeList) : domesticGroups()
    return {
      ...kit.withPoints({ TotalAmount: kit.totalPrice, FeeDetailList }),
      AmountOfPersonal: kit.amountOfPersonal,
      AmountOfCompany: kit.isTravelBussiness ? sumYuan(kit.totalPrice, -kit.amountOfPersonal) : 0,
    }
  })

  const earnedPoints = computed(() => {
    const rate = order.hotelPolicyInfo
    return (rate.ExtraBonusPointsAmount ?? 0) + kit.totalPoint + recommendedPoints(rate, order.selectedNum)
  })

  return reactive({ bill, calculateTotalPrice, periceDetailData, reducesCompanyShareOnly, earnedPoints })
}
