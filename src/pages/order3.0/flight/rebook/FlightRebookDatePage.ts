import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { asDay, currentDay, dateHelper } from '@/common/calendar/date'
import type { ReasonType } from '@/common/endpoints/flight/changeAndRefund'
import { agrees } from '@/common/feedback'
import { changeSettings, shownSettings } from '@/common/settings'
import { changeCalendarMixin, passengersAndReasonMixin, wantedChange } from '@/mixins/change/flight'
import { useEntries } from '@/mixins/common/entries'
import { dayName } from '@/mixins/dates/dayName'
import { passes } from '@/mixins/orderForm/passes'
import { shownOriginal } from './shownFlights'

const { formatDateTime } = dateHelper
const savedDate = (day: string | undefined, week = '') => ({ fulldate: formatDateTime(day, 'YYYY/MM/DD'), week })

/** The new day lives in the settings record, where the calendar and the list change it too. */
export function FlightRebookDatePage(openCalendar: () => unknown = () => {}) {
  const { isResumed } = useEntries()
  const choice = passengersAndReasonMixin('change', ({ OriginalFlightInfos: booked }) => {
    if (!isResumed) changeSettings({ changeFlightDate: savedDate(booked?.DepartureDate, booked?.WeekDay) })
  })
  const { OrderSerialNo, content, selectPassengerList, reasonType, reason, needsReason } = choice

  const dateData = computed(() => {
    const { changeFlightDate: saved } = shownSettings.value
    // Who has missed his flight, or comes back to this page on another day, looks for one from today on.
    const hasPassed = !!saved?.fulldate && asDay(saved.fulldate) < currentDay()
    const { fulldate, week } = hasPassed ? savedDate(currentDay(), '今天') : saved ?? {}
    return { fulldate, week: dayName(fulldate, week), date: fulldate ? formatDateTime(fulldate, 'MM月DD日') : '' }
  })

  async function handleAfterReasonTypeSelect(type: ReasonType) {
    if (!type.IsConfirm || await agrees(type.Msg ?? '', '确定', '点错了')) choice.takeReasonType(type)
  }

  function handleSubmit() {
    const isComplete = passes(selectPassengerList.value.length, '请选择乘机人')
      && passes(reasonType.value, '请选择改签原因类型')
      && passes(dateData.value.date, '请选择改签日期')
      && passes(!needsReason.value || reason.value, '请选择改签原因')
    if (!isComplete) return
    const type = reasonType.value!
    changeSettings({ changeFlightDate: savedDate(dateData.value.fulldate, dateData.value.week) })
    wantedChange.give({
      OrderSerialNo,
      PassengerList: selectPassengerList.value,
      reasonType: type,
      ChangeReason: needsReason.value ? reason.value! : type.Description,
    }, () => navigateTo('/pages/order3.0/flight/rebook/modifyList/index'))
  }

  return reactive({
    ...choice,
    ...changeCalendarMixin(openCalendar),
    flightInfo: computed(() => content.value?.OriginalFlightInfos && shownOriginal(content.value.OriginalFlightInfos)),
    dateData,
    handleAfterReasonTypeSelect,
    handleSubmit,
  })
}
