import { reactive, toRefs } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { bookedTrain, trainOrderForm } from '@/mixins/train/handOver'
import { searchedCities } from '@/mixins/train/display'
import { transferTicketsMixin } from '@/mixins/train/transferTickets'

export function TrainTransferDetailPageV3() {
  const { query } = usePage()
  const openForm = () => navigateTo(trainOrderForm, { ispoint: query.ispoint || 0 })
  const tickets = transferTicketsMixin(chosen => bookedTrain.give(chosen, openForm))

  return reactive({ ...toRefs(tickets), navbarTitle: searchedCities() })
}
