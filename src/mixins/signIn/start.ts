import { navigateBack, onLoad, type OpenPage, pages, reLaunch, stepsToOwnPage, usePage } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { pageTimers } from '@/kit/timers'
import { isSameId } from '@/common/endpoint'
import { currentApi, service } from '@/common/addresses'
import { getIndexPageUrl, homeNeeds } from '@/common/app'
import { promotionRefId } from '@/common/channels'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { getPlatInfoApi, GetPublicConfigValue, GetVersionInfo } from '@/common/endpoints/app/config'
import { getHolidayCalendarApi } from '@/common/endpoints/app/holidays'
import { Toast } from '@/common/feedback'
import { isKnown, untilKnown } from '@/common/members/answers'
import { getCustomerIndex, GetEnterpriseKey } from '@/common/members/login'
import { forgetSignOnCode, setCustomerNull } from '@/common/members/member'
import { onSignOut } from '@/common/members/onSignOut'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { editionPlatId, publicConfigKey } from '@/common/products'
import { $api, ask, GetResultState, messageOf } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { type EnterpriseInfo, useCommonStore } from '@/common/store/common'
import { initBaseData } from '@/mixins/common/initialize'
import { getPublicConfigByKeys, takeTripSwitches } from '@/mixins/member/enterpriseConfig'
import { openSharedOrder } from '@/mixins/orders/sharedOrder'
import { integralSummaryMixin } from '@/mixins/points/integralSummary'

/** What is known of this edition of the app; only the very first launch waits for the service. */
export async function getPlatInfo(): Promise<Partial<EnterpriseInfo> | undefined> {
  const known = useCommonStore().enterpriseInfo
  const answer = loadPlatInfo()
  return known.agentAppName ? known : answer
}

/** Its answer is still on its way. */
let asked: { enterpriseId: number, answer: ReturnType<typeof askPlatInfo> } | undefined
// What was asked in an ended session is never answered.
onSignOut(() => asked = undefined)

function loadPlatInfo() {
  const { EnterpriseId: enterpriseId = 0 } = GetSettings()
  const run = asked = { enterpriseId, answer: askPlatInfo(enterpriseId) }
  return run.answer.finally(() => {
    if (asked === run) asked = undefined
  })
}

async function askPlatInfo(enterpriseId: number) {
  const reply = await ask(getPlatInfoApi, { agentPlatId: editionPlatId, clientType: 'app', hostUrl: '', enterpriseId })
  if (!GetResultState(reply)) return void Toast(messageOf(reply, ''))
  const { data } = reply!
  const store = useCommonStore()
  const { EnterpriseId = 0 } = GetSettings()
  // Who has signed in meanwhile may already have his own.
  if (!isSameId(enterpriseId, EnterpriseId) && isSameId(store.enterpriseInfo.enterpriseId, EnterpriseId)) return data
  store.updateEnterpriseInfo({ ...data, enterpriseId })
  // An edition without a service of its own has no platform of its own either, whoever was signed in before.
  changeSettings({ currentApi: currentApi(), platId: data?.apiUrl ? data.platId : undefined })
  if (data?.apiUrl) service.plantId = ''
  return data
}

/**
 * Whoever has just signed in, or changed his enterprise, may belong to another edition, which has another home. Tells whether it is
 * known now.
 */
export async function loadEdition(): Promise<boolean> {
  // A link and a registration don't tell the enterprise, whose edition has a home of its own: a lost answer is asked for again.
  if (!GetSettings().EnterpriseId && !await getCustomerIndex()) await getCustomerIndex()
  const { EnterpriseId = 0 } = GetSettings()
  const isOwn = () => isSameId(useCommonStore().enterpriseInfo.enterpriseId, EnterpriseId)
  if (!isOwn()) await (asked && isSameId(asked.enterpriseId, EnterpriseId) ? asked.answer : loadPlatInfo())
  return isOwn()
}

/** A channel's account and number are for its visits: whoever opens the app itself, or a message's link, is no visitor any more. */
export function leaveChannel() {
  const { quvexMemberId, quvexRefId } = deployment
  const settings = GetSettings()
  useCommonStore().resetQuvexUserInfo()
  if (quvexMemberId && isSameId(settings.MemberInfo?.MemberId, quvexMemberId)) setCustomerNull({ isSigningIn: true })
  if ([quvexRefId, promotionRefId].includes(String(settings.RefId))) changeSettings({ RefId: '' })
}

