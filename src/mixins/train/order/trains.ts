import { asDay } from '@/common/calendar/date'
import type { CheckedTrain, OrderTrain, TicketHolder, TrainRequest } from '@/common/endpoints/train/bookingTypes'
import type { Train } from '@/common/endpoints/train/search'
import type { TrainNoInfo } from '@/common/endpoints/train/tickets'
import { pick } from '@/common/utils/pick'
import { displayTimes } from '../display'
import type { TrainDetailEntity } from '../handOver'

/** A train as the head of a form shows it. */
export type TrainHead = Partial<
  TrainDetailEntity & Pick<Train, 'TrainSign'> & Pick<OrderTrain, 'DepStation' | 'ArrStation' | 'MaxBookCount'>
>

export const initTrainInfo = (train: Partial<OrderTrain & TrainNoInfo>): TrainHead => ({
  ...train,
  ...displayTimes(train),
  DepartStationName: train.DepStation || train.DepartStationName,
  ArriveStationName: train.ArrStation || train.ArriveStationName,
  seatName: train.SeatMsg ?? '',
  price: train.SalesPrice ?? 0,
  DepartDate: asDay(train.DepartTime),
})

export const setTrainRequestParam = (ticket: TrainRequest): TrainRequest =>
  pick(ticket, ['ArrCode', 'DepCode', 'DepDate', 'SeatCode', 'TrainId', 'SeatName', 'TicketModel', 'RepairOrderSerialNo'])

export const setValidataParam = ({ SeatName, TrainId, DepDate, DepCode, ArrCode }: TrainRequest): CheckedTrain =>
  ({ SeatName, TrainNo: TrainId, DepartDate: DepDate, DepCode, ArrCode })

export const asTicketHolder = ({ Id, CustomerId, Name, IdentityType, IdentityNo }: TicketHolder): TicketHolder =>
  ({ Id, CustomerId: CustomerId ?? '', Name, IdentityType, IdentityNo })

/** "第2程", on a journey that has more than one. */
export const legName = (index: number, legCount: number) => legCount > 1 ? `第${index + 1}程` : ''
