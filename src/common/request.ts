import { currentPage, navigateTo } from '@/kit/page'
import { configuredIds, isSpecialPlat, platformOf } from './addresses'
import { inChannel } from './channels'
import { type Endpoint, type Envelope, GetResultState, somethingFailed, wordOf } from './endpoint'
import { Toast } from './feedback'
import { type CallKind, type Fields, type Identity, type Outcome, send } from './sender'
import { GetSettings, isBusinessBooking, type Settings, version } from './settings'

export { type Endpoint, type Envelope, GetResultState, type NewReply, type Reply } from './endpoint'

/** What a reply is not: an error of the program, or of the browser, whose words are not for the user. */
const isError = (value: unknown) => typeof value === 'object' && value !== null && Object.getPrototypeOf(value) !== Object.prototype

/**
 * What to say of a refusal, which may give no reason: empty only where there is none, or the user already knows. An error is reported,
 * and gives a general text.
 */
export function messageOf(reply: unknown, otherwise?: string) {
  if (isError(reply)) {
    console.error(reply)
    return somethingFailed
  }
  return reply ? wordOf(reply, otherwise) : ''
}

const loginPage = 'pages/loginAndRegister/login/login'
function openLogin() {
  if (currentPage()?.route !== loginPage) navigateTo(`/${loginPage}`)
}

/** Within another platform's app, which has no login page. */
export const signInOver = '登录已失效，请关闭后重新进入'

// ---- identity, by kind of call

/** Fields that `ask` and `$request` add: the purpose of the booking and what the record knows of the phone. */
function addPurpose(fields: Fields, settings: Settings) {
  if (!fields.IsTravelBussiness && fields.IsTravelBussiness !== 0) fields.IsTravelBussiness = Number(isBusinessBooking(settings))
  if (inChannel('alwaysPrivate', settings.RefId)) fields.IsTravelBussiness = 0
  fields.MemberMac = settings.MemberMac
  fields.PhoneType = settings.PhoneType
}

/** The stored member, unless the fields name one themselves. */
function storedMember(fields: Fields, { MemberInfo: stored }: Settings): Identity {
  return !fields.MemberId && !fields.Token && stored?.MemberId ? { MemberId: stored.MemberId, Token: stored.Token ?? '' } : {}
}

const postKind: CallKind = {
  identify(fields, settings) {
    Object.assign(fields, storedMember(fields, settings))
    fields.PlatId ||= platformOf(settings)
    fields.RefId ||= settings.RefId || configuredIds().refId || '0'
    addPurpose(fields, settings)
    fields.Version = version
    const { MemberId, Token, RefId } = fields
    return { body: fields, headers: { MemberId, Token, PlatId: platformOf(settings), RefId } }
  },
  method: () => 'POST',
  hasRequestId: true,
  endSession: reply => isSpecialPlat() ? Toast(reply.Msg || signInOver) : openLogin(),
}

/** Also on a page to which a link has lent its identity. */
const memberKind: CallKind = {
  ...postKind,
  identify: (fields, settings) => postKind.identify(fields, GetSettings().MemberInfo?.MemberId ? GetSettings() : settings),
}

const requestKind: CallKind = {
  identify(fields, settings) {
    const { MemberId, Token } = settings.MemberInfo ?? {}
    if (!MemberId || !Token) return undefined
    const identity = {
      MemberId,
      Token,
      PlatId: fields.PlatId || platformOf(settings),
      RefId: settings.RefId || configuredIds().refId || '0',
      Version: version,
    }
    return { body: { ...fields, ...identity }, headers: identity }
  },
  method: endpoint => endpoint.method ?? 'POST',
  hasRequestId: false,
  endSession: postKind.endSession,
}

const promiseKind: CallKind = {
  identify(fields, settings) {
    const identity: Identity = {
      ...storedMember(fields, settings),
      PlatId: fields.PlatId || platformOf(settings),
      RefId: fields.RefId || settings.RefId || configuredIds().refId || '0',
      Version: version,
    }
    addPurpose(fields, settings)
    return { body: { ...fields, ...identity }, headers: { MemberId: fields.MemberId, Token: fields.Token, ...identity } }
  },
  method: endpoint => endpoint.method ?? 'POST',
  hasRequestId: true,
  endSession: openLogin,
}

