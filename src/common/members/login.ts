import { getCurrentScope } from 'vue'
import { covering } from '@/kit/cover'
import { putAway } from '@/kit/draft'
import { forgetPages } from '@/kit/frame/keptPages'
import { ownerOf } from '@/kit/frame/owner'
import {
  addressOf, awaitedUser, currentPage, navigateTo, type OpenPage, type PageAddress, pages, redirectTo, renew, usePage,
} from '@/kit/page'
import { phone } from '@/kit/phone'
import { isSameId } from '../endpoint'
import { inChannel } from '../channels'
import { getIndexPageUrl } from '../app'
import { deployment } from '../deployment'
import { GetPublicConfigure } from '../endpoints/app/config'
import { type CustomerIndexReply, GetCustomerIndexInfo } from '../endpoints/member/customerIndex'
import { getLoginUserInfosApi, Login } from '../endpoints/signIn/login'
import { Toast } from '../feedback'
import { globalData } from '../globalData'
import { forgetEnterprise, forgetSignOnCode, setCustomerNull } from './member'
import { lastMark, markOf } from './sessions'
import { tellOrdersChanged } from '../orderNews'
import { ask, askForMember, GetResultState } from '../request'
import {
  type Account,
  allBookingFlags,
  bookingFlags,
  changeSettings,
  GetSettings,
  type Settings,
  writeAtOnce,
} from '../settings'
import { useCommonStore } from '../store/common'
import { passSearchOn } from '../trip'

/**
 * Signs the first of the accounts in; somebody else who was still signed in is signed out first. Without an account
 * nothing changes and the answer is false.
 */
export function takeOverAccounts(accounts: Account[] | undefined, more: Partial<Settings> = {}): boolean {
  const [account] = accounts ?? []
  if (!accounts || !account?.MemberId) return false
  const { MemberInfo: signedIn, Customers = [] } = GetSettings()
  const earlier = signedIn?.MemberId
  // Under a work number his account may be none of those.
  const known = [earlier, ...Customers.map(({ MemberId }) => MemberId)]
  // A channel's visitor signs in halfway through a booking, and goes on with it.
  const isSamePerson = earlier === deployment.quvexMemberId || accounts.some(({ MemberId }) => MemberId && known.includes(MemberId))
  const wasLast = isSamePerson || accounts.some(({ MemberId }) => markOf(MemberId) === lastMark())
  writeAtOnce(() => {
    if (earlier && !isSamePerson) setCustomerNull({ isSigningIn: true })
    // A partner's link that has signed in a colleague before must not take him for this one.
    changeAccount(account, { Customers: accounts, ...(!wasLast && { TmpAuthCode: '' }), ...more })
  })
  return true
}

/** Tells whether somebody else has signed in since. */
export function noteMember() {
  const signedIn = () => GetSettings().MemberInfo?.MemberId
  const before = signedIn()
  return () => !!signedIn() && signedIn() !== before
}

/**
 * For a form, while it is set up. The returned function is called at the tap and gives the form's `takeOverAccounts`: who has left the
 * form when the answer comes, or has signed in meanwhile, stays who he is, and hears nothing more of it.
 */
export function signInByForm() {
  const page = usePage()
  // A panel may close before its page.
  const form = getCurrentScope()!
  return () => {
    const isSomebodyElse = noteMember()
    return (...taken: Parameters<typeof takeOverAccounts>) => {
      if (isSomebodyElse() || !form.active || !pages.includes(page)) throw undefined
      return takeOverAccounts(...taken)
    }
  }
}

/** How long, in ms, a sign-in waits for his work numbers. */
const patience = 10_000

/**
 * Whoever signs in again goes on with the account whose pages wait, else with his last one, unless a colleague has used the phone since;
 * else the first counts. A partner's app opens its own enterprise, unless his pages wait.
 */
export async function awaitedFirst(accounts: Account[] = [], { isByPartner = false } = {}): Promise<Account[]> {
  const last = isByPartner ? undefined : lastMark()
  const awaited = awaitedUser()
  const rank = ({ MemberId }: Account) => MemberId === awaited ? 2 : Number(markOf(MemberId) === last)
  const ranked = [...accounts].sort((one, other) => rank(other) - rank(one))
  const [first] = ranked
  if (!first?.MemberId || rank(first) || !(awaited || last)) return ranked

  // A sign-in names one account in each enterprise, and none of his other work numbers.
  const { MemberId, Token } = first
  const askOthers = () => ask(getLoginUserInfosApi, { MemberId, Token })
  // His code is spent, so that he could not try again.
  const answer = askOthers().then(reply => reply ?? askOthers())
  const reply = await Promise.race([answer, new Promise<undefined>(resolve => setTimeout(resolve, patience))])
  const own = reply?.Data?.Customers?.find(rank)
  return own ? [{ MemberName: first.MemberName, ...own }, ...ranked] : ranked
}

