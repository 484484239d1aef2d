import { defineStore } from 'pinia'
import { computed } from 'vue'
import type { AppliedTrip, TravelApplication } from '../endpoints/applications/applications'
import type { AccountBook } from '../endpoints/bills/accountBook'
import type { VeldraReward } from '../endpoints/enterprise/rewards'
import type { OrderedProduct, OrderEntry } from '../endpoints/orders/list'
import { shownSettings } from '../settings'

export interface RecentOrder extends Omit<OrderEntry, 'OrderPrice' | 'ProductInfos'> {
  OrderPrice: string
  ProductInfos?: (OrderedProduct & { date: string })[]
}

export interface ShownTrip extends AppliedTrip {
  originalPlace?: string
  arrivePlace?: string
  originalDate?: string
  arriveDate?: string
  /** One way or there and back, in the application's own words. */
  isBack?: string
  vehicle?: string
}

export interface ShownApplication extends Omit<TravelApplication, 'TravelList'> {
  TravelList: Omit<ShownTrip, 'Values'>[]
}

interface HomeState {
  /** Why the service refuses the member. */
  customerError: string
  /** Text of the "service not open" dialog: empty for its default text, absent while it is closed. */
  dailogTip?: string
  orderList?: RecentOrder[]
  extendOrderList?: ShownApplication[]
  accountBook?: AccountBook
  /** Why the expenses did not load. */
  accountBookFailure?: string
  rewardTotal?: VeldraReward
  /** By month, "YYYY-MM". */
  monthRewards: Record<string, VeldraReward>
}

/** Caches what the home pages have loaded in this run, so that they show it at once. Cleared when the enterprise changes. */
export const useHomeStore = defineStore('home', {
  state: (): HomeState => ({
    customerError: '',
    dailogTip: undefined,
    orderList: undefined,
    extendOrderList: undefined,
    accountBook: undefined,
    accountBookFailure: undefined,
    rewardTotal: undefined,
    monthRewards: {},
  }),
  actions: {
    setHome(change: Partial<HomeState>) { Object.assign(this, change) },
  },
})

/**
 * A fact about the member for rendering. After a sign-in or a change of enterprise it keeps its last value until the
 * service has answered; at first it has none.
 */
export function memberRole(read: () => boolean) {
  const home = useHomeStore()
  return computed<boolean | undefined>((was) => {
    const { isLogin, MemberInfo } = shownSettings.value
    return !isLogin || MemberInfo?.CustomerName || home.customerError ? read() : was
  })
}
