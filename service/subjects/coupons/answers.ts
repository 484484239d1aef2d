import dayjs, { type Dayjs } from 'dayjs'
import {
  agreementExcludedCouponType,
  type Coupon,
  couponStatus,
  discountCouponType,
  GetCouponDetail,
  GetMyCouponList,
  getMyValidCouponCountApi,
  ReceiveManJianCoupons,
} from '../../../src/common/endpoints/coupons/coupons'
import { answer, ok, refuse } from '../../machinery/answer'
import { route, svgReply } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { hotelCouponPicture } from '../../pictures/hotelCoupon'
import type { Member } from '../members/members'
import { hasBoundHuazhu } from '../suppliers/answers'
import { couponWithId, serves, statusOf, unableReason } from './coupons'
import { type HeldCoupon, hotels, walletOf } from './wallet'

const asTime = (time?: Dayjs) => time?.format('YYYY-MM-DDTHH:mm:ss') ?? '1900-01-01T00:00:00'
const typeOf = ({ kind }: HeldCoupon) => kind === discountCouponType ? 1 : 2

function asCoupon(world: World, member: Member, coupon: HeldCoupon, nights?: number): Coupon {
  const { id, name, amount, kind, minimum, monthBalance, products, searchFilter, until } = coupon
  const CouponStatus = statusOf(world, coupon)
  const others = { [couponStatus.early]: `${coupon.from.format('M月D日')}起可用`, [couponStatus.expired]: '已超过有效期' }
  const UnableReason = others[CouponStatus] ?? unableReason(member, coupon, nights)
  return {
    CouponId: id,
    CouponName: name,
    CouponAmount: amount,
    IncrementType: kind,
    CouponType: typeOf(coupon),
    MonthBalanceAmount: monthBalance,
    CouponStatus,
    IsVaild: CouponStatus === couponStatus.usable && !UnableReason,
    UnableReason,
    IsSelect: false,
    RuleInfo: minimum ? { RuleDetails: { MinimumCharge: minimum, Desc: `满${minimum}减${amount}` } } : null,
    IsJoinEnterprise: hasBoundHuazhu(member),
    EndValidDate: until ? asTime(until) : '2099-12-31T23:59:59',
    NewProductType: products,
    SearchFilter: searchFilter ?? '',
  }
}

answer(GetMyCouponList, ({ ProductType, Status, Page: { Index, Size }, IsTravelBussiness, StartDate, EndDate }, { world, member }) => {
  const nights = StartDate && EndDate ? dayjs(EndDate).diff(StartDate, 'day') : undefined
  const coupons = walletOf(world, member)
    .filter(coupon => serves(coupon, ProductType, !!IsTravelBussiness))
    .map(coupon => asCoupon(world, member, coupon, nights))
    // Those that are still to come are listed with the usable ones.
    .filter(({ CouponStatus }) => (CouponStatus || couponStatus.usable) === Status)
    .sort((one, other) => Number(other.IsVaild) - Number(one.IsVaild))
  const suggested = ProductType ? coupons.find(({ IsVaild, RuleInfo }) => IsVaild && !RuleInfo) : undefined
  if (suggested) suggested.IsSelect = true
  // Who asks for a single one wants the suggestion.
  if (Size === 1) coupons.sort((one, other) => Number(other.IsSelect) - Number(one.IsSelect))
  const PageInfo = { PageNums: Math.ceil(coupons.length / Size), RowNums: coupons.length }
  return ok({ CouponList: coupons.slice((Index - 1) * Size, Index * Size), PageInfo })
})

answer(getMyValidCouponCountApi, ({ ProductType, IsTravelBussiness }, { world, member }) => ok({
  CouponCount: walletOf(world, member)
    .filter(one => serves(one, ProductType, !!IsTravelBussiness) && asCoupon(world, member, one).IsVaild).length,
}))

const productNames: Record<number, string> = { 1: '国内酒店', 11: '国际酒店', 5: '机票', 6: '火车票', 7: '用车' }

answer(GetCouponDetail, ({ CouponId }, { world, member }) => {
  const coupon = couponWithId(world, member, CouponId)
  if (!coupon) return refuse('优惠券不存在')
  const { amount, kind, from, until, products, minimum, minNights, isBusiness } = coupon
  const rules = [
    `仅限${isBusiness ? '因公' : '因私'}订单使用，每单限用一张`,
    minimum && `订单满${minimum}元可用`,
    minNights && `连住${minNights}晚及以上可用`,
    kind === discountCouponType && `每单减${amount}%，当月额度用完为止`,
    kind === agreementExcludedCouponType && '不与协议价、会员价同享',
    '订单全部取消后退回',
  ]
  return ok({
    Amount: amount,
    CouponType: typeOf(coupon),
    StartDate: asTime(from),
    EndDate: asTime(until),
    ProductLines: products.flatMap(type => productNames[type] ?? []).join('、'),
    UsedRules: rules.filter(Boolean).join('\r\n'),
  })
})

/** Once a month. */
answer(ReceiveManJianCoupons, (_, { world, member }) => {
  const wallet = walletOf(world, member)
  const now = world.clock.now()
  const firstId = Number(now.format('YYYYMM0'))
  if (couponWithId(world, member, firstId)) return ok({ Msg: '本月的优惠券已经领过了，下月再来吧' })
  const terms = { name: '酒店满减礼券', kind: 15, isBusiness: false, products: hotels, from: now.startOf('day'), until: now.endOf('month') }
  wallet.unshift(...[500, 300, 100].map((minimum, index) => ({ ...terms, id: firstId + index, minimum, amount: minimum / 10 })))
  return ok({ Msg: '3张酒店优惠券已放入您的账户' })
})

route('GET', '/images/app/dingding/hotelCoupon/:file', ({ req }) => svgReply(hotelCouponPicture(req.param('file'))))
