import { type Envelope, orderCommand, query, type Reply } from '../../endpoint'
import type { OrderData, OrderDetailParams, OrderFields, OrderPassenger } from '../orders/detail'
import type { OrderInsurance } from '../orders/services'
import type { GrabPackage } from './tickets'

export interface OrderTrain {
  TrainInfo: {
    TrainNo: string
    DepartStationName: string
    DepartStationCode: string
    DepartTime: string
    ArriveStationName: string
    ArriveStationCode: string
    ArriveTime: string
    /** "4小时29分" */
    LastTime?: string
    /** "第1程" */
    TripTip?: string
    SeatMsg?: string
    DepartStationSZM?: string
    ArriveStationSZM?: string
    DepStationQuanPin?: string
    DepCityId?: number
    DepCityName?: string
    ArrCityId?: number
    ArrCityName?: string
    IsCommonlyUsed?: boolean
    /** Shown after the dates: "周二". */
    DepartDate?: string
    ArriveDate?: string
  }
  /** Not 0: the ticket has been changed. */
  IsChangeTrain?: number
  /** After a change, 1 is the new train and 2 the old one; else 0. */
  IsNewTrain?: number
  TicketGateDesc?: string
  PassengerList?: OrderPassenger[]
}

/** What else the booker would take, and until when it is tried for. */
export interface GrabChoices {
  DepDates?: string[]
  SeatNames?: string[]
  TrainIds?: string[]
  DeadlineForGrab?: string
}

/** What the details of all generations tell alike. */
export interface TrainOrderFacts {
  TrainList?: OrderTrain[]
  /** For collecting the tickets. */
  TicketNo?: string
  BookingProcessType?: number
  CreateTime?: string
  SystemTime?: string
  AccountTrain12306?: string
  /** The other leg of a journey that is booked as two orders. */
  OtherTrip?: { OrderSerialNo?: string, Tip?: string }
  /** So many minutes before departure a refund comes with a warning. */
  RefundTicketTime?: number
  RefundTicketTips?: string
  TrainGrabServiceInfo?: {
    TrainNoGrabInfo?: GrabChoices
    /** The levels of speed, from the slowest. */
    TicketGrabUpgradeInfo?: GrabPackage[]
    /** The level that the order has. */
    TicketGrabInfo?: { ProductId?: number }
  }
}

/** The lists are texts to be shown. */
export interface GrabTask {
  IsShowGrabTask: boolean
  /** 1 to 4 */
  GrabSpeedLevel?: number
  SpeedInfo?: string
  Deadline?: string
  DateList?: string
  TrainNoList?: string
  SeatClassNameList?: string
  PassengerNameList?: string
}

export interface TrainOrderInfo extends OrderFields, TrainOrderFacts {
  OrderStatus?: number
  IsGrabOrder?: boolean
  GrabTicketTask?: GrabTask
  /** The amount is the third. */
  Price?: string[]
  InsuranceNums?: { InsuranceTypeName: string, InsuranceNum: number }[]
  InsuranceList?: OrderInsurance[]
}

export interface TrainOrderData extends OrderData, TrainOrderFacts {
  OrderStatus: number
  IsNeedCountDown?: boolean
  IsTravelBussiness?: number | boolean
  IsGrabOrder?: boolean
  BookingErrorType?: number
  ParentOrderSerialNo?: string | number
}

export interface TrainOrderStatus extends Envelope {
  StatusCode: number | string
  CreateTime: string
  SystemTime: string
  /** Above 0 while the railway wants something of the booker. */
  BookingErrorType?: number
}

/** While `occupying`, the seats are being asked or grabbed for. */
export const trainOrderStatuses = { occupying: 4 }

/** The types of a train order's own buttons. */
export const trainOrderActionTypes = { CancelTicketGrabbing: 801, Relogin: 802, SMSVerification: 803, Face: 804 }

export const trainOrderInfo = query<OrderDetailParams, Reply<TrainOrderData>>('b2b', 'TrainTicket/GetTrainOrderInfo', 'POST')
export const GetTrainOrderDetailV2 = query<{ SerialNo: string }, TrainOrderInfo>('b2b', 'TrainTicket/GetTrainOrderDetailV2')
export const GetTrainOrderStatus = query<{ SerialNo: string }, TrainOrderStatus>('b2b', 'TrainTicket/GetTrainOrderStatus')
export const CancelTrainOrder = orderCommand<{ OrderSerialNo: string }, Envelope>('b2b', 'TrainTicket/CancelTrainOrder')
export const CancelGrabOrder = orderCommand<{ SerialNo: string }, Envelope>('b2b', 'TrainTicket/CancelGrabOrder')
/** The faster level holds once it has been paid. */
export const UpgradeGrabOrder = orderCommand<{ SerialNo: string, ProductId: number }, Envelope>('b2b', 'TrainTicket/UpgradeGrabOrder')
/** `ConfirmType` 1 takes the seat that is held, 0 lets it go. */
export const ProcessBookSeatConfirm
  = orderCommand<{ SerialNo: string, ConfirmType: 0 | 1 }, Envelope>('b2b', 'TrainTicket/ProcessBookSeatConfirm')
