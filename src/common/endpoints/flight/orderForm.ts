import { command, type Envelope, orderCommand, query } from '../../endpoint'
import type { LegParams } from './cabins'
import type { FirstLegOrder, FirstRoundTripOrder } from './firstForm'
import type {
  CreatedFlightOrder,
  LastFlightTraveller,
  OftenUsedParams,
  OneWayOrder,
  RoundTripOrder,
  SubmitInfo,
  SubmitInfoParams,
} from './orderFormTypes'

/** The code of a cabin that can no longer be booked. */
export const cabinGone = '2000'

export const GetFlightOrderSubmitInfo = query<SubmitInfoParams & LegParams, Envelope & SubmitInfo>('b2b', 'Flight/GetFlightOrderSubmitInfo')
export const GetFlightOrderSubmitForCommonlyUsed = query<
  OftenUsedParams,
  Envelope & SubmitInfo
>('b2b', 'Flight/GetFlightOrderSubmitForCommonlyUsed')
export const GetReturnFlightOrderSubmitInfo = query<
  SubmitInfoParams & { DepartParams: LegParams, BackParams: LegParams },
  Envelope & SubmitInfo
>('b2b', 'Flight/GetReturnFlightOrderSubmitInfo')

/** The departure city goes under `DstCity`, the arrival city under `OrgCity`. */
export const GetLastFlightOrderCustomer = query<
  { ExternalId?: string, IsInternational?: boolean, DstCity?: string, OrgCity?: string, TravelDate?: string },
  Envelope & { LastOrderCustomers?: LastFlightTraveller[] }
>('b2b', 'Flight/GetLastFlightOrderCustomer')

export const CreateFlightOrder = orderCommand<OneWayOrder | FirstLegOrder, Envelope & CreatedFlightOrder>('b2b', 'Flight/CreateFlightOrder')
export const CreateReturnFlightOrder = orderCommand<
  RoundTripOrder | FirstRoundTripOrder,
  Envelope & CreatedFlightOrder
>('b2b', 'Flight/CreateReturnFlightOrder')
export const AdditionalProductInfo = command<
  { OrderSerialNo: string, InsuranceIds: number[] },
  Envelope
>('b2b', 'Flight/AdditionalProductInfo')
