import { computed, reactive, shallowRef, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'
import { type Coupon, GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import type { UsedCoupon } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { tapToRetry, tellFailure } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { type AnyCoupon, type ChosenCoupon, couponRow, isExcluded, noCoupon, setCouponItem } from '@/mixins/coupons/chosenCoupon'
import { type Booking } from './booking'
import type { Checks } from './checks'
import { couponPrice, isReached, notReached } from './couponRules'
import { notYet, turn } from './entries'
import type { OrderFormHost } from './host'
import type { Cost } from './price'

/** Only a hotel has these. */
interface Stay {
  StartDate?: string
  EndDate?: string
  PolicyId?: string
  IsCanUseSupplierCoupon?: boolean
}

/** Kept in place of a coupon's number. */
const refused = -1

/** The order's coupon: the best one, until the user chooses by hand. */
export function coupon3Mixin(host: OrderFormHost, booking: Booking, checks: Checks, cost: () => Cost) {
  const state = reactive({
    isCanUseCoupon: false,
    couponList: [] as Coupon[],
    /** Until they have come, nobody knows the order's price. */
    awaitsCoupons: false,
  })
  /** The user's own choice: the form chooses no more. */
  const own = shallowRef<ChosenCoupon>()
  /** How to ask again for those that did not load. */
  const retryCoupons = shallowRef<() => unknown>()
  let askAgain = () => {}
  /** The stay and room of the list at hand. */
  let listedFor: string | undefined
  const { generation } = booking
  const priceType = () => host.couponTerms?.().memberOrPactType
  /** While there is nothing to price, as before. */
  const amount = computed<number | undefined>(before => cost().beforeCoupon ?? before)

  /** Without travellers the order comes to nothing yet, which rules none out. */
  const fits = (coupon: AnyCoupon) => !isExcluded(coupon, priceType()) && isReached(coupon, amount.value || Infinity)

  const held = computed((before: ChosenCoupon = {}): ChosenCoupon => {
    if (own.value) return fits(own.value) ? own.value : { isCustomerCheck: true }
    const { couponList } = state
    if (!couponList.length) return {}
    const { beforeCoupon } = cost()
    const first = beforeCoupon === undefined && !before.Id && generation.firstCoupon?.(couponList)
    if (beforeCoupon === undefined) return first ? setCouponItem(first) : before
    const best = generation.bestCoupon(couponList, beforeCoupon, priceType())
    return best ? setCouponItem(best) : {}
  })
  /** With what it takes off. */
  const couponInfo = computed((): ChosenCoupon =>
    held.value.Id ? { ...held.value, Price: couponPrice(held.value, cost().couponBase ?? cost().beforeCoupon ?? 0) } : held.value)

  const usedCoupons = computed((): UsedCoupon[] => {
    const { Id, IncrementType, IsNoCheck } = couponInfo.value
    return state.isCanUseCoupon && Id && IsNoCheck !== 1 ? [{ CouponId: Id, CouponType: IncrementType }] : []
  })

  /** Whether there is one to choose. */
  const hasCoupon = computed(() => {
    return state.couponList.some(coupon => coupon.IsVaild && fits(coupon))
  })

  /** Stands in the place of an amount; empty when there is none to choose. */
  const couponHint = computed(() => {
    if (!state.isCanUseCoupon) return ''
    if (own.value?.Id && !fits(own.value)) return notReached
    if (state.awaitsCoupons) return '正在加载'
    return retryCoupons.value ? tapToRetry : hasCoupon.value ? '请选择优惠券' : ''
  })

  /** The travellers may have been judged without the coupon that the form has chosen now. */
  function judgeAgain() {
    if (usedCoupons.value.length && booking.simplePassengerList.length) void host.validataStandard()
  }

  /** `done` follows a failure too. */
  async function getCouponDetail(stay: Stay = {}, done: () => unknown = judgeAgain): Promise<void> {
    const { StartDate = '', EndDate = '', PolicyId = '', IsCanUseSupplierCoupon = false } = stay
    const terms = { StartDate, EndDate, PolicyId, IsCanUseSupplierCoupon }
    const params = { ProductType: host.productType, Status: 1, ...terms, Page: { Index: 1, Size: 100 } }
    askAgain = () => void getCouponDetail(stay, done)
    const asked = JSON.stringify(terms)
    state.awaitsCoupons = listedFor !== asked
    const reply = await checks.check('coupons', GetMyCouponList, params)
    if (reply === undefined) return
    state.awaitsCoupons = false
    // A list that was only to be renewed stands until there is a newer one.
    if (GetResultState(reply)) listedFor = asked
    const isKnown = listedFor === asked
    retryCoupons.value = isKnown ? undefined : askAgain
    if (retryCoupons.value) {
      checks.noteMissed('coupons', retryCoupons.value)
      tellFailure(reply ?? undefined)
    }
    const coupons = reply?.Data?.CouponList
    if (coupons?.length) state.couponList = coupons
    const renewed = coupons?.find(({ CouponId }) => isSameId(CouponId, own.value?.Id))
    if (renewed) choose(setCouponItem(renewed))
    if (isKnown && !own.value) booking.restoreLate('coupon')
    done()
  }

  /** Another order may have taken from what a percentage can still take off this month. */
  function renewBalance() {
    if (usedCoupons.value.length && couponInfo.value.MonthBalanceAmount) askAgain()
  }

  const choose = (coupon: ChosenCoupon) => void (own.value = { ...coupon, isCustomerCheck: true })

  /** The service has refused it: this form chooses none by itself any more. */
  const cleanCoupon = () => choose({})

  function toCheckCoupon() {
    if (!state.isCanUseCoupon) return Toast('当前无可用优惠券')
    const { Id, IsNoCheck } = couponInfo.value
    if (retryCoupons.value && !Id && IsNoCheck !== 1) return void retryCoupons.value()
    const totalPrice = amount.value ?? cost().total(0)
    const order = { productType: host.productType, couponId: couponInfo.value.Id, totalPrice, ...host.couponTerms?.() }
    openCoupons(order, own.value ?? couponInfo.value)
  }

  const openCoupons = couponRow((chosen) => {
    const { Id: heldId = 0 } = own.value ?? couponInfo.value
    choose(setCouponItem(chosen))
    host.follow((chosen.CouponId ?? 0) !== heldId, true)
  })

  // What it is worth, and whether it is still to be had, is for the new list to say.
  booking.keep('coupon', () => own.value && (own.value.Id ?? refused), (id, isTakenOver) => {
    // Another room may take what this one has refused.
    if (id === refused) return isTakenOver ? undefined : choose({})
    const coupon = state.couponList.find(({ CouponId, IsVaild }) => isSameId(CouponId, id) && IsVaild)
    if (id && !coupon) return retryCoupons.value ? notYet : '优惠券'
    choose(coupon ? setCouponItem(coupon) : noCoupon)
  }, turn.first)

  return reactive({
    ...toRefs(state),
    couponInfo,
    usedCoupons,
    off: computed(() => usedCoupons.value.length ? couponInfo.value.Price ?? 0 : 0),
    couponHint,
    getCouponDetail,
    renewBalance,
    cleanCoupon,
    toCheckCoupon,
  })
}
