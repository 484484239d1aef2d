import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetFlightRecommendByLocation, privateRecommendHotelsApi } from '@/common/endpoints/home/recommendations'
import { CheckCustomerPhone } from '@/common/endpoints/member/profile'
import { getUserAuthenticationInfoApi } from '@/common/endpoints/member/role'
import { GetEnterpriseBonusPointsInfoDesc } from '@/common/endpoints/points/points'
import { getHotelSearch } from '@/common/hotel/search'
import { changeSettings, GetSettings, SetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { endApplication } from '@/common/trip'
import type { PersonName } from '../../service/subjects/members/people'
import { ok, refuse, startService, leaveSettings } from '../../service/testing'
import { HomeIndexPage } from './index/HomeIndexPage'
import { HomeIndex2Page } from './index2.0/home/HomeIndex2Page'
import { highlighted, pointsRules } from './index2.0/home/pointsRules'
import { privateOffers } from './index2.0/home/privateOffers'
import { Index3Page } from './index3.0/Index3Page'
import { LineIndexPage } from './product2.0/lineIndex/LineIndexPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  phone.position = async () => ({ latitude: 31.236, longitude: 121.505, type: 'gcj02' })
})

async function open<Logic extends object>(name: PersonName, logic: () => Logic, query: Query = {}) {
  service.signIn(name)
  const page = openPage(logic, query)
  await page.fire('load')
  await page.fire('show')
  return page
}
const opened = () => addressOf(currentPage()!)
const textsOf = (entries: { text: string }[]) => entries.map(({ text }) => text).join(' ')

test('the first home folds the applications, and books one order under the one that is tapped', async () => {
  const home = await open('applicant', HomeIndexPage)
  await vi.waitFor(() => expect(home.showApplications).toBe(true))
  expect([home.canUnfold, home.filterExtendOrderList.length]).toEqual([true, 1])
  home.setShowAllTravelList()
  home.goDetailPage(0, home.filterExtendOrderList[1]!.ProcessInstanceId)
  const lines = openPage(LineIndexPage, currentPage()!.query)
  expect(lines.processInstanceId).toBe('SQ20260002')
  endApplication()
  expect(lines.processInstanceId).toBe('')
})

test.each<[string, () => object]>([
  ['first home', HomeIndexPage],
  ['home 2.0', HomeIndex2Page],
  ['home 3.0', Index3Page],
])('the %s asks for the member\'s phone number at every show, until there is one', async (_, logic) => {
  const member = service.signIn('classic')
  member.customer.IsHasPhone = false
  const page = openPage(logic)
  await page.fire('load')
  async function callsAfterShow() {
    await page.fire('show')
    return service.calls(CheckCustomerPhone.address).length
  }
  service.failNext(CheckCustomerPhone.address)
  expect([await callsAfterShow(), await callsAfterShow()]).toEqual([1, 2])
  member.customer.IsHasPhone = true
  expect([await callsAfterShow(), await callsAfterShow()]).toEqual([3, 3])
})

test('channel 152 has no car line', async () => {
  const home = await open('classic', HomeIndexPage)
  changeSettings({ RefId: '152' })
  expect(home.lines.map(({ name }) => name).join(' ')).toBe('酒店 机票 火车票 餐饮')
})

test.each<[Query, number, number]>([
  [{}, 0, 1],
  [{ productType: '9' }, 0, 1],
  [{ productType: '7', istravelbussiness: '0' }, 3, 0],
  [{ 'productType': '5', 'from-private-recommend': 'true' }, 1, 0],
  [{ 'from-private-recommend': 'true', 'istravelbussiness': '1' }, 0, 1],
])('the line index with %j shows slide %i for purpose %i', async (query, slide, purpose) => {
  service.signIn('classic')
  leaveSettings({ ProcessInstanceId: 'SQ20260001' })
  const page = openPage(LineIndexPage, query)
  await page.fire('load')
  expect([page.currentLineIndex, GetSettings().bookingMethod, !!page.processInstanceId]).toEqual([slide, purpose, !!purpose])
})

