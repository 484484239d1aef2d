import { emitEvent } from '@/kit/events'
import { navigateBack, navigateTo, type PageAddress, pages, redirectTo } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import {
  codeWanted,
  type RailLogin,
  type RailLoginReply,
  Train12306TravelerLogin,
  Validate12306TravelerLogin,
} from '@/common/endpoints/train/account12306'
import { Confirm, inform } from '@/common/feedback'
import { $request, ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { submitMixin } from '@/mixins/common/pageRequests'
import { bookedTrain, type BookedTrain, trainListPage, trainOrderForm } from '../handOver'
import { facePage, railLoginPage, railSmsPage } from './handOver'
import { passwordForFaceCheck, rememberPassword } from './password'

declare module '@/kit/events' {
  interface PageEvents {
    login12306Success: void
  }
}

type Step = 'popup' | 'page' | 'sms' | 'face' | 'olderPage'
type Outcome = 'signedIn' | 'code' | 'face' | 'rebuy' | 'refused'

/** Where a sign-in stands, and who has asked for it. */
export interface Trail {
  step: Step
  source: string
  ispoint?: number
  bookType?: number
  /** Face check: the pages that lie above the one with the password field. */
  delta?: number
  /** Older page: where it leads instead of its order form. */
  redirectUrl?: PageAddress | ''
  /** For the order form to which the sign-in leads. */
  ticket?: BookedTrain
}

type Way = (trail: Trail, login: RailLogin) => unknown
/** By source. */
type Ways = { [source: string]: Way | undefined, other: Way }

const announce = () => emitEvent('login12306Success')
const back = (steps: number) => () => navigateBack(steps)
function announceAndBack({ delta = 1 }: Trail) {
  announce()
  navigateBack(delta)
}
const ownPages: string[] = [railLoginPage, railSmsPage, facePage]

/** In the place of the sign-in's pages: they have served, and the way back leads past them. */
function openForm(ticket: BookedTrain | undefined, query: QueryValues) {
  const served = pages.length - 1 - pages.findLastIndex(({ route }) => !ownPages.includes(`/${route}`))
  if (served > 1) navigateBack(served - 1)
  bookedTrain.give(ticket, () => (served ? redirectTo : navigateTo)(trainOrderForm, query))
}
const orderForm: Way = ({ ispoint = 0, bookType = 0, ticket }) => openForm(ticket, { ispoint, isInternational: 0, bookType })
const olderOrderForm: Way = ({ redirectUrl, ticket }) =>
  bookedTrain.give(ticket, () => redirectTo(redirectUrl || '/pages/train/writeOrder/writeOrder'))

const whenSignedIn: Record<Step, Ways> = {
  popup: { accountlist: back(2), other: announce },
  page: { accountlist: back(2), other: orderForm },
  sms: {
    accountlist: back(3),
    writeOrder: announceAndBack,
    writeOrderPopup: announceAndBack,
    trainTransfer: announceAndBack,
    orderDetail: announceAndBack,
    triplist: announceAndBack,
    other: orderForm,
  },
  face: {
    accountlist: ({ delta = 1 }) => navigateBack(delta + 2),
    writeOrder: announceAndBack,
    writeOrderPopup: announceAndBack,
    trainTransfer({ ispoint = 0 }) {
      announce()
      redirectTo(trainListPage, { ispoint, activeTab: 1 })
    },
    orderDetail: announceAndBack,
    triplist: announceAndBack,
    other: ({ bookType = 0, ticket }, { AccountNo }) => openForm(ticket, { ispoint: 0, account12306: AccountNo, bookType }),
  },
  olderPage: { accountlist: back(2), other: olderOrderForm },
}

/** The order goes ahead without the account. Where no way is listed, the reply counts as a refusal. */
const whenRebuy: Record<Step, Partial<Ways>> = {
  popup: { detail: orderForm, writeOrderPopup: announce, trainTransfer: announce, other: back(2) },
  page: { detail: orderForm, other: back(2) },
  sms: { detail: orderForm, writeOrderPopup: announceAndBack, trainTransfer: announceAndBack, other: back(3) },
  face: {},
  olderPage: { detail: (trail, login) => olderOrderForm({ ...trail, redirectUrl: '' }, login) },
}

/** The further checks to which a step can lead. */
const checksAfter: Record<Step, Outcome[]> = {
  popup: ['code', 'face'],
  page: ['code', 'face'],
  sms: ['face'],
  face: [],
  olderPage: ['code'],
}

const wayIn = (table: Record<Step, Partial<Ways>>, { step, source }: Trail) => table[step][source] ?? table[step].other

function outcomeOf(reply: RailLoginReply, trail: Trail): Outcome {
  const checks = checksAfter[trail.step]
  if (GetResultState(reply) && Number(reply.IsLogin) === 1) return 'signedIn'
  if (checks.includes('code') && (reply.Code === codeWanted || (trail.step === 'olderPage' && reply.IsNeedPhone))) return 'code'
  if (checks.includes('face') && reply.Msg?.includes('人脸')) return 'face'
  return reply.IsChangeRebuy && wayIn(whenRebuy, trail) ? 'rebuy' : 'refused'
}

function write(outcome: Outcome, { IsChangeRebuy }: RailLoginReply, login: RailLogin, step: Step) {
  const account = { accountName: login.AccountName, account12306: login.AccountNo }
  const signedIn = { ...account, IsChangeRebuy: false, isRailAccountUnknown: false }
  const rebuy = { IsChangeRebuy }
  const changes: Partial<Record<Outcome, Settings>> = step === 'olderPage'
    ? { signedIn: { ...signedIn, IsChangeRebuy, identityType: login.IdentityType, login12306_redirectUrl: '' }, rebuy }
    : { signedIn, rebuy: { ...account, ...rebuy } }
  const change = changes[outcome]
  if (change) changeSettings(change)
  if (step !== 'olderPage' && (change || outcome === 'code')) rememberPassword(login)
}

async function offerFaceCheck({ step, source, ispoint, bookType, ticket }: Trail, { AccountPwd, ...login }: RailLogin) {
  const { confirm } = await Confirm('温馨提示', '根据12306登录规则，为了您的账号安全，您需进行人脸识别', '接受', '拒绝', true)
  if (!confirm) return
  passwordForFaceCheck.put(AccountPwd)
  const delta = step === 'sms' ? 2 : 1
  const query = { loginParams: JSON.stringify(login), bookType, ispoint, source, delta }
  bookedTrain.give(ticket, () => navigateTo(facePage, query))
}

/** Records what the reply to a sign-in says. `go` then leads on, or tells the refusal. */
export function settleSignIn(reply: RailLoginReply, login: RailLogin, trail: Trail) {
  const outcome = outcomeOf(reply, trail)
  write(outcome, reply, login, trail.step)
  const { step, source, ispoint = 0, bookType = 0, ticket } = trail
  const signingIn = { source, ispoint, bookType, ...pick(login, ['OrderSerialNo', 'AccountName', 'AccountNo']) }
  const isRebuy = outcome === 'rebuy'
  // The older form also tells the railway's word on an account with which it books.
  const booking = ticket && (isRebuy || step === 'olderPage')
    ? { ...ticket, is12306Account: !isRebuy, IsChangeRebuy: reply.IsChangeRebuy }
    : ticket
  const ways: Record<Outcome, Way | undefined> = {
    signedIn: wayIn(whenSignedIn, trail),
    // The older page has a field for the code.
    code: () => step !== 'olderPage' && bookedTrain.give(ticket, () => navigateTo(railSmsPage, signingIn)),
    face: offerFaceCheck,
    rebuy: wayIn(whenRebuy, trail),
    refused: () => inform(reply.Msg || '登录失败，请稍后再试'),
  }
  return { outcome, go: () => ways[outcome]?.({ ...trail, ticket: booking }, login) }
}

/** After a sign-in without a reply: rejects as it did, unless the account is signed in now. */
export async function replyTo({ AccountNo }: RailLogin): Promise<RailLoginReply> {
  const standing = await ask(Validate12306TravelerLogin, {})
  if (!GetResultState(standing)) changeSettings({ isRailAccountUnknown: true })
  if (!GetResultState(standing) || standing?.AccountNo !== AccountNo) throw null
  return { ...standing, IsLogin: 1 }
}

/** Gives every reply. Rejects when none came, or when it has ended the member's own session. */
export const sendSignIn = (params: RailLogin): Promise<RailLoginReply> =>
  $request({ apiName: Train12306TravelerLogin, params }).catch((refusal?: RailLoginReply | null) => {
    if (refusal === null) return replyTo(params)
    if (!refusal || !GetSettings().isLogin) throw refusal
    return refusal
  })

/** Sends a form's sign-in once. What comes of it is recorded even when the page has been left meanwhile. */
export function railSignInMixin() {
  const { submit } = submitMixin()

  async function signIn(login: RailLogin, trail: Trail, hear?: (outcome: Outcome, reply: RailLoginReply) => void) {
    let goOn: () => unknown
    const isHere = await submit(async () => {
      const reply = await sendSignIn(login)
      const { outcome, go } = settleSignIn(reply, login, trail)
      hear?.(outcome, reply)
      goOn = go
    })
    if (isHere) await goOn!()
  }

  return { signIn }
}
