import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onShow, usePage } from '@/kit/page'
import { sumYuan } from '@/common/utils/money'
import { searchedCities } from '@/mixins/train/display'
import { bookedTrain } from '@/mixins/train/handOver'
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { transferTicketsMixin } from '@/mixins/train/transferTickets'

export function TrainTransferDetailPageV2() {
  const page = usePage()
  const ispoint = Number(page.query.ispoint) || 0
  const openForm = () => navigateTo('/pages/product2.0/train/writeOrder/writeOrder', { ispoint })
  const { book } = ownAccountMixin(chosen => bookedTrain.give(chosen, openForm), { ispoint })
  const tickets = transferTicketsMixin(book)

  onShow(() => void (page.title = searchedCities() || page.title))

  /** The fares alone, whatever the mode charges. */
  const totalPrice = computed(() => sumYuan(...tickets.chosen.map(seat => seat?.Price)))
  return reactive({ ...toRefs(tickets), totalPrice })
}
