import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import type { SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { isPrivileged } from '@/common/settings'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { type ChosenFlights, chosenFlights } from '../handOver'
import { hasPremium, headerOf, type Leg, otherServicesOf } from './legs'
import { ways } from './priceRules'

/** The steps of a form that its concerns set off. */
export interface FlightFormSteps {
  validataStandard(): unknown
}

const roundTrip = 2

/** What every concern of a flight order form knows of the order. */
export function flightOrderMixin(kit: OrderFormKit) {
  const chosen = chosenFlights.take() ?? {}
  const state = reactive({
    /** 0 one way, 2 there and back */
    lineType: 0,
    isTransfer: 0,
    legs: [{ lineType: ways.only, seat: {} }] as [Leg, ...Leg[]],
    /** As the cabins of its flight were listed. */
    listed: {} as FlightSeatListParams,
    /** The search that has found it. */
    search: undefined as ChosenFlights['search'],
    submitInfoData: {} as SubmitInfo,
    passengerList: [] as PassengerRecord[],
    /** Those that he has ticked himself, by name, and an empty text for what he has unticked: by id. */
    ownInsurances: {} as Record<number, string>,
    contactPhone: '',
    isAgreement: false,
    /** Of the often-used flight. */
    isSellOut: false,
  })
  kit.travellersOf = () => state.passengerList
  const isRoundTrip = computed(() => state.lineType === roundTrip)

  onLoad((query) => {
    const [out, back] = [{ ...chosen.out }, { ...chosen.back }]
    state.lineType = Number(query.lineType) || 0
    state.isTransfer = parseInt(query.isTransfer ?? '') || 0
    Object.assign(state, { listed: chosen.listed ?? {}, search: chosen.search })
    state.legs = isRoundTrip.value
      ? [{ lineType: ways.out, seat: out }, { lineType: ways.back, seat: back }]
      : [{ lineType: ways.only, seat: out }]
  })

  const headerDetail = computed(() => {
    const [out, back] = state.legs
    const { GoSeatNames, BackSeatNames } = state.submitInfoData.ProductInfo ?? {}
    return { depart: headerOf(out, GoSeatNames), back: back && headerOf(back, BackSeatNames) }
  })
  const premiumLegs = computed(() => state.legs.filter(hasPremium))

  return reactive({
    ...toRefs(state),
    /** In place of a chosen cabin. */
    often: chosen.often,
    /** May become known after the form has opened. */
    IsPrivilegeStaffs: computed(isPrivileged),
    isRoundTrip,
    headerDetail,
    excellentInfo: computed(() => premiumLegs.value.at(-1)?.services),
    excellentCount: computed(() => premiumLegs.value.length),
    /** The leg of a round trip that alone lacks the premium service. */
    excellentLineType: computed(() => (premiumLegs.value.length && state.legs.find(leg => !hasPremium(leg))?.lineType) || 0),
    OtherServiceInfoList: computed(() => otherServicesOf(state.legs)),
    insurances: computed(() => state.submitInfoData.InsuranceInfoList ?? []),
    maxBookCount: computed(() => Math.min(...state.legs.map(({ flight, transfer }) => (transfer ?? flight)?.MaxBookCount ?? 0))),
    isOftenUsed: computed(() => kit.bookType === 1),
    isOnSale: () => passes(!state.isSellOut, '该产品已售罄,请更改舱位'),
  })
}
export type FlightOrder = ReturnType<typeof flightOrderMixin>