/** Of his accounts in one enterprise, which are his work numbers there, the one that he has used last comes first. */
function withLastUsed(accounts: Account[], account: Account): Account[] {
  const others = accounts.filter(({ MemberId }) => !isSameId(MemberId, account.MemberId))
  const place = others.findIndex(({ EnterpriseId }) => isSameId(EnterpriseId, account.EnterpriseId))
  return place < 0 ? accounts : [...others.slice(0, place), account, ...others.slice(place)]
}

/** Takes over the accounts that a reply names, whose sessions may be new. It names none of his other work numbers: they stay. */
export function renewAccounts(accounts: Account[]) {
  const { Customers: known = [] } = GetSettings()
  const renewed = known.map(account => ({ ...account, ...accounts.find(({ MemberId }) => isSameId(MemberId, account.MemberId)) }))
  const more = accounts.filter(({ MemberId }) => known.every(account => !isSameId(account.MemberId, MemberId)))
  changeSettings({ Customers: [...renewed, ...more] })
}

/** The same with a list of his enterprises, and then with his other work numbers, whose sessions may be new as well. */
export async function learnAccounts(accounts: Account[] = []) {
  renewAccounts(accounts)
  renewAccounts((await askForMember(getLoginUserInfosApi, {}))?.Data?.Customers ?? [])
}

/** One account for each of his enterprises. */
export function enterprisesOf({ Customers = [] }: Readonly<Settings>) {
  const known = new Set<string>()
  return Customers.filter(({ EnterpriseId }) => known.size < known.add(String(EnterpriseId)).size)
}

/**
 * The home, and the page on which he switches, go on with the new account; what lies between was opened for the old one. Another page
 * below begins anew: it shows the old one's orders and figures.
 */
function passPagesOn(earlier: string) {
  const isVisitor = earlier === deployment.quvexMemberId
  let top = pages.length - 1
  while (pages[top]?.settings.isPicker) top--
  const isGoingOn = (page: OpenPage, place: number) => isVisitor || place >= top || (!place && !page.matter.search.isFixed)
  putAway(page => !isGoingOn(page, pages.indexOf(page)))
  const home = getIndexPageUrl()
  for (const page of pages.filter(isGoingOn)) {
    if (isVisitor || page === currentPage() || !ownerOf(page) || addressOf(page) === home) continue
    forgetPages(id => isSameId(id, page.id))
    renew(page)
  }
  const goingOn = pages.filter(isGoingOn)
  for (const page of goingOn) page.owner = undefined
  if (isVisitor) return
  for (const { matter } of goingOn) matter.ProcessInstanceId = ''
  passSearchOn(goingOn)
}

/** Always a number: what pages have asked for the enterprise would count no more, if another call's text took its place. */
const idOf = ({ EnterpriseId }: { EnterpriseId?: number }) => Number(EnterpriseId) || 0

/** From here on every request carries this account of the same person. */
export function changeAccount(account: Account, more: Partial<Settings>) {
  const { MemberInfo, MemberName: knownName = '' } = GetSettings()
  const { EnterpriseName = '', MemberId, MemberName = knownName, Token } = account
  const EnterpriseId = idOf(account)
  const earlier = MemberInfo?.MemberId
  const isSwitch = !!earlier && earlier !== MemberId
  if (isSwitch) passPagesOn(earlier)
  // Of a session that has ended.
  if (!earlier && markOf(MemberId) !== lastMark()) changeSettings(settings => delete settings.calledRides)
  forgetEnterprise()
  changeSettings({
    MemberInfo: { EnterpriseId, MemberId, MemberName, Token, isLogin: true },
    CompanyName: EnterpriseName,
    MemberName,
    EnterpriseId,
    isLogin: true,
    ...allBookingFlags(true),
    Customers: withLastUsed(GetSettings().Customers ?? [], account),
    ...more,
  })
  globalData.isSignedIn = true
  if (!isSwitch) return
  // Their lists still show the old one's orders and bills.
  tellOrdersChanged()
}

