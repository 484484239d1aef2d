import { reactive, shallowRef, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { currentPage, usePage } from '@/kit/page'
import type { Trip, TripPage, TripProduct } from '@/common/endpoints/orders/trips'
import { Toast } from '@/common/feedback'
import { reloadWithOrders } from '@/common/orderNews'
import { tellRefusal } from '@/common/refusals'
import { submittedButUnread, withoutState } from '@/mixins/common/currentRecord'
import { listLoader } from '@/mixins/lists/pageList'
import { orderDetailNavMixin } from '@/mixins/orders/orderDetail'

export const pageSize = 10

export function tripsIn(page: TripPage | null, index: number) {
  const { RowNums: total, PageNums = 0 } = page?.PageInfo ?? {}
  return { rows: page?.TripModelList ?? [], total, isLast: index >= PageNums }
}

const timetableOf = (train: TripProduct) => ({
  DepartStationCode: train.DepCode,
  DepartStationName: train.DepStationOrAirPort,
  ArriveStationCode: train.ArrivalCode,
  ArriveStationName: train.ArrivalStationOrAirPort,
  DepartTime: train.DepartureDate,
  TrainNo: train.ProductName,
})

interface TripRows {
  rows: unknown[]
  answer?: object
  failure?: string
}

/** After an order has changed, its lists have neither states nor buttons until they are new. */
export function currentTrips(lists: TripRows[]) {
  const tellFailure = listLoader()
  const outdated = shallowRef(new Set<unknown>())
  onEvent('refreshTripList', () => (outdated.value = new Set(lists.map(({ answer }) => answer))))
  const isOutdated = ({ answer }: TripRows) => !!answer && outdated.value.has(answer)

  return {
    /** An outdated list has its notice; a toast would read as if the change had failed. */
    load: (list: TripRows, run: () => Promise<void>) =>
      isOutdated(list) ? run().then(() => true, () => false) : tellFailure(list, run),
    drawn: <Held>(list: TripRows, held: Held) => isOutdated(list) ? withoutState(held) : held,
    notice: (list: TripRows) => isOutdated(list) && list.failure ? submittedButUnread : undefined,
  }
}

/** What the trip list and the trip search share. `refresh` loads the page's list again from its start. */
export function tripListMixin(refresh: () => Promise<boolean>) {
  const page = usePage()
  const { goToOrderDetail } = orderDetailNavMixin('/pages/product3.0/car/index/index')
  const dateTableModal = shallowRef<{ open: boolean, data?: ReturnType<typeof timetableOf> }>({ open: false })
  /** The rail account has to sign in again for this order. */
  const login = reactive({ orderNo: '', isLogin12306Open: false })

  const toOrderDetail = (trip: Trip) =>
    goToOrderDetail({ ...trip, BookerMemberId: trip.BookerMemberId ?? '', IsInternational: trip.ProductInfos?.[0]?.IsInternational })

  reloadWithOrders(refresh)
  // Only the page on top has cards that can be tapped.
  for (const name of ['DiDiToOrderDetail', 'waimaiToOrderDetail'] as const) {
    onEvent(name, trip => currentPage() === page && toOrderDetail(trip).catch(tellRefusal))
  }
  onEvent('openLogin12306', ({ Link: orderNo }) => currentPage() === page && Object.assign(login, { orderNo, isLogin12306Open: true }))
  onEvent('login12306Success', () => {
    void refresh()
    if (login.isLogin12306Open) Toast('登录成功')
    login.isLogin12306Open = false
  })

  return {
    ...toRefs(login),
    cancelLogin: () => void (login.isLogin12306Open = false),
    dateTableModal,
    toOrderDetail,
    showTimetable: (train: TripProduct) => void (dateTableModal.value = { open: true, data: timetableOf(train) }),
    timetableChanged: (isOpen: boolean) => void (isOpen || (dateTableModal.value = { open: false })),
  }
}
