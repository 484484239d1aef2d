import { type Envelope, orderCommand, query, type Untold, type UntoldReply } from '../../endpoint'
import type { CarOrderInfo } from '../car/order'
import type { FlightOrderInfo } from '../flight/order'
import type { HotelOrderInfo } from '../hotel/orderDetail'
import type { TrainOrderInfo } from '../train/order'

export const RevokeOrder = orderCommand<{ OrderSerialNo: string }, Envelope>('b2b', 'TMC/RevokeOrder')

export interface ApprovalDetailParams {
  SerialNo: string
  BookerMemberId: string
  TravelBusinessId?: string
}

export interface HotelApprovalInfo extends HotelOrderInfo {
  /** Over the travel standard. */
  IsOver?: boolean
  /** Why the booking departs from its travel application. */
  TravelChangeReason?: string
  /** The amount is the third. */
  TotalPrice?: string[]
  /** The traveller pays a part himself, as `SharePaymentInfos` explains. */
  IsSelfPaidForExcessAmount?: boolean
  SharePaymentInfos?: string[]
  EnterpriseName?: string
}

export const TMCGetHotelOrderDetail = query<ApprovalDetailParams, HotelApprovalInfo>('b2b', 'TMC/GetHotelOrderInfo')
export const TMCGetFlightOrderDetail = query<ApprovalDetailParams, FlightOrderInfo>('b2b', 'TMC/GetFlightOrderDetail')
export const TMCGetTrainOrderDetail = query<ApprovalDetailParams, TrainOrderInfo>('b2b', 'TMC/GetTrainOrderDetail')
export const TMCGetCarOrderDetail = query<ApprovalDetailParams, CarOrderInfo>('b2b', 'TMC/GetCarOrderDetail')

export const TMCApprovalTravelBusinessOrder = orderCommand<
  { IsAgree: boolean, OrderSerialNo: string, TravelBusinessId?: string },
  Envelope
>('b2b', 'TMC/ApprovalTravelBusinessOrder')

export const GetApproveOrderList = query<Untold, UntoldReply>('b2b', 'TMC/GetApproveOrderList')
