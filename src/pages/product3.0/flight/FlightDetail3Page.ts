import { reactive, shallowReactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onLoad, onShow, usePage } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { type FlightSeatListParams, GetCheckFlightStandard, GetSegmentsInfos } from '@/common/endpoints/flight/cabins'
import { inform } from '@/common/feedback'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { formatFlightSegments, type ShownConnecting, type ShownDirect } from '@/components/flight/segments/format'
import { cabinListMixin } from '@/mixins/flight/cabinList'
import { oftenUsedEntry } from '@/mixins/flight/chosenFlight'
import { openedFlight, rebookedFlight, takeReloadSeatList } from '@/mixins/flight/handOver'

export function FlightDetail3Page() {
  const page = usePage()
  const state = shallowReactive({
    title: '',
    lineType: 0,
    isTransfer: false,
    travelSegments: undefined as ShownDirect | undefined,
    transferSegments: undefined as ShownConnecting | undefined,
    /** Why the flight cannot be shown. */
    failure: '',
    /** The list has handed over no flight. */
    isMissing: false,
  })
  const opened = openedFlight.take()
  let rebooked: FlightSeatListParams | undefined = draft('rebooked', () => rebooked)()
  rebookedFlight.onGiven(params => void (params.FlightNo === opened?.params.FlightNo && (rebooked = params)))
  const flight = () => rebooked ?? opened?.params
  const cabins = cabinListMixin({
    flight: () => opened && { ...opened, params: flight()! },
    lineType: () => state.lineType,
    isTransfer: () => state.isTransfer,
    travelSegments: () => state.isTransfer ? state.transferSegments : state.travelSegments,
  })
  let latest = 0

  onLoad((query) => {
    Object.assign(state, { lineType: Number(query.lineType) || 0, isTransfer: Number(query.isTransfer) === 1 })
    const params = flight()
    state.isMissing = !params
    if (!params) return
    if (!rebooked && opened?.row) state.travelSegments = formatFlightSegments({ ...opened.row })
    void ask(GetCheckFlightStandard, params)
    return load()
  })

  let shownDay: string | undefined
  function load() {
    shownDay = flight()?.DepartDate
    return Promise.all([getSegments(), cabins.fetchData()])
  }

  onShow(() => {
    const isSeatGone = takeReloadSeatList()
    if (shownDay === flight()?.DepartDate) return isSeatGone && cabins.fetchData()
    // No head of another day over these cabins.
    Object.assign(state, { travelSegments: undefined, transferSegments: undefined })
    return load()
  })

  async function getSegments() {
    const load = ++latest
    state.failure = ''
    const reply = await ask(GetSegmentsInfos, flight() ?? {})
    if (load !== latest) return
    if (!reply || !GetResultState(reply)) {
      state.failure = reply?.Msg || refusalText(null)!
      if (reply && currentPage() === page && (await inform(state.failure)).confirm) navigateBack()
      return
    }
    const trip = reply.Result
    if (state.isTransfer) state.transferSegments = formatFlightSegments(trip, true)
    else state.travelSegments = formatFlightSegments(trip)
    state.title = `${trip.DepartCityName}-${trip.ArriveCityName}`
  }

  async function addOftenUsed() {
    const trip = state.travelSegments
    const flight = trip?.FlightList[0]
    if (!trip || !flight) return
    const from = { id: flight.DepartCityId, name: trip.DepartCityName }
    await addFrequentlyUsed(oftenUsedEntry(flight, from, { id: flight.ArriveCityId, name: trip.ArriveCityName }))
    state.travelSegments = { ...trip, IsCommonlyUsed: 1 }
    $dataManager.setMemoryData('updateFlightListItemIsCommonlyUsed', { ...flight, IsCommonlyUsed: 1 })
  }

  const retry = () => Promise.all([state.failure && getSegments(), cabins.failure && cabins.fetchData()])

  return reactive({ ...toRefs(state), cabins, retry, addOftenUsed })
}
