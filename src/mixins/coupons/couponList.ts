import { dateHelper } from '@/common/calendar/date'
import { type Coupon, type CouponSearch, couponStatus, GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'
import { isExcluded } from './chosenCoupon'

export type ListedCoupon = Coupon & { showDate: string }

export interface CouponTab {
  type: number
  name: string
}

export const mayUse = (coupon: Coupon, memberOrPactType?: number) =>
  coupon.CouponStatus === couponStatus.usable && !!coupon.IsVaild && !isExcluded(coupon, memberOrPactType)

/**
 * The member's coupons, page by page. The booking method in the settings record says whether business or personal ones. `knowWhose` comes
 * before each request.
 */
export function couponListMixin(
  search: () => Omit<CouponSearch, 'Page'>,
  prepare = (coupon: Coupon) => coupon,
  knowWhose = async () => {},
) {
  const { list, next, reload } = pageListMixin<ListedCoupon>('CouponId', async (Index) => {
    await knowWhose()
    const { Data } = await $request({ apiName: GetMyCouponList, params: { ...search(), Page: { Index, Size: 10 } } })
    return {
      rows: (Data?.CouponList ?? []).map(coupon =>
        ({ ...prepare(coupon), showDate: dateHelper.formatDateTime(coupon.EndValidDate, 'YYYY-MM-DD') })),
      isLast: Index >= (Data?.PageInfo?.PageNums ?? 0),
    }
  })

  function getCouponList() {
    list.clear()
    return reload()
  }

  return { list, next, getCouponList }
}
