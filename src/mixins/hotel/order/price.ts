import { computed, reactive } from 'vue'
import { discountCouponType } from '@/common/endpoints/coupons/coupons'
import type { PriceDetail } from '@/common/endpoints/orderForm/types'
import { sumYuan } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Cost } from '@/mixins/orderForm/price'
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

  function cost(): Cost {
    const personal = (total: number) => kit.isSelfPaid ? Math.min(kit.overAmount, total) : 0
    if (kit.isInternational) return { total: () => totalAbroad(order.bookNumData?.FeeList), personal }
    const beforeCoupon = beforeCoupons(bill.value)
    const paysExcess = isCouponNonCheck() && kit.isSelfPaid && kit.overAmount < beforeCoupon
    const couponBase = paysExcess ? sumYuan(beforeCoupon, -kit.overAmount) : undefined
    return { beforeCoupon, couponBase, total: off => afterCoupons(bill.value, off), personal }
  }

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

  return reactive({ bill, cost, periceDetailData, reducesCompanyShareOnly, earnedPoints })
}
