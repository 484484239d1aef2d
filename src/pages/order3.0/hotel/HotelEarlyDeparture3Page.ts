import { computed, reactive, ref } from 'vue'
import { navigateBack } from '@/kit/page'
import { singleDateCalendar } from '@/common/calendar/singleDateCalendar'
import { asDay, dateHelper } from '@/common/calendar/date'
import { type EarlyDeparture, noDay } from '@/common/endpoints/hotel/earlyDeparture'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { useEntries } from '@/mixins/common/entries'
import { departureLine, earlyDepartureMixin } from '@/mixins/hotelAfterSales/earlyDeparture'

/** The train's calendar is the one that offers a given number of days. */
export const calendarProduct = productTypeConfig.train

function calendarFor({ SystemTime, CheckIn, CheckOut }: EarlyDeparture) {
  const SysDate = asDay(SystemTime)
  const startDate = asDay(CheckIn) > SysDate ? asDay(CheckIn) : SysDate
  const options = { FutureCanBookDays: dateHelper.diffDate(startDate, CheckOut), startDate, hideToday: true, skipSelect: true }
  const calendar = singleDateCalendar()
  calendar.checkDate(options, '', calendarProduct)
  const dateListView = calendar.initDate()
  // It would mark its first day as a train's departure.
  for (const day of dateListView.dateList.flatMap(({ days }) => days)) day.isSelect = false
  return { SysDate, dateListView }
}

export function HotelEarlyDeparture3Page() {
  const { rooms: occupants, apply, ...departure } = earlyDepartureMixin(room => room, ['CheckOut'])
  const textarea = ref('')
  useEntries().keep(reactive({ textarea }), 'textarea')
  const dateInfo = computed(() => departure.content.value && calendarFor(departure.content.value))
  const confirmLines = computed(() =>
    occupants.value.filter(room => room.CheckOut && room.IsCanApply).map(room => departureLine(room.RoomIndex, room.CheckOut)))

  let index = 0
  const handleSelectDateClick = (position: number) => void (index = position)
  const handleAfterCheckDate = ({ fullDate }: { fullDate: string }) => void (occupants.value[index]!.CheckOut = asDay(fullDate))
  const handleDeleteDateClick = (position: number) => void (occupants.value[position]!.CheckOut = '')

  function onSubmit() {
    if (!textarea.value) Toast('请输入申请原因')
    else if (!confirmLines.value.length) Toast('请选择提前离店日期')
    else departure.isConfirming.value = true
  }

  async function handleConfirmOk() {
    const entries = occupants.value
      .map(({ CheckIn, CheckOut, ...room }) => ({ ...room, CheckInDate: CheckIn, CheckOutDate: CheckOut || noDay }))
    if (await apply(entries, textarea.value)) navigateBack()
  }

  return reactive({
    ...departure,
    occupants,
    textarea,
    dateInfo,
    confirmLines,
    handleSelectDateClick,
    handleAfterCheckDate,
    handleDeleteDateClick,
    onSubmit,
    handleConfirmOk,
  })
}
