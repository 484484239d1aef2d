import { reactive, watch } from 'vue'
import { navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import type { ShownDay } from '@/common/calendar/singleDateCalendar'
import type { Ticket, TicketMode } from '@/common/endpoints/train/tickets'
import { globalData } from '@/common/globalData'
import { GetSettings } from '@/common/settings'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { trainOrderForm } from '@/mixins/train/handOver'
import { searchedCities } from '@/mixins/train/display'
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { seatRowsMixin } from '@/mixins/train/older/seatRows'

export function TrainDetailPageV2() {
  const page = usePage()
  const ispoint = Number(page.query.ispoint) || 0
  const calendar = trainDateMixin()
  const listed = globalData.trainNumberDetail
  const rows = seatRowsMixin(listed?.TrainId === page.query.trainid ? listed : undefined)
  const { unfolded } = rows
  const { handle12306Login } = ownAccountMixin(() => navigateTo(trainOrderForm, { ispoint, isInternational: 0, bookType: 0 }), { ispoint })

  watch(() => rows.tickets.ticketList, ([first]) => {
    unfolded.value = first && first.TicketCount > 0 ? [first.SeatCode] : []
  }, { flush: 'sync' })

  onLoad(() => Promise.all([calendar.getDate(), rows.getTrainDetail()]))

  let hasShown = false
  onShow(() => {
    page.title = searchedCities() || page.title
    const mustReload = hasShown && GetSettings().needReloadTrainDetail
    hasShown = true
    if (mustReload) return rows.getTrainDetail()
  })

  function checkDateEvent({ fullDate }: ShownDay) {
    rows.requestParam.DepartDate = fullDate
    globalData.needReloadTrainList = true
    return rows.getTrainDetail()
  }

  function toggleSeat({ SeatCode, TicketCount }: Ticket) {
    if (unfolded.value.includes(SeatCode)) unfolded.value = unfolded.value.filter(code => code !== SeatCode)
    else if (TicketCount > 0) unfolded.value.push(SeatCode)
  }

  function verification(seat: Ticket, { Type }: TicketMode) {
    rows.handOver(seat, Type)
    return handle12306Login(Type)
  }

  return reactive({ ...rows, calendar, isPoints: ispoint === 1, checkDateEvent, toggleSeat, verification })
}
