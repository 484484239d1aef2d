import { type Envelope, orderCommand, query } from '../../endpoint'
import type { ApprovalerInfos } from '../approval/flow'
import type { Reason } from '../orderForm/types'
import type { ChangeOutcome, ChangeTerms } from '../orders/changes'

export type PassengerId = string | number

export interface TicketHolder {
  Id: PassengerId
  Name: string
  IdentityTypeName?: string
  IdentityNo?: string
}

interface Timed {
  TrainNo: string
  DepartTime: string
  ArriveTime: string
  /** Weekdays, despite the names. */
  DepartDate?: string
  ArriveDate?: string
  LastTime?: string
}

export interface TicketedTrain extends Timed {
  DepartStationName: string
  ArriveStationName: string
}

export interface PricePart {
  Title: string
  Price: number
  SubDetail?: PricePart[]
}

export interface PriceParts {
  TotalPrice?: number
  Detail?: PricePart[]
}

export interface RefundInfo {
  /** 1: yes */
  IsMandatoryReason?: number
  TrainInfo: TicketedTrain
  Passenger: TicketHolder
  TrainRefundPriceDetail?: PriceParts
  RefundReasonInfos?: Reason[]
  RefundTips?: string
}

export const GetTrainRefundInfo = query<
  { SerialNo: string, PassengerId: PassengerId },
  Envelope & { RefundInfo: RefundInfo }
>('b2b', 'TrainTicket/GetTrainRefundInfo')

export const ApplyTrainOrderRefund = orderCommand<
  { OrderSerialNo: string, PassengerIdList: PassengerId[], RefundReason: string },
  Envelope & ChangeOutcome
>('b2b', 'TrainTicket/ApplyTrainOrderRefund')

interface Tickets {
  OrderSerialNo: string
  PassengerIds: PassengerId[]
}

export interface ChangeableTickets extends Envelope {
  TrainNoInfo: TicketedTrain & { Title?: string, DepartureCity: { Code: string }, ArrivalCity: { Code: string } }
  PassengerList?: TicketHolder[]
  ApiUpgradeVersion?: string | number
}

export const TrainGetChangePassengerInfo = query<Tickets, ChangeableTickets>('b2b', 'TrainTicket/GetChangePassengerInfo')

export const TrainValidateChangeable = query<
  Tickets & { DepartDateTime: string, ArrCode: string },
  Envelope & { IsChangeable?: boolean }
>('b2b', 'TrainTicket/ValidateChangeable')

/** The order, and the ticket that is wanted in its place. */
export interface ChangeWish {
  OrderSerialNo: string
  DepCode: string
  ArrCode: string
  SeatCode: string
  TrainId: string
  DepDate: string
  /** For breaking the standard, where an older page has asked for it. */
  ResonId?: string | number
  Reson?: string
  OtherReson: string
  OtherCostDepartments: string
}

export interface TrainChangePreview extends Envelope, ChangeTerms {
  TrainInfo?: Timed & { DepStation: string, ArrStation: string, DepartStationCode: string, ArriveStationCode: string }
  PassengerList?: (TicketHolder & { SeatMsg?: string, Price?: number })[]
  IsMandatoryReason?: number | boolean
  ChangeTips?: string[]
  TrainChangePriceDetail?: PriceParts
  ChangeReasonInfos?: Reason[]
  OverReasonInfos?: Reason[]
}

export const GetTrainOrderChange
  = query<ChangeWish & { PassengerList: PassengerId[] }, TrainChangePreview>('b2b', 'TrainTicket/GetTrainOrderChange')

interface ChangeApplication extends ChangeWish {
  ChangePassengerList: never[]
  ChangeReason: string
  ChangePassengerOverReasonList: { ChangePassengerId: PassengerId, OverReason: string }[]
  IsSelfPaid: boolean
  ApprovalerInfos?: ApprovalerInfos
}

export const ChangeTrainOrder = orderCommand<ChangeApplication, Envelope & ChangeOutcome>('b2b', 'TrainTicket/ChangeTrainOrder')
