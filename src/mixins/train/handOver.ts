import { navigateTo } from '@/kit/page'
import type { Train } from '@/common/endpoints/train/search'
import type { Ticket, TicketListParams, TrainNoInfo, TransferFacts } from '@/common/endpoints/train/tickets'
import { globalData } from '@/common/globalData'
import { changeSettings } from '@/common/settings'
import { useIndexTrainStore } from '@/common/store/indexTrain'
import type { DisplayTimes } from './display'

export const trainListPage = '/pages/product3.0/train/list'
export const trainOrderForm = '/pages/product3.0/train/writeOrder/writeOrder'

/** The train, or the leg, that the order form books. An often used train comes without a seat. */
export interface TrainParams {
  DepCode?: string
  ArrCode?: string
  /** The day, mostly with the time. */
  DepDate: string
  TrainId?: string | number
  SeatCode?: string
  SeatName?: string
  /** The `Type` of the ticket mode. */
  TicketModel?: number
  /** The order whose missing leg this is. */
  RepairOrderSerialNo?: string
  /** Only of a leg. */
  SeatPrice?: number
  /** Only of an often used train. */
  IsTravelBussiness?: number
  departureCityName?: string
  arrivalCityName?: string
  /** Most travellers of one order. */
  MaxBookCount?: number
  /** Left by the page that asks why a seat is over the standard. */
  Resonid?: number
  Reson?: string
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
  ticketInfo?: TrainParams[]
}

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

/** The running change of a ticket; its other pages declare their fields beside their code. */
export interface ModifyTrainData {
  dataFo?: NewTicket
}

interface ChangeStation {
  Code?: string
  /** Names; empty or "不限" for any in the city. */
  Station?: string[]
}

declare module '@/common/settings' {
  interface Settings {
    /** What the list searches for when a ticket is changed. */
    TrainChangeListParam?: {
      DepartStation?: ChangeStation
      ArriveStation?: ChangeStation
      DepartTime?: string
      week?: string
      Title?: string
    }
    modifyTrainData?: ModifyTrainData
    /** The train whose tickets are listed. */
    trainTicketListParams?: Partial<TicketListParams>
    /** The order form could not book the ticket: the detail page is to load again. */
    needReloadTrainDetail?: boolean
    trainParams?: TrainParams
    /** The second leg. */
    trainTransferParams?: TrainParams
    trainPhone?: string
  }
}
declare module '@/common/globalData' {
  interface GlobalData {
    /** The train that was tapped last, for the head of its detail page. */
    trainNumberDetail?: Partial<TrainNoInfo>
    trainDetailEntity?: TrainDetailEntity
    trainRouteInfo?: TrainRouteInfo
    /** Another day was chosen on a detail page. */
    needReloadTrainList?: boolean
  }
}

/** The ticket mode that books with the member's own rail account, as every grab does. */
export const ownAccount = 1

const accountFor = (TicketModel?: number) =>
  ({ is12306Account: TicketModel === ownAccount, IsChangeRebuy: false, ExternalOrderTravelPassengers: [] })

export interface TicketChoice {
  request: TicketListParams
  train: Omit<TrainDetailEntity, 'seatName' | 'price'>
  seat: Ticket
  TicketModel?: number
  orderNo?: string
}

/** Leaves a direct train's ticket for an order form, which begins empty. */
export function setOrderParam({ request, train, seat: { SeatCode, SeatName, Price }, TicketModel, orderNo = '' }: TicketChoice) {
  const { ArriveStationCode: ArrCode, DepartStationCode: DepCode, DepartDate: DepDate, TrainId } = request
  changeSettings({
    selectedPassengerList: [],
    applyData: [],
    TravelImgList: [],
    costCenter: {},
    trainPhone: '',
    trainParams: { ArrCode, DepCode, DepDate, SeatCode, SeatName, TrainId, TicketModel, RepairOrderSerialNo: orderNo },
    ...accountFor(TicketModel),
  })
  // A list above or below may have been left on its other tab.
  useIndexTrainStore().trainIsTransfer = false
  globalData.trainDetailEntity = { ...train, seatName: SeatName, price: Price }
}

/** Leaves the tickets of both legs for an order form. */
export function setTransferParam(route: TrainRouteInfo, legs: { train: TrainNoInfo, seat: Ticket }[], TicketModel: number) {
  const ticketInfo = legs.map(({ train, seat }): TrainParams => ({
    ArrCode: train.ArriveStationCode,
    DepCode: train.DepartStationCode,
    DepDate: train.DepartTime,
    SeatCode: seat.SeatCode,
    SeatName: seat.SeatName,
    SeatPrice: seat.Price,
    TrainId: train.TrainId,
    TicketModel,
  }))
  changeSettings({ trainParams: ticketInfo[0], trainTransferParams: ticketInfo[1], ...accountFor(TicketModel) })
  useIndexTrainStore().trainIsTransfer = true
  globalData.trainRouteInfo = { ...route, ticketInfo }
}

/** Opens the application for a change with the new ticket. */
export function toChangeApplication(dataFo: NewTicket) {
  changeSettings(settings => void (settings.modifyTrainData = { ...settings.modifyTrainData, dataFo }))
  navigateTo('/pages/order3.0/train/modifyInfo/index')
}
