import { ref, shallowRef } from 'vue'
import { onShow } from '@/kit/page'
import type { TicketedTrain, TicketHolder } from '@/common/endpoints/train/changeAndRefund'
import { Loading } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { loadingMixin } from '@/mixins/common/pageRequests'
import { displayTimes } from '@/mixins/train/display'

declare module '@/mixins/train/handOver' {
  interface ModifyTrainData {
    oldSerialNo?: string
    PassengerList?: TicketHolder[]
    /** "MM-DD" */
    oldDepDate?: string
    oldDepWeek?: string
    oldDepTime?: string
    oldTrainNo?: string
    oldDepStation?: string
    oldArrStation?: string
    /** For breaking the standard, where an older page has asked for it. */
    Resonid?: string | number
    Reson?: string
  }
}

/** With the service's own words for the weekdays. */
export const shownTrain = <Train extends Partial<TicketedTrain>>(train: Train) =>
  ({ ...train, ...displayTimes(train), DepartTimeWeek: train.DepartDate, ArriveTimeWeek: train.ArriveDate })

/** The ticket that a page is about. It may change while the page is covered, and so is loaded at every show. */
export function shownTicketMixin<Ticket>(fetch: () => Promise<Ticket>) {
  const { hideLoading } = loadingMixin()
  const ticket = shallowRef<Ticket>()
  /** Why the last load failed. */
  const failure = ref<string>()

  async function load() {
    failure.value = undefined
    Loading()
    try {
      ticket.value = await fetch()
      hideLoading()
    }
    catch (error) {
      if (error !== undefined) {
        failure.value = failureText(error)
        hideLoading()
      }
      throw error
    }
  }
  onShow(load)

  return { ticket, failure, load }
}
