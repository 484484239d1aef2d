import { type Envelope, orderCommand, query } from '../../endpoint'
import type { FlightCheck, FlightCheckParams, LegParams } from './cabins'
import type { CreatedFlightOrder, OneWayOrder, RoundTripOrder, SubmitInfo, SubmitInfoParams } from './orderFormTypes'

// One way or there and back, `DepartParams.PolicyId` names the whole journey.
export const FIGetFlightOrderSubmitInfo = query<
  SubmitInfoParams & LegParams & { BackParams?: LegParams },
  Envelope & SubmitInfo
>('b2b', 'FlightInternational/FIGetFlightOrderSubmitInfo')
export const FIValidateFlightOrder = query<FlightCheckParams, Envelope & FlightCheck>('b2b', 'FlightInternational/FIValidateFlightOrder')
export const FICreateFlightOrder = orderCommand<
  OneWayOrder | RoundTripOrder,
  Envelope & CreatedFlightOrder
>('b2b', 'FlightInternational/FICreateFlightOrder')
