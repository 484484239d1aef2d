import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onShow, usePage } from '@/kit/page'
import { sumYuan } from '@/common/utils/money'
import { searchedCities } from '@/mixins/train/display'
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { transferTicketsMixin } from '@/mixins/train/transferTickets'

export function TrainTransferDetailPageV2() {
  const page = usePage()
  const ispoint = Number(page.query.ispoint) || 0
  const { handle12306Login } = ownAccountMixin(() => navigateTo('/pages/product2.0/train/writeOrder/writeOrder', { ispoint }), { ispoint })
  const tickets = transferTicketsMixin(({ Type }) => handle12306Login(Type))

  onShow(() => void (page.title = searchedCities() || page.title))

  /** The fares alone, whatever the mode charges. */
  const totalPrice = computed(() => sumYuan(...tickets.chosen.map(seat => seat?.Price)))
  return reactive({ ...toRefs(tickets), totalPrice })
}
