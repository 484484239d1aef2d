import { computed, reactive, toRefs } from 'vue'
import { redirectTo } from '@/kit/page'
import { inform } from '@/common/feedback'
import { type BookedRoom, bookedRoom, hotelOrderForm, roomAt } from '@/common/hotel/orderHandOver'
import type { Rate } from '@/common/hotel/rooms'
import { $Sensors } from '@/common/analytics/sensors'
import { useCommonStore } from '@/common/store/common'
import { hotelWriteOrder3Mixin } from './hotelWriteOrder3'

/** Kinds of coupon that the enterprise pays for. */
const enterpriseCoupons = [15, 22, 32]

export const track = (key: string, label: string) => $Sensors.clickTrack(`hotel_writeOrder_${key}_popup_click`, `酒店_填单页_${label}`)

export function HotelWriteOrder3Page() {
  const store = useCommonStore()
  const form = hotelWriteOrder3Mixin()
  const { kit } = form
  const state = reactive({ isShowExpenseDetail: false })

  const showsBenefits = computed(() =>
    !store.QuvexTraceId && (kit.isCanUseCoupon || kit.isNeedPoint || kit.BonusPointsCalculationRate > 0))
  const showsReward = computed(() => !store.QuvexTraceId && kit.cashbackAmount > 0)
  const hasOverAmountTips = computed(() =>
    !!form.submitInfoData.IsEnterpriseCouponNonCheck && enterpriseCoupons.includes(kit.couponInfo.IncrementType ?? 0))

  function openRoomChoice() {
    form.changeDateRoomType()
    track('change_room', '选择日期或房型弹窗')
  }

  function openRoomAtribute(open: () => void) {
    if (!form.NoRoomTypeTips()) return
    track('time', '预计到店时间')
    open()
  }

  function handlePriceDescClick() {
    if (!form.NoRoomTypeTips()) return
    track('price', '费用明细弹窗')
    state.isShowExpenseDetail = true
  }

  /** A new form, for the same room with free cancellation. */
  function handleBooking() {
    const { OrginalPolicy: rate, ...stay } = form.hotelPolicyInfo as BookedRoom
    if (!rate?.PolicyId) return
    kit.bookAnother(['upgrade'], true)
    bookedRoom.give(roomAt(rate as Rate, stay), () => redirectTo(hotelOrderForm, { IsFreeCancelReplace: 1 }))
  }

  return reactive({
    ...toRefs(form),
    ...toRefs(state),
    privilegeList: computed(() => form.hotelPolicyInfo.RuleInfos?.filter(({ IsSpecialRule }) => IsSpecialRule) ?? []),
    track,
    showsBenefits,
    showsReward,
    hasOverAmountTips,
    openRoomChoice,
    openRoomAtribute,
    handlePriceDescClick,
    handleBooking,
    checkOverAmountTips: () =>
      void inform('根据贵司政策，判断是否超标的原则是基于优惠前的房费判断。当前使用的优惠券只在支付时减少企业的支出。'),
  })
}
export type HotelForm = ReturnType<typeof HotelWriteOrder3Page>
