import { ref } from 'vue'
import { getMyValidCouponCountApi } from '@/common/endpoints/coupons/coupons'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState } from '@/common/request'

/** How many hotel coupons the member can use on private stays. */
export function homeCoupons() {
  const couponCount = ref(0)

  async function getPrivateUserCouponList() {
    const reply = await askForMember(getMyValidCouponCountApi, { ProductType: productTypeConfig.hotel, IsTravelBussiness: 0 })
    if (GetResultState(reply)) couponCount.value = reply!.Data.CouponCount ?? 0
  }

  return { couponCount, getPrivateUserCouponList }
}
