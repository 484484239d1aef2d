import { computed, reactive, toRefs } from 'vue'
import { collectedThere, totalTextAbroad } from '@/mixins/hotel/order/priceRules'
import { parsePriceDetailList } from '@/mixins/orders/feeDetail'
import { setExpenseDetails } from './expenseDetails'
import { hotelWriteOrder2Mixin } from './hotelWriteOrder2'

export function HotelWriteOrder2Page() {
  const form = hotelWriteOrder2Mixin()
  const { kit } = form

  const rules = computed(() => form.hotelPolicyInfo.RuleInfos ?? [])
  const feesAbroad = computed(() => kit.isInternational ? form.bookNumData?.FeeList ?? [] : [])

  const periceDetailData = computed(() => {
    if (kit.isInternational) return parsePriceDetailList(feesAbroad.value)
    const { Name, BreakTypeDesc } = form.hotelPolicyInfo
    const bill = { ...form.bill, roomName: [Name, BreakTypeDesc].filter(Boolean).join(' ') }
    const coupon = kit.usedCoupons.length ? kit.couponInfo : undefined
    return kit.withPointsSection(setExpenseDetails(bill, kit.totalPrice, coupon, form.submitInfoData.ServicePrice))
  })

  return reactive({
    ...toRefs(form),
    periceDetailData,
    showsBlocks: computed(() => kit.isTripShown),
    commonRights: computed(() => rules.value.filter(({ IsSpecialRule }) => !IsSpecialRule)),
    privilegeList: computed(() => rules.value.filter(({ IsSpecialRule }) => IsSpecialRule)),
    policyInfos: computed(() => form.hotelPolicyInfo.WindowAndFloorPeoplesDesc?.split(' ').filter(Boolean) ?? []),
    internationalPersonCount: computed(() => form.roomOccupancyInfos.reduce((sum, { AdultCount }) => sum + AdultCount, 0)),
    totalText: computed(() => totalTextAbroad(feesAbroad.value)),
    additionalPayment: computed(() => collectedThere(feesAbroad.value) ?? ''),
  })
}
export type HotelForm2 = ReturnType<typeof HotelWriteOrder2Page>
