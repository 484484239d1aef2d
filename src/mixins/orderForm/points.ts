import { computed, reactive, toRefs, watch } from 'vue'
import { type BonusPoints, type PriceDetail, pointsFee } from '@/common/endpoints/orderForm/types'
import { queryBonuspointsSummaryApi } from '@/common/endpoints/points/points'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { answerMixin } from '@/mixins/common/answer'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import type { Booking } from './booking'
import type { OrderFormHost } from './host'

/** The most points that an order can use: all that it costs, or else whole yuan. */
export function largestDeduction(total: number, { CanUsePoints = 0, PersonalUseScale = 0 }: BonusPoints) {
  // A ride can have cost more points than there were.
  if (total <= 0 || PersonalUseScale <= 0 || CanUsePoints <= 0) return { deductionPoint: 0, deductionPrice: 0 }
  const deductionPrice = timesYuan(total, PersonalUseScale) < CanUsePoints ? total : Math.trunc(CanUsePoints / PersonalUseScale)
  return { deductionPoint: timesYuan(deductionPrice, PersonalUseScale), deductionPrice }
}

/** The thousandth lifts a half that the multiplication has left just below. */
export const earnedPoints = (total: number, rate: number) => Math.round(rate * total + 0.001)

/** Points that pay for a private order, and points that an order earns. */
export function points3Mixin(host: OrderFormHost, booking: Booking) {
  const state = reactive({
    /** The form has no row for them. */
    hasNoPoints: false,
    canUseBonusPoint: null as BonusPoints | null | undefined,
    /** 1: the user pays with points. */
    deductionType: 0,
    deductionPoint: 0,
    deductionPrice: 0,
    /** Points earned for one yuan. */
    BonusPointsCalculationRate: 0,
    totalPoint: 0,
  })

  const mayUsePoints = () => !booking.isTravelBussiness && !booking.isInternational && !state.hasNoPoints
  // Nobody needs them to order.
  memberAnswer(getPointOpenStatus, mayUsePoints)
  const isNeedPoint = computed(() => mayUsePoints() && !!shownSettings.value.isOpenBonusPoints)
  watch(isNeedPoint, () => booking.isLoaded && host.reprice())

  booking.keep('points', () => state.deductionType, setDeductionType)

  const paysWithPoints = () => isNeedPoint.value && !!state.canUseBonusPoint && state.deductionType === 1

  /** Another tab or phone may have spent some since the form was opened. */
  const pointsLeft = answerMixin(
    () => paysWithPoints() ? { ownerType: 0 } : undefined,
    async params => (await $request({ apiName: queryBonuspointsSummaryApi, params, config: { notNeedAbort: true } })).data?.balancePoints,
    { isOnDemand: true },
  )
  watch(() => pointsLeft.value, (left = Infinity) => {
    if (left >= (state.canUseBonusPoint?.CanUsePoints ?? 0)) return
    state.canUseBonusPoint = { ...state.canUseBonusPoint, CanUsePoints: left }
    host.reprice()
  }, { flush: 'sync' })

  function setDeductionType(type: number) {
    state.deductionType = type
    host.reprice()
  }

  /** Once for each new `totalPrice`, which it lowers when the user pays with points. */
  function getDeductionPoint() {
    if (!isNeedPoint.value || !state.canUseBonusPoint) return
    Object.assign(state, largestDeduction(booking.totalPrice, state.canUseBonusPoint))
    if (paysWithPoints()) booking.totalPrice = sumYuan(booking.totalPrice, -state.deductionPrice)
  }

  function getTotalPoint() {
    state.totalPoint = earnedPoints(booking.totalPrice, state.BonusPointsCalculationRate || 0)
  }

  /** The price detail with the points, when they pay. */
  function withPoints(detail: PriceDetail): PriceDetail {
    if (!paysWithPoints()) return detail
    const line = { Title: '积分抵扣', Quantity: 1, UnitPrice: `-${state.deductionPrice}`, Ext: state.deductionPoint }
    const group = { Title: '积分', TotalAmount: state.deductionPoint, FeeType: pointsFee, SubFeeLDetailist: [line] }
    return { ...detail, TotalAmount: booking.totalPrice, FeeDetailList: [...detail.FeeDetailList ?? [], group] }
  }

  return reactive({
    ...toRefs(state),
    isNeedPoint,
    pointsLeft,
    paysWithPoints,
    setDeductionType,
    getDeductionPoint,
    getTotalPoint,
    withPoints,
  })
}
