import { defineStore } from 'pinia'
import { computed } from 'vue'
import type { AccountBook } from '../endpoints/b2b/bill'
import type { AppliedTrip, OrderEntry, OrderedProduct, TravelApplication } from '../endpoints/common'
import type { VeldraReward } from '../endpoints/member'
import { shownSettings } from '../settings'

export interface RecentOrder extends Omit<OrderEntry, 'OrderPrice' | 'ProductInfos'> {
  OrderPrice: string
  ProductInfos?: (OrderedProduct & { date: string })[]
}

export interface ShownApplication extends Omit<TravelApplication, 'TravelList'> {
  TravelList: (Omit<AppliedTrip, 'Values'> & {
    originalPlace?: string
    arrivePlace?: string
    originalDate?: string
    arriveDate?: string
  })[]
}

interface HomeState {
  /** Why the service refuses the member. */
  customerError: string
  /** In the box that tells of a service not open to the member: empty for the box's own words, absent while it is closed. */
  dailogTip?: string
  orderList?: RecentOrder[]
  extendOrderList?: ShownApplication[]
  accountBook: AccountBook
  rewardTotal?: VeldraReward
  /** By month, "YYYY-MM". */
  monthRewards: Record<string, VeldraReward>
}

/** What the homes have loaded in this run: one that opens shows it at once. Another enterprise starts without any of it. */
export const useHomeStore = defineStore('home', {
  state: (): HomeState => ({
    customerError: '',
    dailogTip: undefined,
    orderList: undefined,
    extendOrderList: undefined,
    accountBook: {},
    rewardTotal: undefined,
    monthRewards: {},
  }),
  actions: {
    setHome(change: Partial<HomeState>) { Object.assign(this, change) },
  },
})

/**
 * Something that the member is, for what hangs on it on the screen: as it was while the service has not told yet who has
 * just signed in or changed his enterprise, and nothing at first.
 */
export function memberRole(read: () => boolean) {
  const home = useHomeStore()
  return computed<boolean | undefined>((was) => {
    const { isLogin, MemberInfo } = shownSettings.value
    return !isLogin || MemberInfo?.CustomerName || home.customerError ? read() : was
  })
}
