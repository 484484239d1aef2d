import { computed, reactive, ref } from 'vue'
import { usePage } from '@/kit/page'
import type { Ticket, TrainNoInfo } from '@/common/endpoints/train/tickets'
import { changeSettings } from '@/common/settings'
import { displayTimes } from '../display'
import { setOrderParam } from '../handOver'
import { ticketListMixin } from '../ticketList'

/** The train that an older detail page's address names, with its classes of seats. `listed` shows until the first reply. */
export function seatRowsMixin(listed?: Partial<TrainNoInfo>) {
  const { trainid = '', departId = '', arriveId = '', departTime = '', orderNo } = usePage().query
  const requestParam = reactive({ TrainId: trainid, DepartStationCode: departId, ArriveStationCode: arriveId, DepartDate: departTime })
  /** The `SeatCode`s of the rows that show their ways of buying. */
  const unfolded = ref<string[]>([])
  const tickets = ticketListMixin({ source: 'older' })

  const traindetailData = computed(() => {
    const train = tickets.trainDetailData ?? listed
    return train?.TrainNo ? { ...train, ...displayTimes(train) } : undefined
  })

  function getTrainDetail() {
    changeSettings({ trainTicketListParams: { ...requestParam } })
    return tickets.fetchData()
  }

  function handOver(seat: Ticket, TicketModel?: number) {
    setOrderParam({ request: requestParam, train: traindetailData.value ?? {}, seat, TicketModel, orderNo })
  }

  return { requestParam, tickets, traindetailData, unfolded, getTrainDetail, handOver }
}
