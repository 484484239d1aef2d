import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, reLaunch, startPages } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { promotionRefId } from '@/common/channels'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { getPlatInfoApi, GetPublicConfigure, GetPublicConfigValue, GetVersionInfo } from '@/common/endpoints/app/config'
import { GetEnterpriseConfigListByConfigType } from '@/common/endpoints/enterprise/config'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { GetEnterpriseBonusPointsOpenStatus } from '@/common/endpoints/points/points'
import { GetCustomerInfoByToken, Login } from '@/common/endpoints/signIn/login'
import { resetGlobalData } from '@/common/globalData'
import { launch as startApp } from '@/common/launch'
import { changeAccount } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { formatParamStr, getPlatInfo, getPublicConfigOfJumpLineIndex, loadEdition } from '@/mixins/signIn/start'
import { entryPage, routes } from '@/routes'
import { ok, refuse, startService } from '../../../service/testing'
import { editions } from '../../../service/subjects/members/enterprises'
import { membersOf } from '../../../service/subjects/members/members'
import { signOnCodesOf } from '../../../service/subjects/signIn/signOnCodes'
import { StartPage } from './StartPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  Object.assign(deployment, { quvexMemberId: '', quvexRefId: '219' })
})

async function launch(query = {}) {
  const page = openPage(StartPage, query, 'pages/index2.0/start')
  await page.fire('load')
  return page
}
const route = () => currentPage()!.route

test('a first launch waits for the start requests, the next one goes home even when nothing answers', async () => {
  service.signIn('traveller')
  const arrive = service.slow(GetVersionInfo.address)
  const first = launch()
  await vi.waitFor(() => expect(service.calls(GetVersionInfo.address)).toHaveLength(1))
  expect(route()).toBe('pages/index2.0/start')
  arrive()
  await first
  expect([route(), GetSettings().startConfigs]).toEqual(['pages/index3.0/veldra/index', expect.any(Array)])

  vi.useFakeTimers()
  service.silent('')
  startPages({ routes, entryPage })
  void launch()
  expect(route()).toBe('pages/index2.0/start')
  await vi.advanceTimersByTimeAsync(3000)
  expect(route()).toBe('pages/index3.0/veldra/index')
  vi.useRealTimers()
})

test('whoever has changed to an enterprise of another edition comes to that one\'s home', async () => {
  service.signIn('traveller')
  await launch()
  changeAccount(GetSettings().Customers![1]!, {})
  await launch()
  expect(route()).toBe('pages/index3.0/index')
})

test('a late answer for nobody does not take the place of the member\'s own edition', async () => {
  await launch()
  const arrive = service.slow(getPlatInfoApi.address)
  await getPlatInfo()
  service.signIn('traveller')
  await loadEdition()
  arrive()
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(useCommonStore().enterpriseInfo.enterpriseId).toBe(GetSettings().EnterpriseId)
})

test('an edition whose answer was lost is asked for again at the next sign-in', async () => {
  await launch()
  service.signIn('traveller')
  service.failNext(getPlatInfoApi.address)
  await loadEdition()
  await loadEdition()
  expect(useCommonStore().enterpriseInfo.enterpriseId).toBe(GetSettings().EnterpriseId)
})

test('whoever comes by a link gets his own edition, though the answer that names his enterprise was lost', async () => {
  service.signIn('traveller')
  const { EnterpriseId } = GetSettings()
  changeSettings({ EnterpriseId: 0 })
  service.failNext(GetCustomerIndexInfo.address)
  await loadEdition()
  expect(useCommonStore().enterpriseInfo.enterpriseId).toBe(EnterpriseId)
})

test('an edition that was asked for in an ended session is asked for again', async () => {
  service.signIn('traveller')
  service.silent(getPlatInfoApi.address)
  void loadEdition()
  await vi.waitFor(() => expect(service.calls(getPlatInfoApi.address)).toHaveLength(1))
  setCustomerNull()
  service.signIn('traveller')
  void loadEdition()
  await vi.waitFor(() => expect(service.calls(getPlatInfoApi.address)).toHaveLength(2))
})

test('an entry names only what it has', () => {
  expect(formatParamStr({ enterpriseId: '1', RefId: '', travelerName: 'Li & Wu' })).toBe('&EnterpriseId=1&travelerName=Li%20%26%20Wu')
  expect(formatParamStr({})).toBe('')
})

