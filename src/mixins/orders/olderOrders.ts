// What the order pages of the first and the second generation share, and the newest do otherwise.

import { navigateTo } from '@/kit/page'
import { type ChangeNotice, GetFlightOrderDetailV2 } from '@/common/endpoints/flight/order'
import { GetTrainOrderDetailV2 } from '@/common/endpoints/train/order'
import { globalData } from '@/common/globalData'
import { $request } from '@/common/request'
import type { ButtonTable, orderPageMixin } from './orderPage'

const config = { notNeedAbort: true }
const cancelPage = '/pages/hotel/orderCancel/orderCancel'

export const fetchFlightOrder = (SerialNo: string) => $request({ apiName: GetFlightOrderDetailV2, params: { SerialNo }, config })
export const fetchTrainOrder = (SerialNo: string) => $request({ apiName: GetTrainOrderDetailV2, params: { SerialNo }, config })

export function showChangeNotice(notice?: ChangeNotice) {
  globalData.ChangeSmsContentQas = notice
  navigateTo('/pages/order/flightOrderDetail/flightTipDetail')
}

type LeaveFor = ReturnType<typeof orderPageMixin>['leaveFor']

export const hotelAfterSalesButtons = (leaveFor: LeaveFor, payNode: () => number | undefined): ButtonTable => ({
  6: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, PayNode: payNode() ?? 0 }),
  611: ({ Link }) => leaveFor('/pages/hotel/rebate/rebate', { OrderSerialNo: Link }),
  616: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, isapply: 1 }),
})
