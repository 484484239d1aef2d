import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { covering } from '@/kit/cover'
import { navigateTo, onLoad, type PageAddress, pages, usePage } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { isSameId } from '@/common/endpoint'
import { openHome } from '@/common/app'
import { type Coupon, couponStatus } from '@/common/endpoints/coupons/coupons'
import { getCustomerIndex, temporaryCodeLogin } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { GetSettings } from '@/common/settings'
import { beginTrip, useTrip } from '@/common/trip'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { type AnyCoupon, byTemporaryCode, hasThreshold, minimumOf, noCoupon } from './chosenCoupon'
import { couponListMixin, type CouponTab, type ListedCoupon } from './couponList'

const productLines = { hotel: [1, 11], flight: [5, 51], car: [7], train: [6] }
type Line = keyof typeof productLines

interface Generation {
  noDataMsg: string
  note: string
  knowsAgreementPrice: boolean
  /** Where a coupon of the member's list is spent; the first line that it serves counts. */
  entries: Partial<Record<Line, PageAddress>>
  /** Makes it a private search. */
  forPrivate: QueryValues
}

const newer: Generation = {
  noDataMsg: '暂无可用优惠券',
  note: '优惠券仅限对应产品使用 , 订单全部取消的情况下优惠券予以退回',
  knowsAgreementPrice: true,
  entries: {
    hotel: '/pages/product3.0/hotel/index/index',
    flight: '/pages/product3.0/integratedTraffic/index',
    car: '/pages/product3.0/car/index/index',
    train: '/pages/product3.0/integratedTraffic/index?productType=6',
  },
  forPrivate: { isPrivate: 1 },
}

const older: Generation = {
  noDataMsg: '您暂无优惠券',
  note: '优惠券仅限对应产品使用,订单全部取消的情况下优惠券予以退回.',
  knowsAgreementPrice: false,
  entries: {
    hotel: '/pages/product2.0/lineIndex?productType=1',
    flight: '/pages/product2.0/lineIndex?productType=5',
    car: '/pages/product2.0/lineIndex?productType=7',
  },
  forPrivate: { istravelbussiness: 0 },
}

function openEntry({ entries, forPrivate }: Generation, { NewProductType, SearchFilter }: Coupon, isPrivate: boolean) {
  const serves = (line: Line) => NewProductType?.some(type => productLines[line].includes(type))
  const line = serves('hotel') && serves('flight') ? undefined : (Object.keys(entries) as Line[]).find(serves)
  if (!line) return openHome(navigateTo)
  const hotelCouponFilter = line === 'hotel' ? SearchFilter : undefined
  beginTrip({ hotelCouponFilter }, () => navigateTo(entries[line]!, isPrivate ? forPrivate : {}))
}

const business = 1
const personal = 0
const tabs: CouponTab[] = [{ type: business, name: '商务优惠券' }, { type: personal, name: '个人优惠券' }]

/** With a product type an order's coupon is chosen here; without one it is the member's list. */
function couponPageMixin(generation: Generation) {
  const page = usePage()
  const { query } = page
  const { TmpAuthCode } = query
  const trip = useTrip()
  const productType = Number(query.productType) || 0
  const isBooking = productType > 0
  const couponId = Number(query.couponId) || 0
  const { current: held, answer } = takeAskedRow<AnyCoupon>()
  const isSignOn = Number(query.loginType) === byTemporaryCode
  const state = reactive({
    ...toRefs(asLeft({ tab: isSignOn || TmpAuthCode ? personal : business })),
    /** A link's code has yet to say whose coupons these are. */
    isWaiting: !!TmpAuthCode,
  })

  /** The code has served, and its member has signed out since. */
  const isSpent = () => state.isWaiting && !GetSettings().isLogin && TmpAuthCode === GetSettings().TmpAuthCode
  let signingOn: Promise<void> | undefined

  async function signOn() {
    if (TmpAuthCode === GetSettings().TmpAuthCode) await covering(getCustomerIndex)
    else await temporaryCodeLogin({ TmpAuthCode: TmpAuthCode!, type: byTemporaryCode })
    state.isWaiting = false
  }

  function stay() {
    const { arrivalDate: StartDate, departureDate: EndDate, policyId: PolicyId = '', canUseSupplierCoupon } = query
    return { StartDate, EndDate, PolicyId, IsCanUseSupplierCoupon: Number(canUseSupplierCoupon) === 1 }
  }

  function measured(coupon: Coupon): Coupon {
    const isTooSmall = hasThreshold(coupon) && (minimumOf(coupon) ?? 0) > (Number(query.totalPrice) || 0)
    const isChosen = couponId > 0 ? isSameId(coupon.CouponId, couponId) : held?.IsNoCheck !== 1 && coupon.IsSelect
    return { ...coupon, IsSelect: isChosen && !isTooSmall, IsVaild: coupon.IsVaild && !(isTooSmall && isBooking) }
  }

  const coupons = couponListMixin(() => ({
    ProductType: productType,
    Status: Number(query.status) || couponStatus.usable,
    ...(productType === productTypeConfig.hotel && stay()),
  }), measured, async () => {
    if (state.isWaiting) await (signingOn ??= signOn().finally(() => (signingOn = undefined)))
    if (!pages.includes(page)) throw undefined
  })

  function tabClick(type: number) {
    state.tab = type
    trip.bookingMethod = type
    if (!isSpent()) return coupons.getCouponList()
  }

  onLoad(() => isBooking && !isSignOn && !isSpent() ? coupons.getCouponList() : tabClick(state.tab))

  const { choose } = chooseMixin(answer)

  return reactive({
    ...coupons,
    ...toRefs(state),
    tabs,
    tabClick,
    noDataMsg: generation.noDataMsg,
    note: isBooking ? generation.note : undefined,
    memberOrPactType: generation.knowsAgreementPrice ? Number(query.memberOrPactType) || 0 : 0,
    buttonCount: computed(() => isBooking ? '不使用优惠券' : state.isWaiting ? '' : '优惠券历史'),
    buttonEvent: () => isBooking ? choose(noCoupon) : navigateTo('/pages/common2.0/coupon/history'),
    checkItem: (coupon: ListedCoupon) => isBooking
      ? choose({ ...coupon, IsSelect: true })
      : openEntry(generation, coupon, state.tab === personal),
  })
}

export const CouponChoicePage = () => couponPageMixin(newer)
export const MyCouponPage = () => couponPageMixin(older)
