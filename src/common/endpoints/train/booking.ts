import { type Envelope, orderCommand, query } from '../../endpoint'
import type {
  CheckedTrain,
  CreatedTrainOrder,
  DirectRequest,
  LastTrainTraveller,
  RailCheck,
  SeatWish,
  StandardTerms,
  TicketHolder,
  TrainBookingInfo,
  TrainOrderTerms,
  TrainRequest,
  TrainVerdict,
  TransferRequest,
} from './bookingTypes'
import type { FirstOrderTerms } from './firstForm'

/** Refusals of an order after which its form is still of use. */
export const orderRefusals = { unverifiedPhone: '2010', correctable: '0009' }

export const standingSeatCode = 'noseat'

/** `DstCity` is the city of departure, and `OrgCity` that of arrival. */
export const GetLastTrainOrderCustomer = query<
  { ExternalId?: string, IsTravelBussiness?: number, DstCity?: string, OrgCity?: string, TravelDate?: string },
  Envelope & { LastOrderCustomers?: LastTrainTraveller[] }
>('b2b', 'TrainTicket/GetLastTrainOrderCustomer')

type BookingReply = Envelope & TrainBookingInfo
export const GetTrainOrderSubmit = query<DirectRequest, BookingReply>('b2b', 'TrainTicket/GetTrainOrderSubmit')
export const GetTrainTransferOrderSubmit = query<TransferRequest, BookingReply>('b2b', 'TrainTicket/GetTrainTransferOrderSubmit')
export const GetTrainOrderSubmitForCommonlyUsed = query<
  DirectRequest,
  BookingReply
>('b2b', 'TrainTicket/GetTrainOrderSubmitForCommonlyUsed', 'POST')

export const CheckTrainStandard = query<
  CheckedTrain & StandardTerms & { RepairOrderSerialNo?: string },
  Envelope & TrainVerdict
>('b2b', 'TrainTicket/CheckTrainStandard')
export const CheckTrainTransferStandard = query<
  StandardTerms & { TrainTransferList: CheckedTrain[] },
  Envelope & TrainVerdict
>('b2b', 'TrainTicket/CheckTrainTransferStandard')

export const Check12306Passenger = query<
  { SelectPassengers: TicketHolder[] },
  Envelope & { PassengerListResp?: { PassengerList?: RailCheck[] } }
>('b2b', 'Customer/Check12306Passenger')

export const CreateTrainOrder = orderCommand<
  DirectRequest & (TrainOrderTerms | FirstOrderTerms),
  Envelope & CreatedTrainOrder
>('b2b', 'TrainTicket/CreateTrainOrder')
export const CreateTrainTransferOrder = orderCommand<
  TrainOrderTerms & { TrainTransferList: (TrainRequest & SeatWish)[] },
  Envelope & CreatedTrainOrder
>('b2b', 'TrainTicket/CreateTrainTransferOrder')
