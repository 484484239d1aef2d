import { computed, markRaw, shallowRef } from 'vue'
import { storage } from '@/kit/phone/storage'
import { ofSearch } from './scopes'

/** The signed-in member, as the app sends it with requests. */
export interface Member {
  EnterpriseId?: number | ''
  Version?: string
  MemberId?: string
  MemberName?: string
  CustomerName?: string
  PhoneType?: string
  MemberMac?: string
  Token?: string
  PlatId?: number | string
  RefId?: string
  isLogin?: boolean
}

/** One of the member's accounts; he has one for each of his enterprises. */
export interface Account {
  EnterpriseId: number
  EnterpriseName: string
  MemberId: string
  /** His work numbers come without it. */
  MemberName?: string
  Token: string
  IsManager?: boolean
  PlatId?: string
  RefId?: string | number
}

/** A day that a search page keeps: "YYYY-MM-DD" with its label. */
export interface SavedDay {
  fulldate?: string
  week?: string
}

/** Adults, children, and the ages of these. */
export interface HotelPersons {
  acount: number
  ccount: number
  cages: number[]
}

/** What a page books: see trip.ts. */
export interface TripTerms {
  /** 1 business, 0 private */
  bookingMethod: number
  /** The travel application under which it was begun, or an empty text. */
  ProcessInstanceId: string
  /** A fast tag of hotel lists that the coupon asks for with which it was begun. */
  hotelCouponFilter?: string
  /** In each room of a stay abroad, on the older pages. */
  hotelPersons?: HotelPersons
  /** The channel by which its pages were opened; there, `RefId` is this one, and not that by which he has come to the app. */
  channel?: string
}

/**
 * The one record that outlives the app: the member, his enterprise's permissions and switches, and the last search. Every field may be
 * absent, and has its scope in scopes.ts, which tells when it is forgotten. Subjects that keep much here declare their fields beside their
 * code: `declare module '@/common/settings' { interface Settings { … } }`
 */
export interface Settings extends Readonly<Partial<TripTerms>> {
  webSiteUrl?: string
  currentApi?: string
  Version?: string
  platId?: string
  RefId?: string
  EnterpriseKey?: string
  currentVersion?: string
  graygroupVersion?: string
  startConfigs?: unknown[]
  ServerPhone?: string

  isLogin?: boolean
  MemberInfo?: Member
  Customers?: Account[]
  EnterpriseId?: number
  CompanyName?: string
  MemberName?: string
  phone?: string
  TmpAuthCode?: string
  /** The mark of the account whose session was the last to end on this phone. */
  lastAccount?: number
  corpId?: string
  departmentName?: string
  CustomerDepartmentList?: unknown[]
  RoleInfoList?: { RoleName: string }[]

  IsManage?: number
  IsApprover?: boolean
  IsFinancial?: boolean
  IsHasPhone?: boolean
  isPrivilegeStaffs?: boolean
  IsPermittedUseCar?: boolean
  IsPermittedUseCarTemp?: boolean
  IsPermittedUseCarWork?: boolean
  IsPermittedBookHotel?: boolean
  IsPermittedBookInternationalHotel?: boolean
  IsPermittedBookFlight?: boolean
  IsPermittedBookTrain?: boolean
  IsPermittedBookInternationalFlight?: boolean
  takeoutPeritted?: { IsPermittedUseWork: boolean, IsPermittedUse: boolean, IsPermittedUseTemp: boolean } | null
  FlightCanNotBookingMsg?: string
  CarCanNotBookingMsg?: string
  HotelCanNotBookingMsg?: string
  InternationalHotelCanNotBookingMsg?: string
  InternationalFlightCanNotBookingMsg?: string
  TrainCanNotBookingMsg?: string
  WaimaiCanNotBookingMsg?: string

  IsUploadTravelBusinessCertify?: boolean
  IsCanValidateBill?: boolean
  DebitType?: number
  AccountBalance?: number
  HotelAdvanceDay?: number
  FlightAdvanceDay?: number
  IsZorvelTravelStandard?: boolean
  CustomerNeedTravelForm?: number
  needTravelForm?: number
  IsUserNewExpense?: boolean
  IsNeedTravelBusinessOrderBefore?: number
  /** Absent until the service has told. */
  isOpenBonusPoints?: number
  BonusPointsEnterpriseStatus?: number
  BonusPointsUseCarLimited?: number
  IsOpenBounusMall?: boolean
  /** The enterprise pays for rides in one's own car. */
  haveScgyModule?: boolean
  BonuspointsSummary?: {
    balancePoints?: number
    personalTotalPoints?: number
    businessorderTotalPoints?: number
    willEffectivePoint?: number
  }

