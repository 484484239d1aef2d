import { ref, shallowRef } from 'vue'
import { covering } from '@/kit/cover'
import { onShow } from '@/kit/page'
import type { TicketedTrain } from '@/common/endpoints/train/changeAndRefund'
import { failureText } from '@/common/refusals'
import { displayTimes } from '@/mixins/train/display'

/** With the service's own words for the weekdays. */
export const shownTrain = <Train extends Partial<TicketedTrain>>(train: Train) =>
  ({ ...train, ...displayTimes(train), DepartTimeWeek: train.DepartDate, ArriveTimeWeek: train.ArriveDate })

/** The ticket that a page is about. It may change while the page is covered, and so is loaded at every show. */
export function shownTicketMixin<Ticket>(fetch: () => Promise<Ticket>) {
  const ticket = shallowRef<Ticket>()
  /** Why the last load failed. */
  const failure = ref<string>()

  async function load() {
    failure.value = undefined
    try {
      ticket.value = await covering(fetch)
    }
    catch (error) {
      if (error !== undefined) failure.value = failureText(error)
      throw error
    }
  }
  onShow(load)

  return { ticket, failure, load }
}
