import { computed, reactive } from 'vue'
import { draft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import type { Ticket, TrainNoInfo } from '@/common/endpoints/train/tickets'
import { displayTimes } from '../display'
import { directTicket } from '../handOver'
import { ticketListMixin } from '../ticketList'

/** The train that an older detail page's address names, with its classes of seats. `listed` shows until the first reply. */
export function seatRowsMixin(listed?: Partial<TrainNoInfo>) {
  const { trainid = '', departId = '', arriveId = '', departTime = '', orderNo } = usePage().query
  const DepartDate: string = draft('day', () => requestParam.DepartDate)() ?? departTime
  const requestParam = reactive({ TrainId: trainid, DepartStationCode: departId, ArriveStationCode: arriveId, DepartDate })
  const tickets = ticketListMixin({ source: 'older', train: () => requestParam })

  const traindetailData = computed(() => {
    const isListedDay = asDay(listed?.DepartTime) === asDay(requestParam.DepartDate)
    const train = tickets.trainDetailData ?? (isListedDay ? listed : undefined)
    return train?.TrainNo ? { ...train, ...displayTimes(train) } : undefined
  })

  const ticketFor = (seat: Ticket, TicketModel?: number) =>
    directTicket({ request: requestParam, train: traindetailData.value ?? {}, seat, TicketModel, orderNo })

  return { requestParam, tickets, traindetailData, ticketFor }
}
