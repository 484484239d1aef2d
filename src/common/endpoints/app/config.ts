import { type Envelope, errand, type NewReply, type NoParams, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { EnterpriseInfo } from '../../store/common'

/** The newest version of the app. */
export type VersionReply = Envelope & {
  Version?: string
  /** What is new, with commas between. */
  VersionInfo?: string
  /** The member must update. */
  IsForce?: boolean | number
  /** In the App Store. */
  AppId?: string
  /** The package for Android. */
  ApkAddress?: string
}

export interface PlatInfoParams {
  agentPlatId: number
  clientType: string
  hostUrl: string
  enterpriseId: number
}

export interface TrackedEvent {
  operationDesc: string
  /** 1 asks for more, 2 has opened it */
  operationType: number
  productType: number
}

export const GetSystemTime = query<NoParams, Envelope & { Now: string }>('b2b', 'Common/GetSystemTime')
/** The service reads the field in either spelling. */
export const GetPublicConfigValue = query<
  { Key: string } | { key: string },
  Envelope & { Value?: string }
>('b2b', 'Common/GetPublicConfigValue', 'POST')
export const GetPublicConfigure = query<NoParams, Reply<{ GrayGroupName?: string } | null>>('common', 'api/sysconfigs/GetPublicConfigure')
/** `type`: 5 Android, 6 iOS */
export const GetVersionInfo = query<
  { type: number, VersionType: string | number, RefId: number },
  VersionReply
>('b2b', 'Common/GetVersionInfo')
export const getPlatInfoApi = query<
  PlatInfoParams,
  NewReply<EnterpriseInfo | undefined>
>('norvant-m-api', 'agent-account/get-plat-info', 'POST')
export const GetServerPhone = query<NoParams, Envelope & { ServerPhone?: string }>('b2b', 'Order/GetServerPhone')
export const addEventTrackingApi = errand<TrackedEvent, Envelope>('norvant-m-api', 'event-tracking/add', 'POST')

/** `FutureCanBookDays`: on how many days, from today on, trains can be booked. */
export const GetCommonConfig = query<
  NoParams,
  Envelope & { FutureCanBookDays: number, SystemDate: string }
>('b2b', 'Common/GetCommonConfig')
export const GetJsApiConfig = query<
  { WebUrl: string, CorpId?: string },
  Envelope & { Result: { ApiId: number | string } }
>('b2b', 'oa/GetJsApiConfig')

export const GetSalerPhones = query<Untold, UntoldReply>('b2b', 'Common/GetSalerPhones')
