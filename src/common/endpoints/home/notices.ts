import { type Envelope, query, type Reply } from '../../endpoint'

export interface Banner {
  BannerId: number
  /** The picture. */
  BannerUrl: string
  /** What it opens: a web address or one of the app's own. */
  RecUrl?: string
  BannerName?: string
  IsShow?: boolean
  /** "huazhubanner_company" invites the enterprise to sign with Huazhu; the tip says why this member cannot. */
  Type?: string
  IsCanOperation?: boolean
  BannerTip?: string
}

export const GetBannerList = query<{ AgentPlatId?: string | number }, Envelope & { Result?: Banner[] }>('b2b', 'Common/GetBannerList')

export interface PublicMessage {
  /** Newer messages have greater ones. */
  MsgId: number
  MsgTitle?: string
  MsgContent: string
}

/** The newest first. */
export const GetPublicMessages = query<
  { ProductType: number },
  Reply<{ PublicMessages?: PublicMessage[] }>
>('common', 'api/PublicMessage/GetPublicMessages')

export interface CityPolicy {
  CityName: string
  /** 1 low, 2 middle, 3 high */
  RiskLevel: number
  RiskLevelDesc: string
  ModifyDate?: string
  /** `content` is markup. */
  policyInfos?: { title: string, content?: string }[]
}

/** `StationType`: 1 the departure, 3 the arrival. */
export const QueryEpidemicPolicyByCity = query<
  { cityInfos: { productEnum: number, StationType: number, StationCode?: string }[] },
  Reply<{ CityPolicyInfos?: CityPolicy[] }>
>('common', 'api/publicConfigure/QueryEpidemicPolicyByCity')