/** How long, in ms, a start waits for answers before it uses those of the last start. */
const patience = 3000
/** A first start has none of those. */
const firstPatience = 10_000
const waitFor = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Takes a signed-in member to the right home page; every kind of sign-in ends here. */
export function startMixin({ isChannelVisit = (): boolean => false } = {}) {
  const page = usePage()
  const points = integralSummaryMixin()
  const timers = pageTimers()

  onLoad(() => {
    changeSettings({ ride: undefined, ...(isChannelVisit() && { RefId: deployment.quvexRefId }) })
  })

  /** `message` is shown once the home page has opened. */
  async function getEnterpriseBonusPintsOpenStatus(message?: string) {
    forgetSignOnCode()
    initBaseData()
    points.getIntegralSummary()
    const isThere = isKnown(getPointOpenStatus)
    const status = getPointOpenStatus()
    const edition = loadEdition()
    // Whoever signs in has no home of the last start. Once his edition is known, he is led to its own.
    const pause = new Promise<void>(resolve => timers.after(isThere ? patience : firstPatience, resolve))
    await Promise.race([isThere ? Promise.all([status, edition]) : edition, pause])
    await untilKnown(homeNeeds())
    await handleVersion(page, message)
  }

  return { ...points, getEnterpriseBonusPintsOpenStatus }
}

/** What the address of a web entry may name. */
type EntryParameters = Partial<Record<
  'enterpriseId' | 'RefId' | 'Page' | 'ProcessInstanceId' | 'rowNumber' | 'platId' | 'travelerPhone' | 'travelerName' | 'orderNo',
  string
>>

/** "&EnterpriseId=1&RefId=2", to be added to a query. A platform that is named counts for this run too. */
export function formatParamStr(entry: EntryParameters): string {
  const { enterpriseId: EnterpriseId, RefId, Page, ProcessInstanceId, rowNumber, platId, travelerPhone, travelerName, orderNo } = entry
  if (platId) service.plantId = platId
  return withQuery('?', { EnterpriseId, RefId, Page, ProcessInstanceId, rowNumber, platId, travelerPhone, travelerName, orderNo }).slice(1)
}

/** Leads to where the member was when his session ended, else to the home page. */
async function wayIn() {
  if (!stepsToOwnPage()) return () => reLaunch(getIndexPageUrl())
  // A home asks for this by itself. Another page would take what is unknown for allowed, or for switched off.
  const enterprise = await import('@/mixins/member/switchEnterprise').catch(() => undefined)
  void enterprise?.loadEnterprise()
  await untilKnown(enterprise?.enterpriseAnswers ?? [])
  return () => {
    const steps = stepsToOwnPage()
    if (steps) navigateBack(steps)
  }
}

/** Goes on at once if an earlier start has cached the answers that pages need, else when they arrive, or soon do not. */
async function handleVersion(page: OpenPage, message?: string) {
  const isKnown = !!GetSettings().startConfigs
  const answers = Promise.all([
    getPublicConfig('NorvantAppVersion'),
    GetEnterpriseKey(),
    getVersion(service.plantId),
    getPublicConfigOfJumpLineIndex(),
  ])
  void fetchHolidays()
  if (!isKnown) await Promise.race([answers, waitFor(firstPatience)])
  const enter = await wayIn()
  // Who has gone on by himself stays there, unless that is the home of another edition.
  if (pages.includes(page)) enter()
  else void import('@/mixins/member/switchEnterprise').then(({ changeEdition }) => changeEdition()).catch(() => {})
  openSharedOrder()
  Toast(message)
  changeSettings({ startConfigs: await answers })
}

async function getPublicConfig(Key: string) {
  const reply = await ask(GetPublicConfigValue, { Key })
  if (!GetResultState(reply)) return undefined
  changeSettings({ currentVersion: reply!.Value })
  return reply!.Value
}

async function getVersion(VersionType: string) {
  const reply = await ask(GetVersionInfo, { type: VersionType === 'ios' ? 6 : 5, VersionType, RefId: 0 })
  if (!GetResultState(reply)) return ''
  changeSettings({ graygroupVersion: reply!.Version ?? '' })
  return reply!.Version ?? ''
}

/** Which line pages the enterprise uses, and two of its switches. */
export async function getPublicConfigOfJumpLineIndex() {
  const { jumpLineIndex, travelBillCanChange, businessLinePageConfig, showSuperEconomy } = publicConfigKey
  const keys = [jumpLineIndex, travelBillCanChange, businessLinePageConfig, showSuperEconomy]
  const values = await getPublicConfigByKeys(keys.map(ConfigType => ({ ConfigType, ProductType: 0 })))
  if (!values) return { toLineIndex: false, version: '2.0' }
  const isOn = (code: number) => values.get(code) === '1'

  await takeTripSwitches(values)
  const toLineIndex = isOn(jumpLineIndex)
  return { toLineIndex, version: toLineIndex && isOn(businessLinePageConfig) ? '2.0' : '3.0' }
}

async function fetchHolidays() {
  const reply = await $api({ apiName: getHolidayCalendarApi, params: { month: 12 } }).catch(() => undefined)
  if (!reply || !GetResultState(reply)) return
  $dataManager.setMemoryData('HOLIDAYS', reply.data)
  void $dataManager.setDBData('globalData', 'HOLIDAYS', reply.data)
}
