import { isSameId } from '@/common/endpoint'
import type { ApplicationsParams, TravelApplication } from '@/common/endpoints/applications/applications'
import { GetResultState, type Reply } from '@/common/request'

/** ms for which a form waits, since an order can go out without the answer. */
const patience = 5000

/**
 * Which of those that a form brings back it can't book under any more: used up or revoked since, or unfit for its trip. Unknown when the
 * service gives no list in time. `mayDiffer`: they need not fit.
 */
export async function goneAmong(
  chosen: TravelApplication[],
  trip: ApplicationsParams,
  mayDiffer: boolean,
  ask: (params: ApplicationsParams) => Promise<Reply<{ ProcessInstanceList?: TravelApplication[] }> | null | undefined>,
): Promise<string[] | undefined> {
  if (!chosen.length) return []
  const ExternalIdList = chosen.map(({ ProcessInstanceId }) => ProcessInstanceId)
  const people = chosen.flatMap(({ TravelPassengers }) => TravelPassengers?.flatMap(({ CustomerId }) => CustomerId || []) ?? [])
  const reply = await Promise.race([
    ask({ ...trip, PassengerMemberIdList: [...new Set(people)], IsAll: false, ExternalIdList }),
    new Promise<undefined>(resolve => setTimeout(resolve, patience)),
  ])
  if (!GetResultState(reply)) return
  const left = (reply?.Data?.ProcessInstanceList ?? []).filter(({ IsMatchTravel }) => IsMatchTravel || mayDiffer)
  return ExternalIdList.filter(id => !left.some(({ ProcessInstanceId }) => isSameId(ProcessInstanceId, id)))
}
