import { type Envelope, type NoParams, query, untyped } from '../../endpoint'

/** How the member's train tickets are bought. */
export interface RailAccountReply extends Envelope {
  AccountNo?: string
  TicketModeType?: number
  IsChangeRebuy?: boolean
}

export const Validate12306TravelerLogin = query<NoParams, RailAccountReply>('b2b', 'Customer/Validate12306TravelerLogin')
export const ValidateLastTrainOrderUserType = query<
  NoParams,
  RailAccountReply
>('b2b', 'TrainTicket/ValidateLastTrainOrderUserType', 'POST')

export const Train12306TravelerLogin = untyped('b2b', 'Customer/Train12306TravelerLogin')
export const Get12306PassengerList = untyped('b2b', 'Customer/Get12306PassengerList')
export const Maintain12306Passenger = untyped('b2b', 'Customer/Maintain12306Passenger')
export const Get12306PassengerInfo = untyped('b2b', 'Customer/Get12306PassengerInfo')
export const GetTravelerVerifyResult = untyped('b2b', 'Customer/GetTravelerVerifyResult')
export const Get12306AccountList = untyped('b2b', 'Customer/Get12306AccountList')
export const Check12306Passenger = untyped('b2b', 'Customer/Check12306Passenger')
