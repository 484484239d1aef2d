import { command, type Envelope, errand, type NewReply, query } from '../../endpoint'
import type { Account } from '../../settings'

/** A visitor of the WeChat official account. */
export interface OfficialAccountVisitor {
  appId?: string
  openId?: string
  /** Identifies the visit to the service. */
  code?: string
}

export interface BoundMember {
  enterpriseId: number
  enterpriseName: string
  memberId: string
  memberName: string
  token?: string
}

export const bindMemberApi = command<
  Omit<OfficialAccountVisitor, 'code'> & { thirdBindUsers: Account[] },
  Envelope
>('norvant-m-api', 'wechatMp/bindMember', 'POST')
export const unBindMemberApi = command<Omit<OfficialAccountVisitor, 'code'>, Envelope>('norvant-m-api', 'wechatMp/unBindMember', 'POST')
export const getMemberByCodeApi = query<
  { code: string },
  NewReply<OfficialAccountVisitor & { bindMemberList?: BoundMember[] }>
>('norvant-m-api', 'wechatMp/getMember-by-code', 'GET')
export const getMemberTokenApi = query<{ code: string }, NewReply<{ openId: string }>>('norvant-m-api', 'wechatMp/getMemberToken', 'GET')

/** Trades the token of a link for a fresh one. */
export const getWechatMpTokenApi = errand<
  { MemberId: string, Token?: string },
  NewReply<string>
>('norvant-m-api', 'wechatMp/getToken', 'POST')
