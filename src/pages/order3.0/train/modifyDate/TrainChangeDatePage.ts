import { computed, reactive, shallowRef, toRefs } from 'vue'
import { currentPage, navigateTo, onLoad, usePage } from '@/kit/page'
import { type ShownDay, singleDateCalendar, type SingleDateModel, type SingleDateOptions } from '@/common/calendar/singleDateCalendar'
import { asDay } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { type ChangeableTickets, TrainGetChangePassengerInfo, TrainValidateChangeable } from '@/common/endpoints/train/changeAndRefund'
import { Confirm, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $api, $request, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { shownTicketMixin } from '@/mixins/change/train'
import { useEntries } from '@/mixins/common/entries'
import { stationListOf } from '@/mixins/search/trainRoute'
import { clockOf, monthDayOf } from '@/mixins/train/display'
import { trainListPage } from '@/mixins/train/handOver'

type BookedTrain = ChangeableTickets['TrainNoInfo']

const station = (Name: string, Code: string) => ({ Name, Code, Station: [Name] })

function arrivalFor(train: BookedTrain) {
  const picked = GetSettings().Train_ChangeArrive
  if (!picked?.szm) return station(train.ArriveStationName, train.ArrivalCity.Code)
  return { Name: picked.name ?? '', Id: picked.id, Code: picked.szm, Station: stationListOf(picked) }
}

export function TrainChangeDatePage(openCalendar: () => unknown = () => {}) {
  const page = usePage()
  const { SerialNo = '', personId = '' } = page.query
  const tickets = { OrderSerialNo: SerialNo, PassengerIds: [personId] }
  const state = reactive({
    /** The service's own text until a day is picked. */
    DepartDateTime: '',
    week: '',
    ArriveStation: station('', ''),
  })
  const calendar = singleDateCalendar()
  const dateListView = shallowRef<SingleDateModel>()
  let config: SingleDateOptions | undefined
  let isValidating = false

  const entries = useEntries()
  onLoad(() => entries.isResumed || changeSettings({ Train_ChangeArrive: {} }))
  const { ticket, failure, load } = shownTicketMixin(getChangePassengerInfo)
  entries.keep(state, 'DepartDateTime', 'week')
  entries.resumeWhen(() => ticket.value)

  async function getChangePassengerInfo(): Promise<ChangeableTickets> {
    ticket.value = undefined
    const reply = await $request({ apiName: TrainGetChangePassengerInfo, params: tickets })
    const { TrainNoInfo: train, PassengerList } = reply
    Object.assign(state, { DepartDateTime: train.DepartTime, week: train.DepartDate ?? '', ArriveStation: arrivalFor(train) })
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
    calendar.checkDate(config, state.DepartDateTime, productTypeConfig.train)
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
    Object.assign(state, { DepartDateTime: fullDate, week: weekView })
    markChosenDay()
  }

  async function nextStep() {
    if (!ticket.value || isValidating) return
    const { TrainNoInfo: train, ApiUpgradeVersion } = ticket.value
    const { DepartDateTime, week, ArriveStation } = state
    const DepartStation = station(train.DepartStationName, train.DepartureCity.Code)
    if (DepartStation.Code === ArriveStation.Code) return Toast('出发城市与到达城市不能相同')

    isValidating = true
    const params = { ...tickets, DepartDateTime, ArrCode: ArriveStation.Code }
    const reply = await $api({ apiName: TrainValidateChangeable, params }).finally(() => (isValidating = false))
    if (currentPage() !== page) return
    if (!GetResultState(reply) || !reply.IsChangeable) return void Confirm('提示', reply.Msg ?? '', '知道了')
    changeSettings({ TrainChangeListParam: { DepartStation, ArriveStation, DepartTime: asDay(DepartDateTime), week, Title: train.Title } })
    navigateTo(trainListPage, { showTrainTabs: false, isChangeTicket: true, ApiUpgradeVersion })
  }

  return reactive({
    ...toRefs(state),
    ticket,
    failure,
    dateListView,
    dateLabel: computed(() => `${monthDayOf(state.DepartDateTime)} ${state.week}`),
    load,
    chooseArrival: () => navigateTo('/pages/product3.0/train/departure/departure', { titleType: 2 }),
    chooseDate,
    checkDateEvent,
    nextStep,
  })
}
