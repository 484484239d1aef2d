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

/** The most points that an order can use: all that it costs, or else whole yuan. */
export function largestDeduction(total: number, { CanUsePoints = 0, PersonalUseScale = 0 }: BonusPoints) {
  // A ride can have cost more points than there were.
  if (total <= 0 || PersonalUseScale <= 0 || CanUsePoints <= 0) return { deductionPoint: 0, deductionPrice: 0 }
  const deductionPrice = timesYuan(total, PersonalUseScale) < CanUsePoints ? total : Math.trunc(CanUsePoints / PersonalUseScale)
  return { deductionPoint: timesYuan(deductionPrice, PersonalUseScale), deductionPrice }
}

/** The thousandth lifts a half that the multiplication has left just below. */
export const earnedPoints = (total: number, rate: number) => Math.round(rate * total + 0.001)

/** Points that pay for a private order, and points that an order earns. `total`: with the coupon. */
export function points3Mixin(booking: Booking, total: () => number) {
  const state = reactive({
    /** The form has no row for them. */
    hasNoPoints: false,
    canUseBonusPoint: null as BonusPoints | null | undefined,
    /** 1: the user pays with points. */
    deductionType: 0,
    /** Points earned for one yuan. */
    BonusPointsCalculationRate: 0,
  })

  const mayUsePoints = () => !booking.isTravelBussiness && !booking.isInternational && !state.hasNoPoints
  // Nobody needs them to order.
  memberAnswer(getPointOpenStatus, mayUsePoints)
  const isNeedPoint = computed(() => mayUsePoints() && !!shownSettings.value.isOpenBonusPoints)

  const setDeductionType = (type: number) => void (state.deductionType = type)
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
  }, { flush: 'sync' })

  const deduction = computed(() => largestDeduction(total(), (isNeedPoint.value && state.canUseBonusPoint) || {}))
  const totalPrice = computed(() => paysWithPoints() ? sumYuan(total(), -deduction.value.deductionPrice) : total())

  /** The price detail with the points, when they pay. */
  function withPoints(detail: PriceDetail): PriceDetail {
    if (!paysWithPoints()) return detail
    const { deductionPrice, deductionPoint } = deduction.value
    const line = { Title: '积分抵扣', Quantity: 1, UnitPrice: `-${deductionPrice}`, Ext: deductionPoint }
    const group = { Title: '积分', TotalAmount: deductionPoint, FeeType: pointsFee, SubFeeLDetailist: [line] }
    return { ...detail, TotalAmount: totalPrice.value, FeeDetailList: [...detail.FeeDetailList ?? [], group] }
  }

  return reactive({
    ...toRefs(state),
    isNeedPoint,
    pointsLeft,
    paysWithPoints,
    setDeductionType,
    deductionPoint: computed(() => deduction.value.deductionPoint),
    deductionPrice: computed(() => deduction.value.deductionPrice),
    totalPrice,
    totalPoint: computed(() => earnedPoints(totalPrice.value, state.BonusPointsCalculationRate || 0)),
    withPoints,
  })
}
