import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateTo, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetCommonCurrentLocation } from '@/common/endpoints/cities/location'
import {
  getVeldraRewardTotalApi,
  getVeldraRewardTotalByMonthApi,
  pageVeldraRewardRecordByMonthApi,
} from '@/common/endpoints/enterprise/rewards'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { frequentlyUsedIndexApi } from '@/common/endpoints/member/frequentlyUsed'
import { globalData } from '@/common/globalData'
import { changeSettings, GetSettings } from '@/common/settings'
import { useTempVeldraStore } from '@/common/store/tempVeldra'
import { resetSettingData, switchEnterprise } from '@/mixins/member/switchEnterprise'
import { refuse, startService } from '../../../../service/testing'
import type { PersonName } from '../../../../service/subjects/members/people'
import { VeldraIndexPage } from './VeldraIndexPage'
import { veldraPerformance } from './veldraPerformance'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16T10:00:00+08:00' })
  globalData.clockLag = service.world.clock.now().valueOf() - Date.now()
  phone.position = async () => ({ latitude: 31.236, longitude: 121.505, type: 'gcj02' })
})

async function openHome(name: PersonName) {
  service.signIn(name)
  const home = openPage(VeldraIndexPage)
  await home.fire('load')
  await home.fire('show')
  await vi.waitFor(() => expect([typeof home.hasRewards, home.isLocating]).toEqual(['boolean', false]))
  return home
}
type Home = Awaited<ReturnType<typeof openHome>>
const textsOf = (entries: { text: string }[]) => entries.map(({ text }) => text).join(' ')
const tap = ({ productLines, tools }: Home, text: string) => [...productLines, ...tools].find(entry => entry.text === text)!.open()
const opened = () => addressOf(currentPage()!)

test.each<[PersonName, string, boolean]>([
  ['traveller', '机票 外卖', false],
  ['approver', '机票 外卖 添加员工 企业充值', false],
  ['sales', '机票 外卖 添加员工', true],
  ['owner', '机票 外卖', true],
])('tools and rewards of the %s', async (name, tools, hasRewards) => {
  const home = await openHome(name)
  expect([textsOf(home.tools), home.hasRewards]).toEqual([tools, hasRewards])
})

test('a home for sales staff stays as it is until the service has told who he is in another enterprise', async () => {
  const home = await openHome('sales')
  resetSettingData(GetSettings().Customers![1]!)
  expect([textsOf(home.tools), home.hasRewards]).toEqual(['机票 外卖 添加员工', true])
  changeSettings(({ MemberInfo }) => void (MemberInfo!.CustomerName = '吴桐'))
  expect(home.hasRewards).toBe(false)
})

test('sales staff orders rides and takeout for the hotel group alone', async () => {
  const home = await openHome('sales')
  tap(home, '用车')
  tap(home, '外卖')
  expect([opened(), ...dialogs.modals.map(({ content }) => content)]).toEqual(['/pages/test', '不能代订用车', '不能代订外卖'])
  changeSettings({ EnterpriseId: 1004 })
  tap(home, '用车')
  expect(opened()).toBe('/pages/product3.0/car/index/index')
})

test('before anybody knows that he is sales staff, a ride waits for the answer', async () => {
  service.signIn('sales')
  changeSettings({ IsUserNewExpense: undefined })
  const arrive = service.slow(GetCustomerIndexInfo.address)
  const home = openPage(VeldraIndexPage)
  void home.fire('load')
  tap(home, '用车')
  arrive()
  await vi.waitFor(() => expect([opened(), dialogs.modals[0]?.content]).toEqual(['/pages/test', '不能代订用车']))
})

test('the hotel search begins where the member is', async () => {
  changeSettings({ HotelSearchData: { CityId: '5_226', Date: ['2026-03-20', '2026-03-21'] }, isInternationalHotel: true })
  const home = await openHome('traveller')
  expect(GetSettings()).toMatchObject({
    isInternationalHotel: false,
    HotelSearchData: {
      CityId: '5_321',
      CityName: '上海',
      Date: [],
      Rank: 1,
      postion: { Name: '13_上海', Location: [31.236, 121.505], CoordType: 'gcj02' },
    },
  })
  expect(home.nearHotelList).toHaveLength(10)
  expect(home.headerHotel).toEqual({ id: home.nearHotelList[0]!.HotelId, name: home.nearHotelList[0]!.HotelName })
})

const kept = { CityId: '5_226', Date: ['2026-03-20', '2026-03-21'] }
const beijing = { CityId: '5_53', CityName: '北京', Date: [], postion: {} }
test.each([
  ['a position that the phone does not find', () => (phone.position = () => Promise.reject(new Error('timeout'))), beijing],
  ['a position that the service does not know', () => service.answerNext(GetCommonCurrentLocation.address, refuse('当前位置不在服务范围内')), beijing],
  ['a member who does not want to be found', () => (phone.position = () => Promise.reject({ code: 1 })), kept],
  ['no reply', () => service.failNext(GetCommonCurrentLocation.address), kept],
])('%s: no hotels near, and the often used one heads the page', async (_, fail, search) => {
  changeSettings({ HotelSearchData: kept })
  fail()
  const home = await openHome('traveller')
  expect(GetSettings().HotelSearchData).toMatchObject(search)
  expect([home.nearHotelList, home.headerHotel]).toEqual([[], { id: 321009, name: '徐汇林荫酒店' }])
})

