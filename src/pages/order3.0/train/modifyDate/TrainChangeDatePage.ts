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
import { changeSettings, takeSetting } from '@/common/settings'
import { shownTicketMixin } from '@/mixins/change/train'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { dayName } from '@/mixins/dates/dayName'
import type { TrainPlace } from '@/mixins/search/bookingSearch'
import { stationListOf } from '@/mixins/search/trainRoute'
import { clockOf, monthDayOf } from '@/mixins/train/display'
import { trainListPage } from '@/mixins/train/handOver'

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
  entries.onChoice(() => takeSetting('Train_ChangeArrive'), place => place.szm && (state.arrival = place))
  entries.resumeWhen(() => ticket.value)

  async function getChangePassengerInfo(): Promise<ChangeableTickets> {
    ticket.value = undefined
    const reply = await $request({ apiName: TrainGetChangePassengerInfo, params: tickets })
    const { TrainNoInfo: train, PassengerList } = reply
    changeSettings({
      modifyTrainData: {
        PassengerList,
        oldDepDate: monthDayOf(train.DepartTime),
        oldDepWeek: train.DepartDate,
        oldDepTime: clockOf(train.DepartTime),
        oldTrainNo: train.TrainNo,
        oldDepStation: train.DepartStationName,
        oldArrStation: train.ArriveStationName,
        oldSerialNo: SerialNo,
      },
    })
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
    const { TrainNoInfo: train, ApiUpgradeVersion } = ticket.value
    const DepartStation = station(train.DepartStationName, train.DepartureCity.Code)
    if (DepartStation.Code === ArriveStation.value.Code) return Toast('出发城市与到达城市不能相同')

    // What he chooses meanwhile is checked too.
    const isKnown = await check.load()
    if (currentPage() !== page) return
    if (!isKnown && !check.isRefused) return Toast(check.failure!)
    if (!check.value?.IsChangeable) return void inform(check.failure ?? check.value?.Msg ?? '')
    const { DepartDateTime, week } = day.value
    const search = { DepartStation, ArriveStation: ArriveStation.value, DepartTime: asDay(DepartDateTime), week, Title: train.Title }
    changeSettings({ TrainChangeListParam: search })
    navigateTo(trainListPage, { showTrainTabs: false, isChangeTicket: true, ApiUpgradeVersion })
  }

  return reactive({
    ArriveStation,
    ticket,
    failure,
    dateListView,
    dateLabel: computed(() => `${monthDayOf(day.value.DepartDateTime)} ${dayName(day.value.DepartDateTime, day.value.week)}`),
    load,
    chooseArrival: () => navigateTo('/pages/product3.0/train/departure/departure', { titleType: 2 }),
    chooseDate,
    checkDateEvent,
    nextStep,
  })
}
