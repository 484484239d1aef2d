import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import { GetSettings } from '@/common/settings'
import { type ChosenFlight, chosenFieldOf } from '../handOver'

/** A cabin abroad, with the flight that it belongs to. */
export interface InternationalPlaneData extends FlightSeatListParams, Pick<ChosenFlight, 'PolicyId' | 'lineType' | 'Reson' | 'Resonid'> {}

declare module '@/common/settings' {
  interface Settings {
    internationalPlaneData?: InternationalPlaneData
    showInternationalPlaneTax?: boolean
  }
}

export const recommendedFieldOf = (lineType: number) => lineType === 2 ? 'backRecommendFlightInfo' : 'dcRecommendFlightInfo'

/** The cabin that is to be booked for a leg: the first choice, or the cheaper one that was taken in its place. */
export function takenFlight(lineType: number): ChosenFlight | undefined {
  const { [chosenFieldOf(lineType)]: chosen, [recommendedFieldOf(lineType)]: recommended } = GetSettings()
  return chosen && recommended?.FlightNo ? { ...chosen, ...recommended } : chosen
}
