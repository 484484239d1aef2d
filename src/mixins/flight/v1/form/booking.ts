import { computed, reactive, toRefs } from 'vue'
import type { SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import { productTypeConfig } from '@/common/products'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { bookingValidationMixin } from '@/mixins/orderForm/v1/bookingValidation'
import type { TicketPassenger } from '@/mixins/orderForm/v1/tickets'
import { chosenFlights } from '../../handOver'
import { hasPremium, type Leg, pricedLegOf } from '../../order/legs'
import { ways } from '../../order/priceRules'
import { stopNumOf } from './flightInfoHelper'
import { chargesOf, type FlightPriceDetail, insurancesOf, sumOfCharges } from './priceDetail'

export interface FormKind {
  isRoundTrip?: boolean
  isFinance?: boolean
}

/** A flight at home as the form holds it, and what it comes to. */
export function bookingMixin({ isRoundTrip = false, isFinance = false }: FormKind) {
  const { out, back } = chosenFlights.take() ?? {}
  const legOf = (lineType: number): Leg => ({ lineType, seat: { ...lineType === ways.back ? back : out } })
  const state = reactive({
    legs: (isRoundTrip ? [legOf(ways.out), legOf(ways.back)] : [legOf(ways.only)]) as [Leg, ...Leg[]],
    submitInfoData: undefined as SubmitInfo | undefined,
    planeSelPassengerList: [] as TicketPassenger[],
    contactPhone: '',
    OtherReson: '',
  })

  const count = computed(() => state.planeSelPassengerList.length)
  const insurances = computed(() => state.submitInfoData?.InsuranceInfoList ?? [])
  const excellentInfo = computed(() => state.legs.findLast(hasPremium)?.services)
  const excellentCount = computed(() => state.legs.filter(hasPremium).length)
  /** The leg that lacks the premium service while the other has it; else 0. */
  const excellentLineType = computed(() => (excellentCount.value && state.legs.find(leg => !hasPremium(leg))?.lineType) || 0)
  const CouponsAmount = computed(() => (isRoundTrip && state.submitInfoData?.CouponsAmount) || 0)

  const charges = computed(() => chargesOf({
    legs: state.legs.map(leg => ({
      ...pricedLegOf(leg),
      fee: state.submitInfoData?.[leg.lineType === ways.back ? 'BackServicePriceModel' : 'ServicePriceModel'],
      stopnum: stopNumOf(leg.flight),
    })),
    count: count.value,
    insurances: insurances.value,
    isBusiness: !!kit.isTravelBussiness,
  }))
  const amount = () => Math.max(0, sumYuan(sumOfCharges(charges.value), -timesYuan(CouponsAmount.value, count.value)))
  const kit = bookingValidationMixin({ productType: productTypeConfig.flight, lineType: isRoundTrip ? 2 : 0, isFinance, amount })

  const booking = reactive({
    ...toRefs(state),
    isRoundTrip,
    insurances,
    insuranceIdsOf: (leg: Leg) => insurancesOf(pricedLegOf(leg), insurances.value).map(({ InsuranceId }) => InsuranceId),
    excellentInfo,
    excellentCount,
    excellentLineType,
    totalPrice: computed(() => Math.max(0, sumYuan(amount(), -(kit.CouponInfo.Price ?? 0)))),
    /** Cash back: shown, not taken off. */
    TotalGive: computed(() => timesYuan(sumYuan(...state.legs.map(({ flight }) => flight?.CashBackPrice)), count.value)),
    priceDetail: computed((): FlightPriceDetail => ({
      ...charges.value,
      CouponInfo: kit.couponId ? [kit.CouponInfo] : [],
      returnDiscount: CouponsAmount.value > 0 ? [{ Name: '往返优惠', Price: CouponsAmount.value, count: count.value }] : [],
    })),
  })
  return { kit, booking }
}
export type Booking = ReturnType<typeof bookingMixin>['booking']
