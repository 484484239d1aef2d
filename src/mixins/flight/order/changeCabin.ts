import { computed, reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { $dataManager } from '@/common/dataManager'
import { asDay, dateHelper } from '@/common/calendar/date'
import { type FlightListParams, GetFlightListV2 } from '@/common/endpoints/flight/list'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { cabinListMixin } from '../cabinList'
import { flightListPage } from '../handOver'
import type { Leg } from './legs'

function changeSeatListParams(change: object) {
  changeSettings({ flightSeatListParams: { ...GetSettings().flightSeatListParams, ...change } })
}

/** A recommended flight is another than the one whose cabins were listed last. */
function nameFlight({ flight }: Leg) {
  const { FlightNo, ShareFlightNo } = GetSettings().flightSeatListParams ?? {}
  if (!flight || [FlightNo, ShareFlightNo].includes(flight.FlightNo)) return
  changeSeatListParams({ ...pick(flight, ['FlightNo', 'DepartAirportCode', 'ArriveAirportCode']), FlightCode: '', ShareFlightNo: '' })
}

/** The last search; without one, a search for the flight's airports. */
async function listRequest(DepartDate: string, IsNeedSearchTransfer: boolean): Promise<FlightListParams> {
  const kept = await $dataManager.getCacheData<FlightListParams>('fetchFlightListParams')
  const airports = pick(GetSettings().flightSeatListParams ?? {}, ['DepartAirportCode', 'ArriveAirportCode', 'IsInternational'])
  return { ...kept ?? { ...airports, IsNeedSearchTransfer }, DepartDate, PageType: 1 }
}

/** The cabins of a form's flight, on its own day or on another. Booking one of them replaces the form. */
export function changeCabinMixin(form: { leg(): Leg, day(): string }) {
  const timers = pageTimers()
  const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')
  const strip = DateStripMixin({ productType: productTypeConfig.flight, setDate() {}, search() {} })
  const state = reactive({ loading: true, hasFailed: false, date: '' })
  let newest = 0

  /** The flight's own time of day on the chosen day, for the head of the next form. */
  function travelSegments() {
    const { flight, transfer } = form.leg()
    const departs = transfer?.FlightInfoForTransferList[0]?.DepartTime ?? flight?.DepartTime
    return { DepartDate: `${state.date} ${dateHelper.formatDateTime(departs, 'HH:mm:ss')}`.trim() }
  }
  const cabins = cabinListMixin({ lineType: () => 0, isTransfer: () => !!form.leg().transfer, source: 'writeOrder', travelSegments })

  async function fetchData(date: string) {
    const run = ++newest
    const { transfer } = form.leg()
    Object.assign(state, { date: asDay(date), loading: true, hasFailed: false })
    strip.setDateListData(today(), state.date)
    nameFlight(form.leg())
    changeSeatListParams({ DepartDate: state.date })

    const reply = await ask(GetFlightListV2, await listRequest(state.date, !!transfer))
    if (run !== newest) return
    timers.after(300, () => run === newest && (state.loading = false))
    state.hasFailed = !GetResultState(reply)
    if (state.hasFailed) return Toast(refusalText(reply ?? null))

    const key = transfer?.MatchKey ? `${transfer.MatchKey}${state.date}` : ''
    changeSeatListParams({ RedisKey: reply?.FlightResponse?.RedisKey, FlightTransferRedisKey: key, FlightPolicyIdForTransfer: key })
    await cabins.fetchData()
    cabins.handleSeatTabChange(0)
  }

  function handleChangeFlight() {
    changeSettings({ DepartDateFlightJson: { fulldate: state.date, week: dateHelper.getWeek(state.date, today()) } })
    navigateTo(flightListPage, { lineType: 0 })
  }

  const calendarProps = computed(() => ({
    date: today(),
    numMonths: 12,
    defaultSelectedDate: [state.date],
    selectedMark: ['出发'],
    disabledDate: (day: string) => day < today(),
  }))

  return reactive({
    ...toRefs(state),
    dateList: strip.dateList,
    cabins,
    calendarProps,
    open: () => fetchData(form.day() || today()),
    fetchData,
    handleChangeFlight,
  })
}