test('a start request without an answer counts as its empty value', async () => {
  service.signIn('traveller')
  for (const { address } of [
    GetVersionInfo,
    GetPublicConfigValue,
    GetPublicConfigure,
    GetEnterpriseConfigListByConfigType,
  ]) service.failNext(address)
  await launch()
  expect(GetSettings().startConfigs).toEqual([null, '', '', { toLineIndex: false, version: '2.0' }])
})

test('a start whose answer about the home does not come leads to one all the same', async () => {
  service.signIn('pointsSaver')
  changeSettings({ isOpenBonusPoints: undefined })
  for (const _ of [1, 2]) service.failNext(GetEnterpriseBonusPointsOpenStatus.address)
  void launch()
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await vi.waitFor(() => expect(route()).toBe('pages/index/index'))
})

test('a first launch without platform information says so and can be tried again', async () => {
  service.failNext(getPlatInfoApi.address)
  const page = await launch()
  expect([page.errorMsg, route()]).toEqual(['暂时连接不上服务，请稍后重试', 'pages/index2.0/start'])
  await page.begin()
  expect(route()).toBe('pages/loginAndRegister/login/login')
})

test('a back-office token signs in, replacing every account field of an earlier member', async () => {
  service.signIn('sales')
  const accounts = membersOf(service.world).signIn('13800000002')
  changeSettings({ EnterpriseId: 1, RoleInfoList: [{ RoleName: '销售' }] })
  service.answerNext(GetCustomerInfoByToken.address, ok({ Customers: accounts }))
  await launch({ backlogintoken: 'token' })
  const { MemberId, EnterpriseId } = accounts[0]!
  expect(GetSettings()).toMatchObject({ Customers: accounts, EnterpriseId, RoleInfoList: [], MemberInfo: { MemberId, EnterpriseId } })

  service = startService()
  await launch({ backlogintoken: 'old' })
  expect([route(), dialogs.toast?.title]).toEqual(['pages/loginAndRegister/login/login', expect.any(String)])
})

test('who has left the start page before the answer about a back-office token stays who he is', async () => {
  const { MemberId } = service.signIn('sales')
  const { backLoginToken: backlogintoken } = membersOf(service.world).all.find(({ person }) => person.phone === '13800000002')!
  const arrive = service.slow(GetCustomerInfoByToken.address)
  const started = launch({ backlogintoken }).catch((refusal: unknown) => expect(refusal).toBeUndefined())
  await vi.waitFor(() => expect(service.calls(GetCustomerInfoByToken.address)).toHaveLength(1))
  reLaunch('/pages/my2.0/feedback/index')
  arrive()
  await started
  expect([route(), GetSettings().MemberInfo?.MemberId]).toEqual(['pages/my2.0/feedback/index', MemberId])
})

test('a partner\'s code leads home; one that is refused, to the login page', async () => {
  vi.stubGlobal('location', { search: `?ticket=${signOnCodesOf(service.world).issue('13800000002')}`, hash: '' })
  await launch()
  expect([route(), GetSettings().MemberName]).toEqual(['pages/index3.0/veldra/index', '林晓'])

  // Another address starts the app anew.
  resetGlobalData()
  vi.stubGlobal('location', { search: '?ticket=old', hash: '' })
  await launch()
  expect([route(), dialogs.toast?.title]).toEqual(['pages/loginAndRegister/login/login', '授权已失效，请重新打开'])

  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1028' })
  const page = await launch()
  Object.assign(configuredIds(), { plantId })
  vi.unstubAllGlobals()
  expect([route(), page.errorMsg]).toEqual(['pages/index2.0/start', '授权已失效，请重新打开'])
})

test('inside another platform\'s app whose session has ended signs in by SMS where a page waits, still in its channel', async () => {
  service.signIn('traveller')
  changeSettings({ RefId: promotionRefId })
  openPage(() => ({}), {}, 'pages/my2.0/feedback/edit')
  setCustomerNull()
  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1033' })
  await launch()
  Object.assign(configuredIds(), { plantId })
  expect([route(), GetSettings().RefId]).toEqual(['pages/loginAndRegister/login/login', promotionRefId])
})

test('inside another platform\'s app, whose token is refused without a word does not go on as whoever was signed in before', async () => {
  service.signIn('approver')
  service.answerNext(GetCustomerInfoByToken.address, refuse(''))
  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1028' })
  const page = await launch({ backlogintoken: 'old' })
  Object.assign(configuredIds(), { plantId })
  expect([route(), page.errorMsg]).toEqual(['pages/index2.0/start', '出错了，请稍后再试'])
})

