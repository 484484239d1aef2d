import { currentPage, navigateTo, usePage } from '@/kit/page'
import type { RailAccountReply } from '@/common/endpoints/train/account12306'
import { fetch12306Account } from '@/mixins/travellers/railAccount'
import { bookedTrain, type BookedTrain } from '../handOver'
import { railLoginPage } from '../rail/handOver'

/** The older pages open a form for the member's own rail account only when that is signed in; else its login page takes over. */
export function ownAccountMixin(toOrderForm: (ticket: BookedTrain) => void, loginQuery: { ispoint?: number } = {}) {
  const page = usePage()
  let isChecking = false

  async function book(ticket: BookedTrain) {
    if (isChecking) return
    if (!ticket.is12306Account) return toOrderForm(ticket)
    isChecking = true
    try {
      await fetch12306Account()
      if (currentPage() === page) toOrderForm(ticket)
    }
    catch (refusal) {
      if (!refusal) throw refusal
      const { Code: code, Msg: msg, IsNeedPhone } = refusal as RailAccountReply
      const query = { code, msg, needPhone: Number(!!IsNeedPhone), frompage: 'detail', ...loginQuery }
      if (currentPage() === page) bookedTrain.give(ticket, () => navigateTo(railLoginPage, query))
    }
    finally {
      isChecking = false
    }
  }

  return { book }
}
