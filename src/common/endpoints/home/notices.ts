import { type Envelope, query, untyped } from '../../endpoint'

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

export const GetPublicMessages = untyped('common', 'api/PublicMessage/GetPublicMessages')
export const QueryEpidemicPolicyByCity = untyped('common', 'api/publicConfigure/QueryEpidemicPolicyByCity')
