import { computed, reactive, shallowRef } from 'vue'
import { currentPage, navigateTo, usePage } from '@/kit/page'
import { type ShownDay, singleDateCalendar, type SingleDateModel, type SingleDateOptions } from '@/common/calendar/singleDateCalendar'
import { asDay } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { type ChangeableTickets, TrainGetChangePassengerInfo, TrainValidateChangeable } from '@/common/endpoints/train/changeAndRefund'
import { inform, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { shownTicketMixin } from '@/mixins/change/train'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { dayName } from '@/mixins/dates/dayName'
import { pickerPage } from '@/mixins/pickers/picker'
import type { TrainPlace } from '@/mixins/search/bookingSearch'
import { stationListOf } from '@/mixins/search/trainRoute'
import { monthDayOf } from '@/mixins/train/display'
import { trainChange, trainListPage } from '@/mixins/train/handOver'

const station = (Name: string, Code: string) => ({ Name, Code, Station: [Name] })

const pickedStation = (picked: TrainPlace) =>
  ({ Name: picked.name ?? '', Id: picked.id, Code: picked.szm ?? '', Station: stationListOf(picked) })

export function TrainChangeDatePage(openCalendar: () => unknown = () => {}) {
  const page = usePage()
  const { SerialNo = '', personId = '' } = page.query
  const tickets = { OrderSerialNo: SerialNo, PassengerIds: [personId] }
  const state = reactive({
    /** What he has chosen stays, however often the ticket is loaded. */
    day: undefined as { DepartDateTime: string, week: string } | undefined,
    arrival: undefined as TrainPlace | undefined,
  })
  const calendar = singleDateCalendar()
  const dateListView = shallowRef<SingleDateModel>()
  let config: SingleDateOptions | undefined

  const { ticket, failure, load } = shownTicketMixin(getChangePassengerInfo)
  const booked = computed(() => ticket.value?.TrainNoInfo)
  const day = computed(() => state.day ?? { DepartDateTime: booked.value?.DepartTime ?? '', week: booked.value?.DepartDate ?? '' })
  const ArriveStation = computed(() => state.arrival
    ? pickedStation(state.arrival)
    : station(booked.value?.ArriveStationName ?? '', booked.value?.ArrivalCity.Code ?? ''))

  const check = answerMixin(
    () => ({ ...tickets, DepartDateTime: day.value.DepartDateTime, ArrCode: ArriveStation.value.Code }),
    params => $request({ apiName: TrainValidateChangeable, params }),
    { isOnDemand: true },
  )

  const entries = useEntries()
  entries.keep(state, 'day', 'arrival')
  const openStations = pickerPage<TrainPlace>('/pages/product3.0/train/departure/departure', 'arrival', place => (state.arrival = place))
  entries.resumeWhen(() => ticket.value)

  async function getChangePassengerInfo(): Promise<ChangeableTickets> {
    ticket.value = undefined
    const reply = await $request({ apiName: TrainGetChangePassengerInfo, params: tickets })
    setUpCalendar().catch(tellRefusal)
    return reply
  }

  function markChosenDay() {
    calendar.checkDate(config, day.value.DepartDateTime, productTypeConfig.train)
    dateListView.value = calendar.initDate()
  }

  async function setUpCalendar() {
    config = await $request({ apiName: GetCommonConfig, config: { notNeedAbort: true } })
    if (currentPage() === page) markChosenDay()
  }

  async function chooseDate() {
    if (!dateListView.value) await setUpCalendar()
    openCalendar()
  }

  function checkDateEvent({ fullDate, weekView }: ShownDay) {
    state.day = { DepartDateTime: fullDate, week: weekView }
    markChosenDay()
  }

  async function nextStep() {
    if (!ticket.value || check.isUnderWay) return
    const { TrainNoInfo: train, PassengerList, ApiUpgradeVersion } = ticket.value
    const DepartStation = station(train.DepartStationName, train.DepartureCity.Code)
    if (DepartStation.Code === ArriveStation.value.Code) return Toast('出发城市与到达城市不能相同')

    // What he chooses meanwhile is checked too.
    const isKnown = await check.load()
    if (currentPage() !== page) return
    if (!isKnown && !check.isRefused) return Toast(check.failure!)
    if (!check.value?.IsChangeable) return void inform(check.failure ?? check.value?.Msg ?? '')
    trainChange.give({
      OrderSerialNo: SerialNo,
      PassengerIds: PassengerList?.map(({ Id }) => Id),
      DepartStation,
      ArriveStation: ArriveStation.value,
      DepartTime: asDay(day.value.DepartDateTime),
    }, () => navigateTo(trainListPage, { showTrainTabs: false, isChangeTicket: true, ApiUpgradeVersion }))
  }

  return reactive({
    ArriveStation,
    ticket,
    failure,
    dateListView,
    dateLabel: computed(() => `${monthDayOf(day.value.DepartDateTime)} ${dayName(day.value.DepartDateTime, day.value.week)}`),
    load,
    chooseArrival: () => openStations(undefined, { titleType: 2 }),
    chooseDate,
    checkDateEvent,
    nextStep,
  })
}
