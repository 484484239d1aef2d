import { reactive, shallowReactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { onLoad, onShow, scrollPageTo, usePage } from '@/kit/page'
import { type Cabin, type CabinServices, GetCheckFlightStandard } from '@/common/endpoints/flight/cabins'
import { ask } from '@/common/request'
import { ruleLookup } from '@/components/flight/order/ruleLookup'
import { formatFlightSegments } from '@/components/flight/segments/format'
import { openedFlight } from '@/mixins/flight/handOver'
import { openedTripMixin } from '@/mixins/flight/openedTrip'
import { seatList2Mixin } from '@/mixins/flight/v2/seatList2'

export function FlightDetail2Page() {
  const page = usePage()
  const lineType = Number.parseInt(page.query.lineType ?? '') || 0
  const ispoint = Number(page.query.ispoint) || 0
  const opened = openedFlight.take()
  const requestParam = opened?.params ?? {}
  const seats = seatList2Mixin({ lineType, ispoint, opened })
  const trip = openedTripMixin(() => requestParam, out => formatFlightSegments(out))
  const state = shallowReactive({
    itemGiftDetail: undefined as CabinServices | undefined,
    isGiftOpen: false,
  })

  let ruleKey: string | undefined
  const rules = ruleLookup(() => ({ MRQueryKey: ruleKey, PlaneTypeList: requestParam.PlaneTypeCode }), { isAlwaysFresh: true })

  onLoad(() => {
    if (!opened) return
    const loading = Promise.all([trip.load(), seats.getSeatList()])
    void ask(GetCheckFlightStandard, { ...requestParam, QueryType: lineType === 2 ? 1 : 0 })
    return loading
  })

  onShow(() => opened && seats.cabins.settled())
  onEvent('cabinGone', seats.cabins.outdate)

  function changeListType(index: number) {
    seats.seatListType.value = index
    scrollPageTo(0, 0, page)
  }

  function getRefundRule({ MRQueryKey }: Cabin) {
    ruleKey = MRQueryKey
    return rules.open()
  }

  return reactive({
    ...seats,
    ...toRefs(state),
    lineType,
    isPoints: ispoint === 1,
    isMissing: !opened,
    trip,
    rules,
    changeListType,
    getRefundRule,
    openGift: (seat: Cabin) => Object.assign(state, { itemGiftDetail: seat.YouXiangServiceEntity, isGiftOpen: true }),
    retry: () => Promise.all([trip.failure && trip.renew(), seats.cabins.failure && seats.getSeatList()]),
  })
}
