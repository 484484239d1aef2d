import { query, type Reply, untyped } from '../../endpoint'

export const FetchTicekt = query<{ OrderSerialNo?: string }, Reply<{ WebAppEntryUrl?: string }>>('car', 'api/didi/FetchTicekt')

export const DecryDidiData = untyped('car', 'api/didi/DecryDidiData')
export const ValidTravelStandard = untyped('car', 'api/didi/ValidTravelStandard')
export const QueryDidiRegulations = untyped('car', 'api/didi/QueryDidiRegulations')
export const SyncApprovalInfo = untyped('car', 'api/didi/SyncApprovalInfo', 'POST')
export const RePushDidiMember = untyped('car', 'api/didi/RePushDidiMember', 'POST')
