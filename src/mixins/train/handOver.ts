import { choice, gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import type { TicketHolder } from '@/common/endpoints/train/changeAndRefund'
import type { TrainRequest } from '@/common/endpoints/train/bookingTypes'
import type { Train, TransferRoute } from '@/common/endpoints/train/search'
import type { Ticket, TicketListParams, TrainNoInfo, TransferFacts } from '@/common/endpoints/train/tickets'
import type { DisplayTimes } from './display'
import type { GrabSeat } from './order/seatGroups'
import { initTrainInfo, type TrainHead } from './order/trains'

export const trainListPage = '/pages/product3.0/train/list'
export const trainOrderForm = '/pages/product3.0/train/writeOrder/writeOrder'

/** A train, or a leg, that an order form books. An often used train comes without a seat. */
export interface BookedLeg extends TrainRequest {
  /** The day, mostly with the time. */
  DepDate: string
}

/** What the head of the order form shows until its own reply has come. */
export type TrainDetailEntity = Partial<Omit<TrainNoInfo, 'TrainNo'> & DisplayTimes> & {
  TrainNo?: string | number
  seatName: string
  price: number | string
}

/** What the route block needs of a leg. */
export type RouteLeg = Pick<
  Train,
  'TrainNo' | 'DepartTime' | 'ArriveTime' | 'LastTime' | `${'Depart' | 'Arrive'}Station${'Code' | 'Name'}`
> & Partial<Pick<Train, 'DepCityName' | 'ArrCityName'>>

export interface TrainRouteInfo extends Partial<Pick<TransferFacts, 'IsSameTransfer' | 'TransferTypeStr' | 'TransferType'>> {
  transferInfo: TransferFacts['TransferInfo']
  totalTime: string
  routeList: RouteLeg[]
}

/** A train whose tickets a page lists, as the list of trains has shown it. */
export const openedTrain = gift<Train>('train')
export const openedTransfer = gift<TransferRoute>('transfer')
/** Of a train's own page: its number, since an order form names the train by that, and lists and links by the railway's id. */
export const shownTrainNo = 'shownTrainNo'
/** For that page, from the order form that it has led to: there the train was booked for this day. */
export const rebookedTrain = choice<TicketListParams>('rebookedTrain')

/** For the page of tickets that has led to an order form, which could not book one of them. */
export const outdatedTickets = choice<true>('outdatedTickets')

/** For the list that has led to a page of tickets: there another day was chosen, or the transfer was gone. */
export const outdatedList = choice<'day' | 'transfers'>('outdatedList')

/** What an order form is opened for. */
export interface BookedTrain {
  /** The direct train, or the two legs of a transfer. */
  legs: [BookedLeg, ...BookedLeg[]]
  /** What shows of each leg until the form's own reply has come. */
  heads: TrainHead[]
  /** Of a train that is to be grabbed: all its classes. */
  seats?: GrabSeat[]
  is12306Account?: boolean
  IsChangeRebuy?: boolean | number
  /** Why it is booked over the standard, when that was asked before the form. */
  Resonid?: number
  Reson?: string
}
export const bookedTrain = gift<BookedTrain>('bookedTrain')

/** Which of a change's approvals are needed. */
export interface ChangeApprovalFlags {
  IsUseZorvelApproval?: boolean
  BookOverIsNeedApprovalFlow?: boolean
  BookNotOverIsNeedApprovalFlow?: boolean
}

/** The train and the seat to which a ticket is to be changed. */
export interface NewTicket extends ChangeApprovalFlags {
  SeatCode: string
  DepCode: string
  ArrCode: string
  DepDate: string
  TrainId: string
}

interface ChangeStation {
  Code?: string
  /** Names; empty or "不限" for any in the city. */
  Station?: string[]
}

/** The change of a ticket, from the choice of its day to the application. */
export interface TrainChange {
  OrderSerialNo?: string
  PassengerIds?: TicketHolder['Id'][]
  /** What the list searches for. */
  DepartStation?: ChangeStation
  ArriveStation?: ChangeStation
  DepartTime?: string
  newTicket?: NewTicket
  /** For breaking the standard, where an older page has asked for it. */
  Resonid?: string | number
  Reson?: string
}
export const trainChange = gift<TrainChange>('trainChange')

/** The ticket mode that books with the member's own rail account, as every grab does. */
export const ownAccount = 1

const accountFor = (TicketModel?: number) =>
  ({ is12306Account: TicketModel === ownAccount, IsChangeRebuy: false })

export interface TicketChoice {
  request: TicketListParams
  train: TrainHead
  seat: Ticket
  TicketModel?: number
  orderNo?: string
}

/** A direct train's ticket for an order form, which begins empty. */
export function directTicket({ request, train, seat, TicketModel, orderNo = '' }: TicketChoice): BookedTrain {
  const { SeatCode, SeatName, Price } = seat
  const { ArriveStationCode: ArrCode, DepartStationCode: DepCode, DepartDate: DepDate, TrainId } = request
  return {
    legs: [{ ArrCode, DepCode, DepDate, SeatCode, SeatName, TrainId, TicketModel, RepairOrderSerialNo: orderNo }],
    heads: [{ ...train, seatName: SeatName, price: Price }],
    ...accountFor(TicketModel),
  }
}

export function transferTickets(legs: { train: TrainNoInfo, seat: Ticket }[], TicketModel: number): BookedTrain {
  const [first, ...others] = legs.map(({ train, seat: { SeatCode, SeatName } }): BookedLeg => ({
    ArrCode: train.ArriveStationCode,
    DepCode: train.DepartStationCode,
    DepDate: train.DepartTime,
    SeatCode,
    SeatName,
    TrainId: train.TrainId,
    TicketModel,
  }))
  const heads = legs.map(({ train, seat }) => initTrainInfo({ ...train, SeatMsg: seat.SeatName, SalesPrice: seat.Price }))
  return { legs: [first!, ...others], heads, ...accountFor(TicketModel) }
}

export const toChangeApplication = (change: TrainChange) =>
  trainChange.give(change, () => navigateTo('/pages/order3.0/train/modifyInfo/index'))