// ---- the ways to call the service

/** Resolves with any reply, or undefined without one or after a session end; always sent as POST. */
export async function ask<Params extends object, Answer extends Envelope>(
  endpoint: Endpoint<Params, Answer>,
  params: Params,
  kind = postKind,
): Promise<Answer | undefined> {
  const outcome = await send(kind, endpoint, params, false)
  return typeof outcome === 'string' || outcome.isSessionEnd ? undefined : outcome.reply as Answer
}

/** Like `ask`, but always for whoever is signed in: undefined if that is somebody else when the reply comes. */
export async function askForMember<Params extends object, Answer extends Envelope>(
  endpoint: Endpoint<Params, Answer>,
  params: Params,
): Promise<Answer | undefined> {
  const signedIn = () => GetSettings().MemberInfo?.MemberId
  const member = signedIn()
  const reply = await ask(endpoint, params, memberKind)
  return signedIn() === member ? reply : undefined
}

/** Why a call ended without a reply: `null` when none came, `undefined` when the user already knows or need not know. */
const silence = (outcome: Outcome) => (outcome === 'noReply' ? null : undefined)

interface RequestOptions<Params extends object, Answer extends Envelope> {
  apiName: Endpoint<Params, Answer>
  params?: Params
  /** Appended to the address. */
  id?: number | string
  /** A newer request to the same address aborts a query unless `notNeedAbort` is set; it never aborts a command. */
  config?: { notNeedAbort?: boolean }
}

/** Resolves with a successful reply and rejects with any other; with nothing when there is none. */
export async function $request<Params extends object, Answer extends Envelope>(
  { apiName, params, id, config }: RequestOptions<Params, Answer>,
): Promise<Answer> {
  const outcome = await send(promiseKind, apiName, params ?? {}, !config?.notNeedAbort, id)
  if (typeof outcome === 'string') throw silence(outcome)
  const { reply } = outcome
  if (reply && typeof reply === 'object') reply.code ||= reply.Code
  if (!GetResultState(reply)) throw reply
  return reply as Answer
}

interface ApiOptions<Params extends object, Answer extends Envelope> {
  apiName: Endpoint<Params, Answer>
  params?: Params
}

/** Resolves with every reply; rejects with nothing when there is none, nobody is signed in or the session has ended. */
export async function $api<Params extends object, Answer extends Envelope>(
  { apiName, params }: ApiOptions<Params, Answer>,
): Promise<Answer> {
  const outcome = await send(requestKind, apiName, params ?? {}, false)
  if (typeof outcome === 'string') throw silence(outcome)
  if (outcome.isSessionEnd) throw undefined
  return outcome.reply as Answer
}

/** As `ask` and `$api`, told by callbacks. Neither comes when the session or the network has ended: the user hears of that by himself. */
type Told = <Params extends object, Answer extends Envelope>(
  endpoint: Endpoint<Params, Answer>,
  fields: Params,
  onReply?: (reply: Answer) => unknown,
  onFailure?: () => unknown,
  /** What a page waits for covers it by itself. */
  keepsLoading?: boolean,
  unused?: unknown,
  /** By a later call to the same address. */
  isCancellable?: boolean,
) => void

/** @__NO_SIDE_EFFECTS__ */
const told = (kind: CallKind): Told => (endpoint, fields, onReply, onFailure, _keepsLoading, _unused, isCancellable = false) => {
  void send(kind, endpoint, fields, isCancellable).then((outcome) => {
    if (outcome === 'noReply' || outcome === 'givenUp') onFailure?.()
    else if (typeof outcome === 'object' && !outcome.isSessionEnd) onReply?.(outcome.reply as never)
  })
}
export const Post = told(postKind)
export const request = told(requestKind)
