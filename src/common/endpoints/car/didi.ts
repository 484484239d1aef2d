import { command, type Envelope, errand, type NoParams, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { DidiRegulation } from './prices'

export interface DidiAddressInfo {
  StartCityCode?: string
  StartCityId?: string
  StartAddress?: string
  StartLongitude?: number
  StartLatitude?: number
  StartAOIType?: number
  EndCityCode?: string
  EndCityId?: string
  EndAddress?: string
  EndLongitude?: number
  EndLatitude?: number
  EndAOIType?: number
}

export interface ApprovalSyncParams {
  RegulationId?: string
  ExternalBusinessOrderIds?: string[]
  UseTime?: string
  UserType?: number
  OrderSerialNoFromDoVa?: string
  AddressInfo?: DidiAddressInfo
}

/** What a travel application allows in one city. */
export interface RuleGroup {
  CityName: string
  RuleList?: { RuleId: string, RuleName: string }[]
}

export const FetchTicekt = query<{ OrderSerialNo?: string }, Reply<{ WebAppEntryUrl?: string }>>('car', 'api/didi/FetchTicekt')
export const DecryDidiData = query<
  { client_id: string, data_encode: string },
  Reply<{ OrderSerialNo?: string } | undefined>
>('car', 'api/didi/DecryDidiData')

export const QueryDidiRegulations = query<
  NoParams,
  Reply<{ RegulationList?: DidiRegulation[] } | undefined>
>('car', 'api/didi/QueryDidiRegulations')
export const SyncApprovalInfo = errand<
  ApprovalSyncParams,
  Reply<{ ApprovalId?: string, RuleGroups?: RuleGroup[] } | undefined>
>('car', 'api/didi/SyncApprovalInfo', 'POST')
export const RePushDidiMember = command<NoParams, Envelope>('car', 'api/didi/RePushDidiMember', 'POST')

export const ValidTravelStandard = query<Untold, UntoldReply>('car', 'api/didi/ValidTravelStandard')
