import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import type { ChosenFlight } from '../handOver'

/** A cabin abroad, with the flight that it belongs to. */
export interface InternationalPlaneData extends FlightSeatListParams, Pick<ChosenFlight, 'PolicyId' | 'lineType' | 'Reson' | 'Resonid'> {}

declare module '@/common/settings' {
  interface Settings {
    internationalPlaneData?: InternationalPlaneData
    showInternationalPlaneTax?: boolean
  }
}
