import type { ConfigType } from 'dayjs'
import { afterEach, expect, vi } from 'vitest'
import { createApp } from 'vue'
import { configuredIds, service as addresses } from '../src/common/addresses'
import { globalData, resetGlobalData } from '../src/common/globalData'
import { changeHotelSearch } from '../src/common/hotel/search'
import type { HotelSearchData } from '../src/common/hotel/types'
import { underWay } from '../src/common/members/answers'
import { takeOverAccounts } from '../src/common/members/login'
import { sessions } from '../src/common/members/sessions'
import { startMembers } from '../src/common/members/tab'
import { tellRefusal } from '../src/common/refusals'
import { apiRequestList, network } from '../src/common/sender'
import { changeSettings, SetSettings, type Settings } from '../src/common/settings'
import { createStore } from '../src/common/store'
import { startTrips, tripFor } from '../src/common/trip'
import { dialogs, hideToast } from '../src/kit/dialogs'
import type { gift } from '../src/kit/draft'
import { setErrorHandler } from '../src/kit/errors'
import { keepPage, keptState } from '../src/kit/frame/keptPages'
import { carrier } from '../src/kit/http'
import { currentPage, openPage, type OpenPage, pages, type Query, startPages, testRoute } from '../src/kit/page'
import { phone } from '../src/kit/phone'
import { storage } from '../src/kit/phone/storage'
import { askedRow, chosenFor } from '../src/common/askedRow'
import { pick } from '../src/common/utils/pick'
import { entryPage, routes } from '../src/routes'
import { app } from './app'
import { type Result, withoutDoubleSlashes } from './machinery/answer'
import { gapsOf, mannerOf } from './machinery/empties'
import type { Fault } from './machinery/faults'
import { createWorld, type World } from './machinery/world'
import { membersOf } from './subjects/members/members'
import { people, type PersonName } from './subjects/members/people'

export { ok, okFields, refuse } from './machinery/answer'

export interface SentCall {
  url: string
  headers: Record<string, string>
  /** Empty for GET, whose fields are in the address, and for a form. */
  body: Record<string, unknown>
}

/** The app's module-level records, each with a copy of its first state to restore before a test. */
const lasting = [addresses, configuredIds(), network, phone, underWay, sessions]
  .map(record => ({ record: record as object, fresh: { ...record } }))

/** What an order says of its travel and its cost where nothing else was chosen. */
export const plainTravel = {
  CostCenter: null,
  BreakRuleMsg: '',
  SubjectName: '',
  IsCustomerPaid: false,
  OtherReson: '',
  IsUseBonusPointsPay: false,
}
export const noFinance = { ConsumeReasonsId: 0, ProjectCentreId: 0, CostBelongInfo: { DepartmentId: 0, CostProjectId: 0 } }

const identity = ['MemberId', 'Token', 'PlatId', 'RefId', 'Version', 'MemberMac', 'PhoneType']

let latestWorld: World | undefined
afterEach(() => (latestWorld = undefined))

let stopTrips: ReturnType<typeof startTrips> | undefined

/** Logic that is opened without its own address goes on with the trip of the page below. */
const tripOfTest: typeof tripFor = (page, ...known) =>
  tripFor(String(page.route) === testRoute ? { ...page, settings: { title: '', isOfTrip: true } } : page, ...known)

/** The record as other pages have left it. Purpose and application are what the page on top has chosen. */
export function leaveSettings({ bookingMethod, ProcessInstanceId, hotelCouponFilter, ...settings }: Settings) {
  const matter = currentPage()?.matter
  if (matter && bookingMethod !== undefined) matter.bookingMethod = bookingMethod
  if (matter && ProcessInstanceId !== undefined) matter.ProcessInstanceId = ProcessInstanceId
  if (matter && hotelCouponFilter) matter.hotelCouponFilter = hotelCouponFilter
  return changeSettings(settings)
}

/** Changes a hotel search in the record, which may lack whatever an older version didn't know. */
export const leaveHotelSearch = (search: HotelSearchData, isInternational = false) => changeHotelSearch(search as object, isInternational)

/**
 * Resets the app to a fresh install and connects it to a new world. An `address` below is the end of a call's path,
 * as its endpoint declares it.
 */
