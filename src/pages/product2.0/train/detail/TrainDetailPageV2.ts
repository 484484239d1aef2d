import { computed, reactive, shallowRef, watch } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onLoad, usePage } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import type { ShownDay } from '@/common/calendar/singleDateCalendar'
import type { Ticket, TicketMode } from '@/common/endpoints/train/tickets'
import { saveTrainDay } from '@/mixins/dates/dateStrip'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { bookedTrain, openedTrain, outdatedList, outdatedTickets, trainOrderForm } from '@/mixins/train/handOver'
import { searchedCities } from '@/mixins/train/display'
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { seatRowsMixin } from '@/mixins/train/older/seatRows'

export function TrainDetailPageV2() {
  const page = usePage()
  const ispoint = Number(page.query.ispoint) || 0
  const calendar = trainDateMixin()
  const rows = seatRowsMixin(openedTrain.take())
  const openForm = () => navigateTo(trainOrderForm, { ispoint, isInternational: 0, bookType: 0 })
  const { book } = ownAccountMixin(ticket => bookedTrain.give(ticket, openForm), { ispoint })

  /** The classes that he has opened; the first one until then. */
  const opened = shallowRef<string[]>()
  opened.value = draft('unfolded', () => opened.value)()
  /** On another day it is the same ones, as far as they can be had. */
  const unfolded = computed(() => {
    const { ticketList, seatClass } = rows.tickets
    const wanted = opened.value ?? [seatClass?.SeatCode]
    return ticketList.flatMap(({ SeatCode, TicketCount }) => TicketCount > 0 && wanted.includes(SeatCode) ? SeatCode : [])
  })

  onLoad(() => Promise.all([calendar.getDate(), rows.tickets.fetchData()]))

  outdatedTickets.onGiven(rows.tickets.fetchData)

  watch(rows.traindetailData, train => (page.title = searchedCities(train) || page.title), { immediate: true })

  function checkDateEvent({ fullDate, weekView }: ShownDay) {
    rows.requestParam.DepartDate = fullDate
    saveTrainDay({ fulldate: asDay(fullDate), week: weekView })
    outdatedList.give('day')
    return rows.tickets.fetchData()
  }

  function toggleSeat({ SeatCode, TicketCount }: Ticket) {
    if (unfolded.value.includes(SeatCode)) opened.value = unfolded.value.filter(code => code !== SeatCode)
    else if (TicketCount > 0) opened.value = [...unfolded.value, SeatCode]
  }

  const verification = (seat: Ticket, { Type }: TicketMode) => book(rows.ticketFor(seat, Type))

  return reactive({ ...rows, unfolded, calendar, isPoints: ispoint === 1, checkDateEvent, toggleSeat, verification })
}
