import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { GetCouponDetail } from '@/common/endpoints/coupons/coupons'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { pageRows } from '@/mixins/coupons/couponRules'

export function CouponDetailPage() {
  const { CouponId = '', type = 0 } = usePage().query
  const params = { CouponId: Number.parseInt(CouponId) || 0, IncrementType: type }
  return reactive(openingMixin(async () => pageRows((await $request({ apiName: GetCouponDetail, params })).Data)))
}
