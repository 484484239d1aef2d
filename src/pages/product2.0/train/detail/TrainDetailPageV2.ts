import { reactive, watch } from 'vue'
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
  const { unfolded } = rows
  const openForm = () => navigateTo(trainOrderForm, { ispoint, isInternational: 0, bookType: 0 })
  const { book } = ownAccountMixin(ticket => bookedTrain.give(ticket, openForm), { ispoint })

  /** The first class is open at first. On another day it is the same ones, as far as they can be had. */
  unfolded.value = draft('unfolded', () => unfolded.value)() ?? []
  let isOpened = unfolded.value.length > 0
  watch(() => rows.tickets.ticketList, (seats) => {
    if (!seats.length) return
    const wanted = seats.filter(({ SeatCode }, index) => isOpened ? unfolded.value.includes(SeatCode) : !index)
    unfolded.value = wanted.flatMap(({ SeatCode, TicketCount }) => TicketCount > 0 ? SeatCode : [])
    isOpened = true
  }, { flush: 'sync' })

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
    if (unfolded.value.includes(SeatCode)) unfolded.value = unfolded.value.filter(code => code !== SeatCode)
    else if (TicketCount > 0) unfolded.value.push(SeatCode)
  }

  const verification = (seat: Ticket, { Type }: TicketMode) => book(rows.ticketFor(seat, Type))

  return reactive({ ...rows, calendar, isPoints: ispoint === 1, checkDateEvent, toggleSeat, verification })
}
