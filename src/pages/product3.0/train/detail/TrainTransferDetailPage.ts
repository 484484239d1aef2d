import { reactive, toRefs } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { trainOrderForm } from '@/mixins/train/handOver'
import { searchedCities } from '@/mixins/train/display'
import { transferTicketsMixin } from '@/mixins/train/transferTickets'

export function TrainTransferDetailPageV3() {
  const { query } = usePage()
  const tickets = transferTicketsMixin(() => navigateTo(trainOrderForm, { ispoint: query.ispoint || 0 }))

  return reactive({ ...toRefs(tickets), navbarTitle: searchedCities() })
}
