// What every call to the service goes through: the network check, requests under way, headers, the end of a session.

import { sendHttp } from '@/kit/http'
import { currentPage, navigateTo } from '@/kit/page'
import { phone } from '@/kit/phone'
import { getLoadBalancingApiUrl } from './addresses'
import { type Endpoint, type Envelope, GetResultState, isAnswer } from './endpoint'
import { globalData } from './globalData'
import { endLoan, identityOf, isLinkOver } from './members/lender'
import { loan } from './members/loan'
import { setCustomerNull } from './members/member'
import { isSigningOn, sessions } from './members/sessions'
import { followCommand, noteCommand } from './orderNews'
import { GetSettings, isTabOver, type Settings } from './settings'
import { getUUId } from './utils/text'

interface PendingRequest {
  requesturl: string
  /** A later request to the same address may cancel this one. */
  needAbort: boolean
  requestTask?: { abort(): void }
  isGivenUp?: boolean
}
export const apiRequestList: PendingRequest[] = []

export const network = {
  /** The last answer was "no network". */
  isNoNet: false,
  /** The network-error page is open, and no network has been found since. */
  isInNoNetPage: false,
}

export async function hasNet() {
  try {
    network.isNoNet = await phone.networkType() === 'none'
  }
  catch {
    network.isNoNet = true
    console.warn('没有网络')
  }
  if (!network.isNoNet) network.isInNoNetPage = false
}

/** Cancels an earlier request to the same address if that one allows it. */
export function checkPostParam({ requesturl }: PendingRequest) {
  const earlier = apiRequestList.find(pending => pending.requesturl === requesturl)
  if (!earlier?.needAbort) return
  earlier.isGivenUp = true
  earlier.requestTask?.abort()
  deletePostParam(earlier)
}

export function deletePostParam(record: PendingRequest) {
  const index = apiRequestList.indexOf(record)
  if (index >= 0) apiRequestList.splice(index, 1)
}

export type Fields = Record<string, unknown>
type Descriptor = Omit<Endpoint, 'types'>
export interface Identity {
  MemberId?: unknown
  Token?: unknown
  PlatId?: unknown
  RefId?: unknown
  Version?: unknown
}

/** What tells the kinds of call apart: see request.ts. */
export interface CallKind {
  /** Builds the body and the member's header fields; returns nothing when nobody is signed in. */
  identify(fields: Fields, settings: Settings): { body: Fields, headers: Identity } | undefined
  method(endpoint: Descriptor): string
  hasRequestId: boolean
  endSession(reply: Envelope): void
}

export type Outcome = { reply: Envelope, isSessionEnd: boolean } | 'noReply' | 'givenUp' | 'noNetwork' | 'noMember'

/** What a member has begun ends with his session: whoever signs in next must not go on with it. */
export async function send(...call: Parameters<typeof exchange>): Promise<Outcome> {
  const { MemberInfo } = GetSettings()
  const begun = sessions.ended
  const isOver = () => isTabOver() || (!!MemberInfo?.MemberId && begun !== sessions.ended && !!GetSettings().MemberInfo?.MemberId)
  const outcome = isOver() ? undefined : await exchange(...call)
  return outcome && !isOver() ? outcome : new Promise(() => {})
}

/** The record as the page on top sends it, which may work for somebody who is not signed in. */
function sentSettings({ isCommand }: Descriptor): Settings {
  const settings = GetSettings()
  const MemberInfo = identityOf(isCommand)
  return MemberInfo ? { ...settings, MemberInfo } : settings
}

/** The end of another identity's session, such as a pay link's, is not the end of his. */
function isMembers(token: unknown) {
  const { MemberInfo, Customers = [] } = GetSettings()
  return !MemberInfo?.Token || [MemberInfo, ...Customers].some(({ Token }) => Token === token)
}

/** `intervalTimer` among the fields is the caller's polling timer; it is stopped when the session ends. */
async function exchange(
  kind: CallKind,
  endpoint: Descriptor,
  params: object,
  needAbort: boolean,
  id?: number | string,
): Promise<Outcome> {
  const netAnswer = hasNet()
  const settings = sentSettings(endpoint)
  const requesturl = getLoadBalancingApiUrl(endpoint.module, endpoint.address) + (id ? `/${id}` : '')
  const pending: PendingRequest = { requesturl, needAbort: needAbort && !endpoint.isCommand }
  checkPostParam(pending)
  const { intervalTimer, ...fields } = params as Fields & { intervalTimer?: number }
  const identified = kind.identify(fields, settings)
  if (!identified) return 'noMember'

  if (network.isNoNet && !network.isInNoNetPage) {
    await netAnswer
    if (network.isNoNet) {
      openNetworkError()
      return 'noNetwork'
    }
  }

  globalData.sessionId ||= getUUId()
  const method = kind.method(endpoint).toUpperCase() as 'GET' | 'POST'
  const { body, headers } = identified
  // URLs end up in logs, so keep the token out of them; the headers carry it anyway.
  if (method === 'GET') delete body.Token
  const running = sendHttp({
    url: requesturl,
    method,
    // An array body cannot hold the member's fields; only the headers carry them.
    data: Array.isArray(params) ? params as unknown as Fields : body,
    headers: {
      'Content-Type': 'application/json',
      'sessionId': globalData.sessionId,
      'ikey': settings.EnterpriseKey ?? '',
      ...(kind.hasRequestId && { reqId: getUUId() }),
      ...asHeaders(headers),
    },
    isAnswer,
  })
  const sender = currentPage()
  pending.requestTask = running
  apiRequestList.push(pending)
  followCommand(endpoint, running.reply)
  try {
    const reply = await running.reply as Fields & Envelope
    if (pending.isGivenUp) return 'givenUp'
    const isRefused = ['8000', '8001'].includes(reply.code || reply.Code || '')
    if (isRefused && headers.Token && headers.Token === loan?.lender.Token) endLoan(true)
    else if (isLinkOver() && !endpoint.isCommand && !GetResultState(reply)) Object.assign(reply, { Msg: '支付链接已失效，请重新打开' })
    const isSessionEnd = isRefused && isMembers(headers.Token)
    if (isSessionEnd) {
      const isSigningIn = isSigningOn()
      setCustomerNull({ isSigningIn })
      clearInterval(intervalTimer)
      if (!isSigningIn) kind.endSession(reply)
    }
    noteCommand(endpoint, sender, reply)
    return { reply, isSessionEnd }
  }
  catch {
    if (pending.isGivenUp) return 'givenUp'
    noteCommand(endpoint, sender)
    return 'noReply'
  }
  finally {
    deletePostParam(pending)
  }
}

function asHeaders(identity: Identity) {
  return Object.fromEntries(Object.entries(identity).map(([name, value]) => [name, encodeHeader(value)]))
}
/** Header values are bytes; ids and tokens are plain anyway. */
const encodeHeader = (value: unknown) => String(value ?? '').replace(/[^\x20-\x7E]/g, encodeURIComponent)

function openNetworkError() {
  if (network.isInNoNetPage) return
  network.isInNoNetPage = true
  navigateTo('/components/netError')
}
