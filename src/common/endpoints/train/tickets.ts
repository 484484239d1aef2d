import { type Envelope, query } from '../../endpoint'
import type { Train, TransferRoute } from './search'

/** The product ids of the grab packages, from the slowest. */
export const grabTicketSpeedIds = { SLOW: 15789, FAST: 15791, HIGH: 15792, TOP: 15793, LIGHT: 15794 }

/** One train on one day. */
export interface TicketListParams {
  TrainId: string
  DepartStationCode: string
  ArriveStationCode: string
  /** The day, with or without the time. */
  DepartDate: string
}

export interface TrainNoInfo extends Omit<Train, 'TrainSign' | 'trainSeatList' | 'IsCommonlyUsed' | 'IsShortestTime'> {
  /** When the sale begins, if it has not yet. */
  SaleDateTime?: string
  /** 1: yes */
  IsCommonlyUsed?: number | boolean
  /** Weekdays, despite the names. */
  DepartDate?: string
  ArriveDate?: string
}

/** A way of buying a ticket. */
export interface TicketMode {
  /** 1 with the member's own 12306 account, 3 by the travel service */
  Type: number
  Title: string
  /** A name in braces stands for that field of the ticket, as a price. */
  Desc: string
  /** The extra charge, and what it is for: "/张". */
  ExtPrice?: number
  Unit?: string
  /** The same charge, as the second generation reads it. */
  Cost?: number
  /** 1: recommended, by the ticket's `Label`; 2: it has a tip. */
  Action?: number
  CouponRuleShow?: string
  CouponTips?: string
  BonusPointsAmount?: number
}

/** A class of seats on one train. */
export interface Ticket {
  SeatCode: string
  SeatName: string
  Price: number
  /** Of the dearest berth; a grab is charged this. */
  MaxPrice: number
  TicketCount: number
  TicketDesc: string
  /** On the button that grabs it, and on a recommended mode. */
  Label?: string
  /** The price in points. */
  BonusPointsUseAmount?: number
  /** Sold out, but it can be grabbed. */
  IsGrabed?: boolean
  /** Whether the member's company lets him grab it, and why not. */
  IsCanGrabed?: boolean
  GrabedTips?: string
  TicketModes?: TicketMode[]
}

export interface GrabPackage {
  ProductId: number
  Title: string
  Price: number
  PriceFormat: string
  Tip: string
  IsSelfPay?: boolean
  /** It comes with benefits: `Desc` heads them, `Note` lists them between commas. */
  Benefits?: boolean
  Desc?: string
  Note?: string
}

export interface TrainDetailInfo {
  /** Absent when the train no longer runs on that day. */
  TrainNoInfo?: TrainNoInfo
  TicketList?: Ticket[]
  /** From the slowest. */
  IncrementInfos?: GrabPackage[]
}

export interface TransferLeg {
  /** From 1. */
  SegmentIndex: number
  TrainNoInfo: TrainNoInfo
  TicketList?: Ticket[]
}

/** What a journey says of its change of trains. */
export type TransferFacts = Pick<TransferRoute, 'TransferInfo' | 'TotalTime' | 'IsSameTransfer' | 'TransferTypeStr' | 'TransferType'>

export interface TransferTickets extends TransferFacts {
  TrainSegmentList?: TransferLeg[]
  /** Notes on the purchase. */
  Tips?: string[]
}

/** `pageType` 3: for the change of a ticket. `PageType` 1: from the order form. */
export const GetTrainDetail = query<
  TicketListParams & { pageType?: number, PageType?: number, IsUseDownSleeperPrice?: boolean },
  Envelope & { TrainDetailInfo: TrainDetailInfo }
>('b2b', 'TrainTicket/GetTrainDetail')

export const SearchTransferTrainTicket = query<
  { Segments: (TicketListParams & { SegmentIndex: number })[] },
  Envelope & TransferTickets
>('b2b', 'TrainTicket/SearchTransferTrainTicket')
