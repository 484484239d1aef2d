import type { Envelope } from '@/common/endpoint'
import { type FlightSeatListParams, GetSegmentsInfos, type TripInfo } from '@/common/endpoints/flight/cabins'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { answerMixin, leaveIfRefused } from '@/mixins/common/answer'

/** The flight whose cabins a page lists, as `shownOf` reads it from the reply. Without it there is nothing to book. */
export function openedTripMixin<Shown extends object>(
  flight: () => FlightSeatListParams | undefined,
  shownOf: (trip: TripInfo, back?: TripInfo) => Shown | undefined,
) {
  const trip = answerMixin(flight, async (params) => {
    const { Result, BackTripSegmentInfo } = succeeded(await ask(GetSegmentsInfos, params))
    return shownOf(Result, BackTripSegmentInfo) ?? Promise.reject({ Msg: '航班信息已失效，请重新查询' } satisfies Partial<Envelope>)
  }, { isOnDemand: true })
  leaveIfRefused(trip)
  return trip
}