/** Until the service has told what he may book, he may book everything. */
export const initCustomerPermitted = () => changeSettings(allBookingFlags(true))

/** Days that a booking must lie ahead keep nobody from it here: the service judges by them. */
export const validateBooking = (_advanceDays?: number, _date?: string, _productType?: number) => true

/** Opens a page for the signed-in member; anybody else signs in first. */
export function checkLogin(address: PageAddress) {
  navigateTo(GetSettings().isLogin ? address : '/pages/loginAndRegister/login/login')
}

export async function customerCopy(text: string) {
  await phone.copy(text).then(() => Toast('复制成功'), () => Toast('复制失败'))
}

/** The same fields, with the member's account in the enterprise that owns the order or bill. He may have several there. */
export function setMemberId<Fields extends object>(fields: Fields, enterpriseId: number | string): Fields {
  const { MemberInfo: signedIn, Customers = [] } = GetSettings()
  const accounts = signedIn?.MemberId ? [signedIn, ...Customers] : Customers
  const account = accounts.find(({ EnterpriseId }) => String(EnterpriseId) === String(enterpriseId))
  return account ? Object.assign(fields, { MemberId: account.MemberId, Token: account.Token }) : fields
}

export function isPlatformDistribution(): string | 0 {
  const { RefId } = GetSettings()
  return Number(RefId) > 0 ? RefId! : 0
}

/** Refreshes the enterprise's staged-rollout group, which is sent with every request. */
export async function GetEnterpriseKey(): Promise<string> {
  const reply = await askForMember(GetPublicConfigure, {})
  if (!GetResultState(reply)) return ''
  const EnterpriseKey = reply!.Data?.GrayGroupName ?? ''
  changeSettings({ EnterpriseKey })
  return EnterpriseKey
}

/** Asks what the member may do and applies the answer; gives the reply, or nothing when none came. */
export async function getCustomerIndex(): Promise<CustomerIndexReply | undefined> {
  const { ProcessInstanceId, RefId } = GetSettings()
  void GetEnterpriseKey()
  const params = ProcessInstanceId && !inChannel('permissionsWithoutApplication', RefId) ? { ExternalId: ProcessInstanceId } : {}
  const reply = await askForMember(GetCustomerIndexInfo, params)
  if (reply) applyCustomerIndexInfo(reply)
  return reply
}

/** A registration and a message's link don't tell the enterprise; its member's data do. All that name it then name the same. */
function nameEnterprise(settings: Settings, enterprise: CustomerIndexReply['Data']['Enterprise']) {
  const EnterpriseId = idOf(enterprise)
  if (!EnterpriseId) return
  const account = settings.Customers?.find(({ MemberId }) => isSameId(MemberId, settings.MemberInfo?.MemberId))
  for (const place of [settings, settings.MemberInfo]) if (place) place.EnterpriseId = EnterpriseId
  if (account) Object.assign(account, { EnterpriseId, EnterpriseName: enterprise.EnterpriseName })
}

