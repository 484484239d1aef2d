import { query, type Reply, untyped } from '../../endpoint'

export const getMyValidCouponCountApi = query<
  { ProductType: number, IsTravelBussiness: number },
  Reply<{ CouponCount?: number }>
>('common', 'api/coupon/GetMyValidCouponCount', 'POST')

export const GetMyCouponList = untyped('common', 'api/coupon/GetMyCouponList')
export const GetCouponDetail = untyped('common', 'api/coupon/GetCouponDetail')
export const ReceiveManJianCoupons = untyped('common', 'api/Activity/ReceiveManJianCoupons')
