import type { FirstInfoAbroad } from '@/common/endpoints/flight/firstForm'
import type { FlightRules } from '@/common/endpoints/flight/rules'
import type { SegmentLegInfo } from '@/components/flight/v1/segmentLeg'
import { cabinAbroad } from '@/mixins/flight/handOver'
import type { TicketPassenger } from '@/mixins/orderForm/v1/tickets'

/** A ticket abroad as the form holds it. */
export const newTicket = () => ({
  cabin: cabinAbroad.take() ?? {},
  submitInfoData: undefined as FirstInfoAbroad | undefined,
  /** The way out and the way back. */
  segments: [] as SegmentLegInfo[],
  rules: undefined as FlightRules | undefined,
  rulesFailure: '',
  planeSelPassengerList: [] as TicketPassenger[],
  contactPhone: '',
  OtherReson: '',
})
export type Ticket = ReturnType<typeof newTicket>
