import { computed, reactive, ref, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { onLoad, onShow, usePage } from '@/kit/page'
import { type FlightSeatListParams, GetCheckFlightStandard } from '@/common/endpoints/flight/cabins'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { ask } from '@/common/request'
import { formatFlightSegments } from '@/components/flight/segments/format'
import { cabinListMixin } from '@/mixins/flight/cabinList'
import { oftenUsedEntry } from '@/mixins/flight/chosenFlight'
import { openedFlight, rebookedFlight } from '@/mixins/flight/handOver'
import { openedTripMixin } from '@/mixins/flight/openedTrip'

export function FlightDetail3Page() {
  const { query } = usePage()
  const lineType = Number(query.lineType) || 0
  const isTransfer = Number(query.isTransfer) === 1
  const opened = openedFlight.take()
  const rebooked = shallowRef<FlightSeatListParams>()
  rebooked.value = draft('rebooked', () => rebooked.value)()
  rebookedFlight.onGiven(params => void (params.FlightNo === opened?.params.FlightNo && (rebooked.value = params)))
  /** With the day for which it was booked last. */
  const flight = computed(() => opened && { ...opened, params: rebooked.value ?? opened.params })

  const trip = openedTripMixin(() => flight.value?.params, (told) => {
    const title = `${told.DepartCityName}-${told.ArriveCityName}`
    const [direct, connecting] = isTransfer ? [undefined, formatFlightSegments(told, true)] : [formatFlightSegments(told)]
    return (direct || connecting) && { title, direct, connecting }
  })
  const listed = opened?.row && formatFlightSegments({ ...opened.row })
  const travelSegments = computed(() => trip.last?.direct ?? (rebooked.value ? undefined : listed))
  const transferSegments = computed(() => trip.last?.connecting)
  const cabins = cabinListMixin({
    flight: () => flight.value,
    lineType: () => lineType,
    isTransfer: () => isTransfer,
    travelSegments: () => isTransfer ? transferSegments.value : travelSegments.value,
  })

  /** What has not come yet, or not for this day. */
  const load = () => Promise.all([trip.settled(), cabins.settled()])
  onLoad(() => {
    if (flight.value) void ask(GetCheckFlightStandard, flight.value.params)
    return load()
  })
  onShow(load)
  onEvent('cabinGone', cabins.outdate)

  const isOftenUsed = ref(false)
  async function addOftenUsed() {
    const trip = travelSegments.value
    const flight = trip?.FlightList[0]
    if (!trip || !flight) return
    const from = { id: flight.DepartCityId, name: trip.DepartCityName }
    await addFrequentlyUsed(oftenUsedEntry(flight, from, { id: flight.ArriveCityId, name: trip.ArriveCityName }))
    isOftenUsed.value = true
  }

  return reactive({
    title: computed(() => trip.last?.title ?? ''),
    lineType,
    isTransfer,
    /** The list has handed over no flight. */
    isMissing: !opened,
    travelSegments,
    transferSegments,
    isOftenUsed: computed(() => isOftenUsed.value || travelSegments.value?.IsCommonlyUsed === 1),
    /** Why the flight cannot be shown. */
    failure: computed(() => trip.failure),
    cabins,
    retry: () => Promise.all([trip.failure && trip.renew(), cabins.failure && cabins.getSeatList()]),
    addOftenUsed,
  })
}
