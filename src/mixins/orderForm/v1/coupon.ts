import { computed, reactive } from 'vue'
import { onShow } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { inChannel } from '@/common/channels'
import { type Coupon, GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { productTypeConfig } from '@/common/products'
import { tapToRetry, tellFailure } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { type ChosenCoupon, couponRow, setCouponItem } from '@/mixins/coupons/chosenCoupon'
import { canSuggest, couponPrice, isReached, largestFirst, notReached } from '../couponRules'
import type { FormBase } from './formBase'

export interface CouponTerms {
  /** What the order comes to before the coupon. */
  amount?(): number
  /** Of which a discount coupon takes its percentage, if not of that. */
  discountBase?(): number
}

/** The product type is the form's own unless it is named; the rest only a hotel has. */
interface CouponQuery {
  ProductType?: number
  StartDate?: string
  EndDate?: string
  PolicyId?: string
  IsCanUseSupplierCoupon?: boolean
}

/** The order's coupon: the user's own choice, or else the one that the service suggests; one channel's hotels take the largest. */
export function couponMixin(form: FormBase, { amount = () => 0, discountBase = amount }: CouponTerms) {
  const state = reactive({ couponList: undefined as Coupon[] | undefined, own: undefined as ChosenCoupon | undefined, hasFailed: false })
  let asked: CouponQuery = {}
  const takesLargest = () => form.productType === productTypeConfig.hotel && inChannel('largestCoupon', form.isPlatformDistribution)

  const usable = computed(() => state.couponList?.filter(({ IsVaild }) => IsVaild !== false) ?? [])

  /** Nobody travels yet: that rules none out. */
  const comesTo = () => amount() || Infinity
  const isOwnMissed = computed(() => !!state.own && !isReached(state.own, comesTo()))

  const CouponInfo = computed((): ChosenCoupon => {
    if (isOwnMissed.value) return {}
    const best = takesLargest()
      ? largestFirst(usable.value).find(one => canSuggest(one, amount()))
      : usable.value.find(one => one.IsSelect && isReached(one, comesTo()))
    const coupon = state.own ?? (best && setCouponItem(best))
    return coupon ? { ...coupon, Price: couponPrice(coupon, discountBase()) } : {}
  })

  /** Stands in the place of an amount. */
  const CouponStatus = computed(() => {
    if (CouponInfo.value.IsNoCheck === 1) return '不使用'
    if (isOwnMissed.value) return notReached
    if (state.hasFailed) return tapToRetry
    if (!state.couponList || CouponInfo.value.Id) return ''
    // None is suggested.
    const hasCoupon = usable.value.some(one => !takesLargest() || isReached(one, comesTo()))
    return hasCoupon ? '请选择优惠券' : '无可用优惠券'
  })

  async function getCouponDetail(query: CouponQuery = {}) {
    asked = query
    const params = { ProductType: form.productType, Status: 1, ...query, Page: { Index: 1, Size: takesLargest() || state.own ? 100 : 1 } }
    const reply = await form.check('coupons', GetMyCouponList, params)
    if (reply === undefined) return
    if (GetResultState(reply)) state.couponList = reply?.Data?.CouponList ?? []
    // A list that was only to be renewed stands until there is a newer one.
    state.hasFailed = !state.couponList
    const renewed = state.couponList?.find(({ CouponId }) => isSameId(CouponId, state.own?.Id))
    if (renewed) state.own = setCouponItem(renewed)
    if (state.hasFailed) tellFailure(reply ?? undefined)
  }

  /** Another order may have taken from what a percentage can still take off this month. */
  function renewBalance() {
    if (CouponInfo.value.MonthBalanceAmount) void getCouponDetail(asked)
  }

  function toCheckCoupon() {
    if (state.hasFailed && !state.own) return void getCouponDetail(asked)
    const { ProductType: productType = form.productType, IsCanUseSupplierCoupon: isCanUseSupplierCoupon } = asked
    const stay = { policyId: asked.PolicyId, arrivalDate: asked.StartDate, departureDate: asked.EndDate }
    openCoupons({ productType, couponId: CouponInfo.value.Id, totalPrice: amount(), isCanUseSupplierCoupon, ...stay }, state.own)
  }
  const openCoupons = couponRow(chosen => (state.own = setCouponItem(chosen)))

  let isSpent = false
  form.keep('coupon', () => isSpent ? undefined : state.own, own => (state.own = own))

  /** Whoever comes back from the order to write another one has it no more. */
  const spendCoupon = () => void (isSpent = !!CouponInfo.value.Id)
  onShow(() => {
    if (!isSpent) return
    isSpent = false
    state.own = state.couponList = undefined
    return getCouponDetail(asked)
  })

  const couponId = computed(() => CouponInfo.value.Id || undefined)
  return reactive({ CouponInfo, CouponStatus, couponId, getCouponDetail, toCheckCoupon, renewBalance, spendCoupon })
}
export type FormCoupon = ReturnType<typeof couponMixin>