  SinglePointLoginProductType?: number
  webUrl?: string
  DepartDateFlightJson?: SavedDay
  backDepartDateFlightJson?: SavedDay
  DepartDateTrainJson?: SavedDay
  authorizedPermissions?: Record<string, unknown>
  extensionRegisterCount?: number

  /** Read, but written by nothing in the app. */
  MemberMac?: string
  PhoneType?: string
  refId?: string
  wmApiUrl?: string
  commonApiUrl?: string
}

const writes = shallowRef(0)

/** What pages have searched, and leave for one another: as texts, by field. */
export interface Search {
  /** One for each state, the newest first. A page below may have kept an earlier one, and "forward" leads to pages that had it. */
  ids: string[]
  /** An order form's own. */
  isFixed: boolean
  texts: Record<string, string | undefined>
  /** Name the last time that he has picked a place for it, or days, perhaps those that it had. */
  lastPick?: string
  lastDays?: string
}

/** The record tells of the page on top: another one may have another trip, as may another tab. Every other field is in the storage. */
let shown = { trip: {} as Search['texts'], search: { ids: [], isFixed: false, texts: {} } as Search }

/** The tab begins with what lies in the storage, else with `earlier`. */
export function startSearch(fields: (keyof Settings)[], earlier: Settings) {
  const settings = { ...earlier, ...parse(storage.get('settings')) }
  const texts = Object.fromEntries(fields.map(field => [field, JSON.stringify(settings[field])]))
  shown = { trip: {}, search: copyOf({ texts }) }
  Object.assign(globalThis, { ofTab: shown })
}

/** Nothing else writes the fields of a trip. */
export function showTrip(trip: TripTerms, search: Search) {
  shown.trip = Object.fromEntries(Object.entries(trip).map(([field, value]) => [field, JSON.stringify(value)]))
  shown.search = search
  writes.value++
}

export const shownSearch = () => shown.search

const newId = () => Math.random().toString(36).slice(2)

export const copyOf = ({ texts }: Pick<Search, 'texts'>, isFixed = false): Search =>
  markRaw({ ids: [newId()], isFixed, texts: { ...texts } })

/** He has picked a place for the search himself. */
export const notePick = () => void (shown.search.lastPick = newId())
export const noteDays = () => void (shown.search.lastDays = newId())

/** What is written from here on reaches the pages that open next, and none that is open. */
export const searchAnew = () => (shown.search = copyOf(shown.search))

/** Reads and writes what another page has searched. */
export function inSearch(search: Search, change: () => void) {
  const own = shown.search
  shown.search = search
  change()
  shown.search = own
}

/** A page in the web view belongs to the tab of the app around it. */
export function shareWithApp() {
  try {
    shown = (parent as { ofTab?: typeof shown }).ofTab ?? shown
  }
  catch {
    // Another site stands around this page.
  }
}

/** For whom this tab works. When another one signs somebody in or out, it changes and sends nothing more. */
const tab = { member: '', isOver: false, startAnew: undefined as (() => void) | undefined }
const memberOf = ({ MemberInfo }: Settings) => MemberInfo?.MemberId ?? ''
// Who has signed in on a full disk is unknown to the other tabs, which go on writing that nobody has.
storage.newerBy.settings = text => memberOf(parse(text ?? null))

export function startTab(startAnew: () => void) {
  tab.member = memberOf(GetSettings())
  tab.startAnew = startAnew
}

/** What is being written in one go. */
let unsaved: string | undefined
const recordText = () => unsaved ?? storage.get('settings')

/**
 * Writes the record once, after all these changes. Another tab that read it between them would write back what it has seen,
 * such as that nobody is signed in.
 */
export function writeAtOnce(change: () => void) {
  const before = unsaved = storage.get('settings') ?? ''
  try {
    change()
  }
  finally {
    if (unsaved !== before) storage.set('settings', unsaved)
    unsaved = undefined
  }
}

export function isTabOver(): boolean {
  const text = recordText()
  // A record that is gone altogether was cleared with the browser's data.
  if (!tab.isOver && tab.startAnew && text !== null && memberOf(parse(text)) !== tab.member) {
    tab.isOver = true
    tab.startAnew()
  }
  return tab.isOver
}

