import { shallowRef } from 'vue'
import { onEvent } from '@/kit/events'
import { currentPage, reLaunch, usePage } from '@/kit/page'
import type { Trip, TripPage, TripProduct } from '@/common/endpoints/orders/trips'
import { reloadWithOrders } from '@/common/orderNews'
import { tellRefusal } from '@/common/refusals'
import { orderDetailNavMixin } from '@/mixins/orders/orderDetail'

export const pageSize = 10

export const tripsIn = (page: TripPage | null, index: number) =>
  ({ rows: page?.TripModelList ?? [], isLast: index >= (page?.PageInfo?.PageNums ?? 0) })

const timetableOf = (train: TripProduct) => ({
  DepartStationCode: train.DepCode,
  DepartStationName: train.DepStationOrAirPort,
  ArriveStationCode: train.ArrivalCode,
  ArriveStationName: train.ArrivalStationOrAirPort,
  DepartTime: train.DepartureDate,
  TrainNo: train.ProductName,
})

/** What the trip list and the trip search share. `refresh` loads the page's list again from its start. */
export function tripListMixin(refresh: () => Promise<boolean>) {
  const page = usePage()
  const { goToOrderDetail } = orderDetailNavMixin('/pages/product3.0/car/index/index')
  const dateTableModal = shallowRef<{ open: boolean, data?: ReturnType<typeof timetableOf> }>({ open: false })

  const toOrderDetail = (trip: Trip) =>
    goToOrderDetail({ ...trip, BookerMemberId: trip.BookerMemberId ?? '', IsInternational: trip.ProductInfos?.[0]?.IsInternational })

  reloadWithOrders(refresh)
  for (const name of ['DiDiToOrderDetail', 'waimaiToOrderDetail'] as const) {
    // Only the page on top has cards that can be tapped.
    onEvent(name, trip => currentPage() === page && toOrderDetail(trip).catch(tellRefusal))
  }

  return {
    dateTableModal,
    toOrderDetail,
    showTimetable: (train: TripProduct) => void (dateTableModal.value = { open: true, data: timetableOf(train) }),
    timetableChanged: (isOpen: boolean) => void (isOpen || (dateTableModal.value = { open: false })),
    toReserve: () => reLaunch('/pages/index3.0/index'),
  }
}
