import { reactive, toRefs } from 'vue'
import { navigateTo, onLoad, usePage } from '@/kit/page'
import { GetSettings } from '@/common/settings'
import { trainOrderForm } from '@/mixins/train/handOver'
import { keepLastTravellers, searchedCities } from '@/mixins/train/lastTravellers'
import { transferTicketsMixin } from '@/mixins/train/transferTickets'

export function TrainTransferDetailPageV3() {
  const { query } = usePage()
  const tickets = transferTicketsMixin(() => navigateTo(trainOrderForm, { ispoint: query.ispoint || 0 }))

  onLoad(() => {
    const { requestTrainlist: search } = GetSettings()
    return search && keepLastTravellers(search.dcityName, search.acityName, query.DepartTime)
  })

  return reactive({ ...toRefs(tickets), navbarTitle: searchedCities() })
}