/** What has many entries, such as the accounts of a member of 300 enterprises, is only copied for those who read it. */
function lend(settings: Record<string, unknown>, field: string, text: string) {
  if (text.length < 1000) return void (settings[field] = JSON.parse(text))
  const own = (value: unknown) => Object.defineProperty(settings, field, { value, writable: true, enumerable: true, configurable: true })
  const get = () => (own(JSON.parse(text)), settings[field])
  Object.defineProperty(settings, field, { get, set: own, enumerable: true, configurable: true })
}

/** The record as it was read last, field by field. */
let known = { text: null as string | null, fields: [] as [string, string][] }

/** A fresh copy: changing it changes nothing until `SetSettings`. */
export function GetSettings(): Settings {
  const text = recordText()
  if (text !== known.text) known = { text, fields: Object.entries(parse(text)).map(([field, value]) => [field, JSON.stringify(value)]) }
  const settings: Record<string, unknown> = {}
  for (const [field, text] of known.fields) lend(settings, field, text)
  for (const texts of [shown.search.texts, shown.trip]) {
    for (const field in texts) {
      const text = texts[field]
      if (text !== undefined) lend(settings, field, text)
      // An object from which anything was deleted is slow, and this is read everywhere.
      else if (field in settings) delete settings[field]
    }
  }
  if (settings.channel) settings.RefId = settings.channel
  return settings
}

/** A reactive, read-only view of the record for rendering; it follows every write. */
export const shownSettings = computed((): Readonly<Settings> => (writes.value, GetSettings()))

export function parse(text: string | null): Settings {
  try {
    return (JSON.parse(text || '{}') ?? {}) as Settings
  }
  catch {
    return {}
  }
}

/** Whether the page on top books on business, not privately. */
export const isBusinessBooking = ({ bookingMethod = 1 }: Partial<TripTerms> = GetSettings()) => bookingMethod !== 0

/** Whether the member books for everybody. */
export const isPrivileged = () => !!shownSettings.value.isPrivilegeStaffs

/** Replaces the whole record. */
export function SetSettings(settings: Settings) {
  if (isTabOver()) return
  // His pages wait for him with what he has searched.
  if (tab.member && !memberOf(settings)) searchAnew()
  tab.member = memberOf(settings)
  const { trip, search } = shown
  const { texts } = search
  let isOther = false
  for (const field in texts) {
    const text = JSON.stringify(settings[field as keyof Settings])
    isOther ||= text !== texts[field] && (ofSearch as string[]).includes(field)
    texts[field] = text
  }
  if (isOther) search.ids = [newId(), ...search.ids].slice(0, 50)
  const shared: Record<string, unknown> = { ...settings }
  // Left out of the text.
  for (const field in { ...texts, ...trip }) if (field in shared) shared[field] = undefined
  if (trip.channel && trip.channel === JSON.stringify(settings.RefId)) shared.RefId = parse(recordText()).RefId
  const text = JSON.stringify(shared)
  if (unsaved === undefined) storage.set('settings', text)
  else unsaved = text
  writes.value++
}

/** Reads the record afresh, changes some of its fields and writes it back: the way to write after a reply. */
export function changeSettings(change: Omit<Settings, keyof TripTerms> | ((settings: Settings) => void)): Settings {
  const settings = GetSettings()
  if (typeof change === 'function') change(settings)
  else Object.assign(settings, change)
  SetSettings(settings)
  return settings
}

/** Reads a value that another page left in the record, and removes it. */
export function takeSetting<Key extends keyof Settings>(key: Key): Settings[Key] {
  const value = GetSettings()[key]
  if (value !== undefined) changeSettings(settings => delete settings[key])
  return value
}

export const version = '8.13.00'

/** The eight products that a member may or may not book. */
export const bookingFlags = [
  'IsPermittedUseCar',
  'IsPermittedUseCarTemp',
  'IsPermittedUseCarWork',
  'IsPermittedBookHotel',
  'IsPermittedBookInternationalHotel',
  'IsPermittedBookFlight',
  'IsPermittedBookTrain',
  'IsPermittedBookInternationalFlight',
] as const

export const allBookingFlags = (value: boolean) =>
  Object.fromEntries(bookingFlags.map(flag => [flag, value])) as Record<typeof bookingFlags[number], boolean>