export function startService({ now }: { now?: ConfigType } = {}) {
  storage.clear()
  SetSettings({})
  for (const { record, fresh } of lasting) {
    for (const key of Object.keys(record)) if (!(key in fresh)) delete (record as Record<string, unknown>)[key]
    Object.assign(record, fresh)
  }
  resetGlobalData()
  apiRequestList.length = 0
  stopTrips?.()
  stopTrips = startTrips()
  startMembers()
  startPages({ routes, entryPage, matterOf: tripOfTest })
  hideToast()
  dialogs.modals = []
  createApp({}).use(createStore())
  setErrorHandler(tellRefusal)

  const world = latestWorld = createWorld(now)
  const { currentTestName = '' } = expect.getState()
  Object.assign(world, { empties: mannerOf(currentTestName), gaps: gapsOf(currentTestName) })
  const sent: SentCall[] = []
  let isOffline = false
  let unanswered = 0

  carrier.fetch = (url, { headers, body, signal, ...init } = {}) => new Promise((resolve, reject) => {
    const request = new Request(new URL(url, 'http://localhost'), { ...init, headers, body })
    sent.push({ url, headers: headers as Record<string, string>, body: typeof body === 'string' ? JSON.parse(body) : {} })
    if (isOffline) return reject(new TypeError('No network'))
    unanswered++
    // What an earlier test has left under way must not lead this one's user elsewhere, nor fail it when its two minutes are over.
    const isOver = () => world !== latestWorld
    signal?.addEventListener('abort', () => isOver() || reject(signal.reason))
    const answer = async () => app.fetch(request, { world })
    answer().finally(() => unanswered--).then((reply) => {
      if (isOver()) return
      if (reply.type === 'error') reject(new TypeError('No reply'))
      else resolve(reply)
    }, reject)
  })

  const calls = (address: string) =>
    sent.filter(({ url }) => withoutDoubleSlashes(url.replace(/\?.*/, '')).endsWith(withoutDoubleSlashes(address)))

  const next = (address: string, fault: Partial<Fault> & Pick<Fault, 'way'>) =>
    world.faults.add({ address: withoutDoubleSlashes(address), once: true, ...fault })

  return {
    world,
    /** For a test of what stands in a list within a list, which otherwise may be empty. */
    withoutGaps() {
      world.gaps = undefined
    },
    /** Leaves out all lists of the last entry of each longer list. */
    withGaps() {
      Object.assign(world, { empties: 'absent', gaps: () => true })
    },
    /** Gives each record these traits of the market, by their full names. */
    withTraits(...names: string[]) {
      world.has = name => names.includes(name)
    },
    /** The next call gets no reply. */
    failNext: (address: string) => next(address, { way: 'failing' }),
    /** The next call gets this: `ok(data)`, `okFields({ … })` or `refuse(message, code)`. */
    answerNext: (address: string, reply: Result) => next(address, { way: 'answering', reply }),
    /** Holds back the reply to the next call until the returned function is called. */
    slow(address: string): () => void {
      let arrive = () => {}
      next(address, { way: 'slow', arrival: new Promise<void>(resolve => arrive = resolve) })
      return arrive
    },
    /** Calls to the address hang from now on. */
    silent: (address: string) => next(address, { way: 'silent', once: false }),
    /** Until the pages have all that they have asked for: he reads it before he taps. */
    async settled() {
      do await new Promise(resolve => setTimeout(resolve))
      while (unanswered)
    },
    /** The phone has no network, until `offline(false)`. */
    offline(value = true) {
      isOffline = value
      phone.networkType = async () => value ? 'none' : 'wifi'
    },
    /**
     * Signs a member in as the login page did in an earlier run; returns the service's record of the member. He uses the classic expenses
     * and no finance system, as a home would have learnt.
     */
    signIn(name: PersonName) {
      const accounts = membersOf(world).signIn(people[name].phone)
      takeOverAccounts(accounts, { IsUserNewExpense: false, openFinanceSystem: 0 })
      globalData.isSignedIn = undefined
      return membersOf(world).all.find(({ MemberId }) => MemberId === accounts[0]!.MemberId)!
    },
    /** What the app has sent to the address, the first call first. */
    calls,
    /** The bodies of these calls, without the fields that tell whose phone has sent them. */
    sent: (address: string) => calls(address).map(({ body }) =>
      Object.fromEntries(Object.entries(body).filter(([name]) => !identity.includes(name)))),
  }
}

/** Opens a page's logic, once it has loaded and shows. */
export async function openShown<Logic extends object>(logic: () => Logic, query?: Query) {
  const page = openPage(logic, query)
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}

/** Runs the logic of the page that the app has just opened, which finds there what it was given. */
export function enterPage<Logic extends object>(logic: () => Logic) {
  const page = currentPage()!
  keepPage(page)
  pages.pop()
  return openPage(logic, page.query, page.route, page.id)
}

/** What the page on top has been given, or was chosen for it, and has not taken yet. */
export const givenTop = <Value>({ name }: ReturnType<typeof gift<Value>>) => currentPage()!.drafts[name] as Value | undefined

/** Answers for the page on top, which has been opened for a row of the form below. */
export function rowOnTop() {
  const { row, current } = givenTop(askedRow)!
  const keys = pick((current ?? {}) as Record<string, unknown>, ['key', 'Id', 'CustomerId'])
  return (answer: object, form?: OpenPage) => chosenFor(row).give({ ...keys, ...answer }, form)
}
export const answerRow = (answer: object) => rowOnTop()(answer)

/** Opens a page's logic with what its opener gives it. */
export const openGiven = <Value, Logic extends object>(
  { name }: ReturnType<typeof gift<Value>>,
  value: Value,
  logic: () => Logic,
  query?: Query,
) => openPage(() => {
  currentPage()!.drafts[name] = value
  return logic()
}, query)

/**
 * Closes the page with those that lie on it, and opens it again with nothing but what was kept of it, as a reload does. `meanwhile`
 * runs before its logic.
 */
export function reloadPage<Logic extends object>(open: { close(): OpenPage }, logic: () => Logic, meanwhile = () => {}) {
  // Nobody tells them of a reload.
  for (const { hooks } of pages) delete hooks.unload
  const { query, route, id } = open.close()
  const stored = JSON.stringify(keptState(id))
  const page = openPage(() => (meanwhile(), logic()), query, route, id)
  return { page, stored, loaded: Promise.all([page.fire('load'), page.fire('show')]) }
}

/** What he is asked before something is sent, and how he agrees. */
export async function doubted(sending: Promise<void>) {
  await vi.waitUntil(() => dialogs.modals.length)
  const [modal] = dialogs.modals
  const agree = () => {
    modal!.close({ confirm: true, cancel: false })
    return sending
  }
  return { question: modal!.content, agree }
}
