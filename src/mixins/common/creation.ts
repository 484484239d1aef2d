import { navigateBack, navigateTo, onLoad, type PageAddress } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { type Doubt, forgetOrder, isOrderUnderWay, noteOrder, offersOrderList } from '@/mixins/orderForm/underWay'
import { useEntries } from './entries'
import { submitMixin } from './pageRequests'

export interface Creation {
  /** Forms of the same kind warn of each other's unread outcome. */
  kind: string
  /** What the user calls the new record. */
  thing: string
  /** The page on which he sees whether it exists; it is the one below when none is named. */
  list?: PageAddress
}

/**
 * `submitMixin` for a form whose second sending would make a second record. Who gets no reply, or comes back
 * to the form after a reload, is led to the list before another try; who has left reads the outcome all the same.
 */
export function creationMixin({ kind, thing, list }: Creation) {
  const sending = submitMixin()

  let hasTold = false
  function tell(doubt: Doubt) {
    hasTold = true
    void offersOrderList(kind, doubt, { thing, act: '提交' }).then(isWanted => isWanted && (list ? navigateTo(list) : navigateBack()))
  }
  onLoad(() => isOrderUnderWay(kind) && tell('leftBehind'))

  /** What the form holds may have been sent: he reads that too when it offers him what he had left. */
  let isInDoubt = false
  const entries = useEntries()
  entries.keepAs('isInDoubt', () => isInDoubt, (was) => {
    isInDoubt = was
    if (was && !hasTold && !entries.isReloaded) tell('leftBehind')
  })

  async function submit(send: () => Promise<unknown>, loadingText?: string) {
    let isDone = false
    try {
      const isHere = await sending.submit(async () => {
        const forget = noteOrder(kind)
        isInDoubt = true
        await send()
        forget()
        isDone = true
      }, loadingText)
      if (isDone && !isHere) Toast(`${thing}已提交`)
      return isHere
    }
    catch (error) {
      if (error !== null) {
        isInDoubt = false
        forgetOrder(kind)
        throw error
      }
      tell('noReply')
      return false
    }
  }

  return { submit, tell }
}