test('a late position leaves the search alone that the member has begun meanwhile', async () => {
  const arrive = service.slow(GetCommonCurrentLocation.address)
  service.signIn('traveller')
  const home = openPage(VeldraIndexPage)
  await home.fire('load')
  await home.fire('show')
  expect([home.commonlyUsedList?.length, home.headerHotel]).toEqual([5, undefined])
  navigateTo('/pages/product3.0/hotel/index/index')
  changeSettings({ HotelSearchData: kept })
  arrive()
  await vi.waitFor(() => expect(home.nearHotelList).toHaveLength(10))
  expect(GetSettings().HotelSearchData).toEqual(kept)
})

test('what the member books often stands at once next time, also when the service refuses; nobody else sees it', async () => {
  const { address } = frequentlyUsedIndexApi
  const home = await openHome('traveller')
  const names = ['徐汇林荫酒店', '虹桥机场T2-首都机场T3', '上海虹桥-北京南', '公司 江畔科技大厦', '虹桥国际机场']
  expect(home.commonlyUsedList?.map(({ nameStr }) => nameStr)).toEqual(names)
  expect(home.commonlyUsedList?.map(({ subNameStr }) => subNameStr))
    .toEqual([undefined, '08:00起飞 诺万航空NV1021', '07:00出发 G2', undefined, undefined])

  service.answerNext(address, refuse('系统繁忙'))
  const next = await openHome('traveller')
  expect([next.commonlyUsedList?.length, dialogs.toast?.title]).toEqual([5, '系统繁忙'])
  service.failNext(address)
  expect((await openHome('owner')).commonlyUsedList).toEqual([])
})

// ---- rewards

const monthCalls = () => service.calls(getVeldraRewardTotalByMonthApi.address).map(({ body: { year, month } }) => [year, month])

async function openRewards() {
  service.signIn('sales')
  const rewards = openPage(veldraPerformance)
  await vi.waitFor(() =>
    expect([rewards.records.rows.length, rewards.total?.enterpriseNum, rewards.monthTotal?.enterpriseNum]).toEqual([10, 25, 12]))
  return rewards
}

test('rewards come page by page, and month by month', async () => {
  const rewards = await openRewards()
  service.failNext(pageVeldraRewardRecordByMonthApi.address)
  await rewards.fire('reachBottom')
  expect([rewards.records.rows.length, rewards.records.status]).toEqual([10, 'more'])
  await rewards.fire('reachBottom')
  await rewards.fire('reachBottom')
  expect([rewards.records.rows.length, rewards.records.status]).toEqual([12, 'noMore'])
  expect(service.calls(pageVeldraRewardRecordByMonthApi.address).map(({ body }) => body.pageIndex)).toEqual([1, 2, 2])

  await rewards.pickMonth('2026-01')
  expect([rewards.records.rows, rewards.monthTotal?.consumeTotalPrice, rewards.total?.enterpriseNum]).toEqual([[], 0, 25])
  expect(monthCalls()).toEqual([[2026, 3], ['2026', '01']])
})

test('a month picked while another loads wins', async () => {
  const rewards = await openRewards()
  const arrivals = [pageVeldraRewardRecordByMonthApi, getVeldraRewardTotalByMonthApi].map(({ address }) => service.slow(address))
  const older = rewards.pickMonth('2025-12')
  await rewards.pickMonth('2026-02')
  for (const arrive of arrivals) arrive()
  await older
  expect([rewards.date, rewards.records.rows.length, rewards.monthTotal?.enterpriseNum]).toEqual(['2026-02', 5, 5])
})

test('without an answer no figures show, least of all another month\'s; the foot of the list asks again', async () => {
  const rewards = await openRewards()
  service.offline()
  await rewards.pickMonth('2026-02')
  expect([rewards.monthTotal, rewards.records.rows, rewards.records.status]).toEqual([undefined, [], 'more'])
  service.offline(false)
  await rewards.loadMore()
  expect([rewards.monthTotal?.enterpriseNum, rewards.records.rows.length]).toEqual([5, 5])
})

test('after a switch to another enterprise its rewards show, of the same month', async () => {
  const rewards = await openRewards()
  await rewards.pickMonth('2026-01')
  switchEnterprise(GetSettings().Customers![1]!)
  const store = useTempVeldraStore()
  store.setVeldraProperty({ key: 'isEnterpriseChange', value: true })
  await vi.waitFor(() =>
    expect([rewards.date, rewards.total?.enterpriseNum, rewards.monthTotal?.enterpriseNum]).toEqual(['2026-01', 18, 12]))
  expect([store.isEnterpriseChange, service.calls(getVeldraRewardTotalApi.address).length]).toEqual([false, 2])
  resetSettingData(GetSettings().Customers![0]!)
  expect(rewards.total).toBeUndefined()
})
