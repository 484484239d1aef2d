import { fire, usePage } from '@/kit/page'
import { changeSettings, shownSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { passes } from '@/mixins/orderForm/passes'
import { fetch12306Account } from '@/mixins/travellers/railAccount'
import type { TrainOrder } from '../order/trainOrder'

declare module '@/common/settings' {
  interface Settings {
    /** A sign-in got no reply: another rail account than the one that a form names may be signed in. */
    isRailAccountUnknown?: boolean
  }
}

/** An order is placed under whichever rail account is signed in. A form needs to know that it is the one which it names. */
export function signedInAccount(order: Pick<TrainOrder, 'is12306Account' | 'account12306'>) {
  const page = usePage()
  const answer = answerMixin(
    () => (order.is12306Account && shownSettings.value.isRailAccountUnknown) || undefined,
    async () => (await fetch12306Account()).AccountNo,
    { isOnDemand: true },
  )
  const { demand } = answer
  return Object.assign(answer, {
    async demand() {
      const mayGoOn = await demand()
      const signedIn = answer.value
      if (!signedIn) return mayGoOn
      changeSettings({ isRailAccountUnknown: false })
      if (signedIn === order.account12306) return true
      // The form takes it over as from the list of accounts.
      void fire(page, 'show', undefined)
      return passes(false, `当前登录的12306账号是${signedIn}，请重新选择乘车人`, '乘车人')
    },
  })
}