test('without DingTalk\'s code its user does not go on as whoever was signed in before', async () => {
  service.signIn('approver')
  vi.stubGlobal('location', { search: '?corpId=ding1', hash: '' })
  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1028' })
  const page = await launch()
  Object.assign(configuredIds(), { plantId })
  vi.unstubAllGlobals()
  expect([route(), page.errorMsg]).toEqual(['pages/index2.0/start', '钉钉授权没有成功，请重试'])
})

test('an edition\'s own service is asked from then on, also by web-view pages after a reload', async () => {
  const apiUrl = 'https://own.example/norvant'
  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1033' })
  vi.stubGlobal('location', { search: '?code=c', hash: '' })
  service.answerNext(getPlatInfoApi.address, ok({ ...editions.veldra, apiUrl }))
  await launch()
  Object.assign(configuredIds(), { plantId })
  vi.unstubAllGlobals()
  expect(service.calls(Login.address)).toMatchObject([{ url: `${apiUrl}/b2b/Customer/LoginV2`, body: { type: 5 } }])

  await startApp()
  expect(GetSettings()).toMatchObject({ currentApi: `${apiUrl}/`, platId: editions.veldra.platId })

  // Another member's edition has none, and no platform either.
  service.signIn('traveller')
  await loadEdition()
  const { currentApi, platId } = GetSettings()
  expect([currentApi?.startsWith(apiUrl), platId]).toEqual([false, undefined])
})

test('a channel visitor enters with the channel\'s account only where the deployment has one', async () => {
  Object.assign(deployment, { quvexRefId: '300' })
  const query = { traceId: 't1', RefId: '300' }
  await launch(query)
  expect(route()).toBe('pages/loginAndRegister/login/login')

  Object.assign(deployment, { quvexMemberId: 'channel', quvexToken: 'secret', quvexAppkey: 'channel' })
  await launch(query)
  expect(GetSettings()).toMatchObject({ RefId: '300', CompanyName: '渠道-Quvex', MemberInfo: { MemberId: 'channel' } })
  await vi.waitFor(() => expect(route()).toBe('pages/product3.0/hotel/index/index'))

  useCommonStore().setQuvexUserInfo({ phone: '13800000001', MemberId: 'visitor', Token: 'his', EnterpriseId: 7 })
  await launch(query)
  expect(GetSettings().MemberInfo).toMatchObject({ MemberId: 'visitor', Token: 'his' })
})

test('whoever opens the app itself after a visit by the channel is neither the channel\'s account nor booked for it', async () => {
  Object.assign(deployment, { quvexMemberId: 'channel' })
  changeAccount({ MemberId: 'channel', Token: 'shared', MemberName: '', EnterpriseId: 7, EnterpriseName: '' }, { RefId: '219' })
  await launch()
  expect([route(), GetSettings().RefId, service.calls(GetVersionInfo.address)]).toEqual(['pages/loginAndRegister/login/login', '', []])

  service.signIn('traveller')
  for (const RefId of ['219', '160']) {
    changeSettings({ RefId })
    await launch()
    expect(GetSettings()).toMatchObject({ isLogin: true, RefId: '' })
  }
})

test.each([
  { values: { 149: '1', 166: '1' }, result: { toLineIndex: true, version: '2.0' }, superEconomy: true, canChange: true },
  { values: { 149: '1' }, result: { toLineIndex: true, version: '3.0' }, superEconomy: true, canChange: true },
  { values: { 168: '1', 153: '1' }, result: { toLineIndex: false, version: '3.0' }, superEconomy: false, canChange: false },
])('the line pages and switches of $values', async ({ values, result, superEconomy, canChange }) => {
  const ConfigTypeList = Object.entries(values).map(([code, ConfigValue]) => ({ ConfigType: Number(code), ConfigValue }))
  service.answerNext(GetEnterpriseConfigListByConfigType.address, ok({ ConfigTypeList }))
  expect(await getPublicConfigOfJumpLineIndex()).toEqual(result)
  expect(await $dataManager.getCacheData('configure')).toEqual({ showSuperEconomy: superEconomy })
  expect(useCommonStore().travelBillCanChange).toBe(canChange)
})