test.each([
  [1, '首页 差旅标准', '/pages/my2.0/queryStandard/queryStandard?isList=0&type=6'],
  [2, '客服 行程', '/pages/order3.0/triplist?notNeedTabar=1'],
])('the line index with bar %i offers %s', (showBottomNavbar, texts, address) => {
  const page = openPage(LineIndexPage, { productType: '6' })
  useConfigStore().setAppConfig({ showBottomNavbar })
  void page.bottomNavbar[1]!.open()
  expect([textsOf(page.bottomNavbar), opened()]).toEqual([texts, address])
})

test('a verified member gets no banner; one under review is told to wait', async () => {
  service.answerNext(getUserAuthenticationInfoApi.address, ok({ isRoleVerification: true, status: 3 }))
  const page = await open('classic', LineIndexPage)
  expect(page.needIdentityAuthentication).toBe(false)
  service.answerNext(getUserAuthenticationInfoApi.address, ok({ isRoleVerification: true, status: 2 }))
  await page.fire('show')
  page.toAuthentication()
  expect([page.needIdentityAuthentication, dialogs.modals[0]?.content]).toEqual([true, '您已经提交认证，请等待审核'])
})

test('home 3.0 leaves out hidden tools, and explains closed ones', async () => {
  const home = await open('pointsSaver', Index3Page)
  await vi.waitFor(() => expect(GetSettings().tripayMessage && useConfigStore().appConfig.isDidiEntrance).toBe(true))
  useConfigStore().setAppConfig({ hideIndexTakeOut: true })
  expect(textsOf(home.tools)).toBe('私车公用 因公付 出差申请')
  home.tools[1]!.open()
  expect(dialogs.modals[0]?.content).toBe('贵公司尚未邀请您使用商务卡，请联系管理员')
})

test('home 2.0 keeps the purpose when the business card is refused', async () => {
  const home = await open('classic', HomeIndex2Page, { isPrivate: '1' })
  await vi.waitFor(() => expect(home.filterTabs.map(({ name }) => name)).toEqual(['因公出行', '个人消费', '商务卡']))
  expect(GetSettings().bookingMethod).toBe(0)
  home.changeTab(0)
  await home.changeTab(3)
  expect([home.tabType, GetSettings().bookingMethod]).toEqual([0, 1])
})

test('the points rules highlight one pair of marks, and have a text of their own', async () => {
  expect(highlighted('a$$b$$c$$d$$').replace(/ style="[^"]*"/, '')).toBe('a<span>b</span>c$$d$$')
  service.signIn('classic')
  service.failNext(GetEnterpriseBonusPointsInfoDesc.address)
  const { integralRuleData, getIntefralRule } = pointsRules()
  await getIntefralRule()
  expect(integralRuleData.value.Title).toBe('升级为企业账户，可额外获得最高125%积分')
})

test.each<[string, () => unknown]>([
  ['a refused location', () => (phone.position = () => Promise.reject({ code: 1 }))],
  ['nobody signed in', () => SetSettings({})],
  ['failed requests', () => {
    service.failNext(privateRecommendHotelsApi.address)
    service.answerNext(GetFlightRecommendByLocation.address, refuse('暂无航班'))
  }],
])('the private offers stop waiting after %s', async (_, spoil) => {
  service.signIn('classic')
  spoil()
  const offers = openPage(privateOffers)
  await offers.load()
  expect([offers.isLoading, offers.cellCount]).toEqual([false, 0])
})

test('an offered hotel opens for the night of its offer', async () => {
  service.signIn('classic')
  const offers = openPage(privateOffers)
  await offers.load()
  const hotel = offers.recommendHotels[0]!
  offers.openHotel({ ...hotel, saleDate: '2030-01-31' })
  expect([opened(), getHotelSearch().Date, GetSettings().HotelSearchDataTemp?.CityId])
    .toEqual([`/pages/product3.0/hotel/detail/detail?Hid=${hotel.hotelId}`, ['2030-01-31', '2030-02-01'], '5_321'])
})
