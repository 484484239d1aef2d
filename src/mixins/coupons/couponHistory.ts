import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { couponStatus } from '@/common/endpoints/coupons/coupons'
import { couponListMixin, type CouponTab } from './couponList'

const tabs: CouponTab[] = [{ type: couponStatus.used, name: '已使用' }, { type: couponStatus.expired, name: '已过期' }]

export function CouponHistoryPage() {
  const { tab } = toRefs(asLeft({ tab: couponStatus.used as number }))
  const coupons = couponListMixin(() => ({ ProductType: 0, Status: tab.value }))
  onLoad(coupons.getCouponList)

  function tabClick(status: number) {
    tab.value = status
    return coupons.getCouponList()
  }

  const noDataMsg = computed(() => tab.value === couponStatus.used ? '您暂无已使用优惠券' : '您暂无已过期优惠券')
  return reactive({ ...coupons, tabs, tab, tabClick, noDataMsg })
}
