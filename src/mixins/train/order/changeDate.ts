import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { monthSpan } from '@/common/calendar/searchDates'
import { asDay, currentDay, dateHelper } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import type { TicketListParams } from '@/common/endpoints/train/tickets'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState, messageOf } from '@/common/request'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { type SeatClass, ticketListMixin } from '../ticketList'

interface Form {
  train(): TicketListParams
  seatClass(): SeatClass
  /** Its popup with these tickets is open. */
  isChanging(): boolean
  /** The order whose missing leg it books, and where that sets out. */
  supplemented(): { orderNo?: string, rechargeBookingInfo?: string }
  /** The way to another ticket or train begins. */
  leave(): void
}

/** The tickets of a form's train, on its own day or on another. Booking one of them opens a new form. */
export function changeDateMixin(form: Form) {
  const strip = DateStripMixin({ productType: productTypeConfig.train, setDate() {}, search() {} })
  const state = reactive({
    date: '',
    /** The days after today that can be booked. */
    trainDayCount: 30,
    numMonths: 12,
  })
  const tickets = ticketListMixin({
    source: 'writeOrder',
    train: () => ({ ...form.train(), DepartDate: state.date }),
    orderNo: () => form.supplemented().orderNo,
    rechargeBookingInfo: () => form.supplemented().rechargeBookingInfo,
    leaveForm: form.leave,
  })

  /** The day at which he was looking before a reload. */
  let keptDay: string | undefined = draft('changeDate', () => form.isChanging() ? state.date || keptDay : undefined)()

  /** It begins with the form's own ticket. */
  function open() {
    if (!keptDay) tickets.seatClass = form.seatClass()
    const day = keptDay ?? form.train().DepartDate
    keptDay = undefined
    return fetchData(day || currentDay())
  }

  async function getConfig() {
    const reply = await ask(GetCommonConfig, {})
    if (!reply || !GetResultState(reply)) return Toast(messageOf(reply, ''))
    state.trainDayCount = reply.FutureCanBookDays - 1
    state.numMonths = monthSpan(currentDay(), state.trainDayCount) + 1
  }
  void getConfig()

  function fetchData(day: string) {
    state.date = asDay(day)
    strip.setDateListData(state.date)
    return tickets.fetchData()
  }

  const calendarProps = computed(() => {
    const today = currentDay()
    const lastDay = dateHelper.add(today, state.trainDayCount)
    return {
      date: today,
      numMonths: state.numMonths,
      defaultSelectedDate: [state.date],
      selectedMark: ['出发'],
      disabledDate: (day: string) => day < today || day > lastDay,
    }
  })

  return reactive({
    ...toRefs(state),
    dateList: strip.dateList,
    tickets,
    calendarProps,
    open,
    fetchData,
  })
}