function applyCustomerIndexInfo(reply: CustomerIndexReply) {
  if (!GetResultState(reply)) return
  const { Enterprise, Customer } = reply.Data
  const { PermittedBook: may } = Customer
  const IsManage = Customer.IsManage ? 1 : 0
  const permitted = {
    IsPermittedUseCar: !!may.Car,
    IsPermittedUseCarTemp: !!may.CarTemp,
    IsPermittedUseCarWork: !!may.CarWork,
    IsPermittedBookHotel: !!may.Hotel,
    IsPermittedBookInternationalHotel: !!may.InternationalHotel,
    IsPermittedBookFlight: !!may.Flight,
    IsPermittedBookTrain: !!may.Train,
    IsPermittedBookInternationalFlight: !!may.InternationalFlight,
  } satisfies Record<typeof bookingFlags[number], boolean>
  const shared = {
    ...permitted,
    IsCanValidateBill: Enterprise.IsCanValidateBill,
    AccountBalance: Enterprise.AccountBalance,
    IsUploadTravelBusinessCertify: !!Customer.IsUploadTravelBusinessCertify,
    IsManage,
  }

  changeSettings((settings) => {
    nameEnterprise(settings, Enterprise)
    Object.assign(settings, shared, {
      isLogin: true,
      IsFinancial: Customer.IsFinancial,
      CompanyName: Enterprise.EnterpriseName,
      IsHasPhone: Customer.IsHasPhone,
      IsApprover: Customer.IsApprover,
      FlightCanNotBookingMsg: may.FlightCanNotBookingMsg ?? '',
      CarCanNotBookingMsg: may.CarCanNotBookingMsg ?? '',
      HotelCanNotBookingMsg: may.HotelCanNotBookingMsg ?? '',
      InternationalHotelCanNotBookingMsg: may.InternationalHotelCanNotBookingMsg ?? '',
      InternationalFlightCanNotBookingMsg: may.InternationalFlightCanNotBookingMsg ?? '',
      TrainCanNotBookingMsg: may.TrainCanNotBookingMsg ?? '',
      WaimaiCanNotBookingMsg: may.WaimaiCanNotBookingMsg ?? '',
      takeoutPeritted: { IsPermittedUseWork: !!may.WaimaiWork, IsPermittedUse: !!may.Waimai, IsPermittedUseTemp: !!may.WaimaiOther },
      DebitType: Enterprise.DebitType ?? 0,
      MemberName: Customer.CustomerName,
      HotelAdvanceDay: may.HotelDays ?? 0,
      FlightAdvanceDay: may.FlightDays ?? 0,
      IsZorvelTravelStandard: Customer.IsZorvelTravelStandard,
      CustomerNeedTravelForm: may.NeedTravelForm,
      needTravelForm: may.NeedTravelForm,
      IsUserNewExpense: !!Enterprise.IsUserNewExpense,
      IsNeedTravelBusinessOrderBefore: may.IsNeedTravelBusinessOrderBefore ?? 0,
      RoleInfoList: Customer.RoleInfoList,
    })
    if (settings.MemberInfo) {
      Object.assign(settings.MemberInfo, {
        CustomerName: Customer.CustomerName,
        MemberName: Customer.CustomerName,
      })
    }
  })

  const store = useCommonStore()
  const hasRole = (name: string) => !!Customer.RoleInfoList?.some(({ RoleName }) => RoleName === name)
  store.setNeedTravelFormVuex(may.NeedTravelForm)
  store.setIsVeldraSale(hasRole('销售'))
  store.setIsVeldraOnwer(hasRole('业主'))
}

declare module '../globalData' {
  interface GlobalData {
    /** He has signed in, or changed his enterprise, in this run: no partner's code does it again. */
    isSignedIn?: boolean
  }
}

export interface CodeLogin {
  TmpAuthCode: string
  /** How the code was obtained. */
  type: number
  /** DingTalk's id of the enterprise. */
  CorpId?: string
  EnterpriseId?: number
}

async function signOn(login: CodeLogin) {
  const isSomebodyElse = noteMember()
  const reply = await ask(Login, login)
  const accounts = await awaitedFirst(reply?.Customers, { isByPartner: true })
  if (isSomebodyElse()) return { reply, isSignedIn: true }
  const isSignedIn = GetResultState(reply) && takeOverAccounts(accounts, { TmpAuthCode: login.TmpAuthCode, corpId: login.CorpId ?? '' })
  if (isSignedIn && inChannel('cannedPermissions')) {
    applyCustomerIndexInfo((await import('./cannedCustomerIndex')).cannedCustomerIndexInfo)
  }
  else if (isSignedIn) await getCustomerIndex()
  return { reply, isSignedIn }
}

/**
 * Signs in with a code that a partner platform handed over. A code counts once: the last one that was answered changes nothing.
 * Rejects with the refusal, or with undefined when another page already tells the user why to wait. Without an answer it rejects
 * with null and whoever is signed in stays so, but the code may be somebody else's.
 */
export async function temporaryCodeLogin(login: CodeLogin) {
  const { TmpAuthCode, CorpId = '' } = login
  if (TmpAuthCode === GetSettings().TmpAuthCode) return
  const { reply, isSignedIn } = await covering(() => signOn(login))
  if (isSignedIn) return
  if (!reply) throw null

  // The code may be tried again.
  changeSettings({ TmpAuthCode: '' })
  if (reply.Msg === '人员正在授权中，请稍后再试') {
    redirectTo('/pages/index2.0/signError')
    throw undefined
  }
  // The next try names no enterprise: it may have been that one which was refused.
  changeSettings({ corpId: CorpId, EnterpriseId: 0 })
  setCustomerNull({ isSigningIn: true })
  forgetSignOnCode()
  throw { Msg: reply.Msg || '登录失败，请稍后再试' }
}
