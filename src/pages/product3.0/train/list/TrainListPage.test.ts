import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, type Opened, openPage, type Query } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { useSearchStore } from '@/common/store/search'
import { resultOf, tapEntry } from '@/componentsV3/common/search-filter/filterLists'
import { searchRecordOf } from '@/mixins/search/trainRoute'
import type { Member } from '../../../../../service/subjects/members/members'
import { signInToRail } from '../../../../../service/subjects/railAccounts/accounts'
import { trainChange } from '@/mixins/train/handOver'
import { answerRow, okFields, openGiven, refuse, reloadPage, startService } from '../../../../../service/testing'
import { TrainListPageV3 } from './TrainListPage'

let service: ReturnType<typeof startService>
let member: Member
const any = ['不限']

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-16T10:00:00') })
  service = startService({ now: '2026-03-16 10:00' })
  member = service.signIn('traveller')
  changeSettings({
    tapDepat: { szm: 'SHA', name: '上海', cityName: '上海', type: 'city' },
    tapArrive: { szm: 'BJS', name: '北京', cityName: '北京', type: 'city' },
    DepartDateTrainJson: { fulldate: '2026-03-17', week: '明天' },
  })
})
afterEach(() => void vi.useRealTimers())

async function begin(page: Opened<ReturnType<typeof TrainListPageV3>>) {
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}
const open = (query: Query = {}) => begin(openPage(TrainListPageV3, query))
function openWithTabs(query: Query = {}) {
  changeSettings({ trainTransferOpen: true })
  return open(query)
}
const searches = (address = 'GetTrainList') => service.calls(address).map(({ body }) => body)
const bar = (sortType: number, ...chips: [type: 0 | 1 | 2 | 3, value: number][]) =>
  ({ sortType, filterList: chips.map(([type, value]) => ({ type, value })) })

function askAhead(params: object = {}, module: 'trainList' | 'transferTrainList' = 'trainList') {
  const store = useSearchStore()
  store.SET_SEARCH_PARAMS({
    module,
    params: {
      DepartStationCode: 'SHA',
      ArriveStationCode: 'BJS',
      DepartDate: '2026-03-17',
      Rank: 0,
      DepartStationList: [],
      ArriveStationList: any,
      TrainTypeList: [],
      TrainDepartTimeList: [],
      pageType: 0,
      ...params,
    },
  })
  return store.fetchData(module)
}

test('draws twenty trains, then the rest, unless a newer search has begun', async () => {
  const { direct, pageTitle } = await open()
  expect([pageTitle, direct.trainList1.length, direct.hasDG]).toEqual(['上海 ⇀ 北京', 20, true])
  await expect.poll(() => direct.trainList1.length).toBeGreaterThan(30)

  await direct.getTrainlist()
  await direct.submitTopFilter(bar(0, [3, 0]))
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(direct.trainList1.map(({ TrainNo }) => TrainNo)).toEqual(['G2'])
})

test('lists a train whose fares and seats the railway has not told yet', async () => {
  const page = await open()
  const [first, second] = page.direct.trainList1
  const { trainSeatList, Price, ...bare } = first!
  service.answerNext('GetTrainList', okFields({ TrainResponse: { TrainList: [bare, second] } }))
  await page.direct.getTrainlist()
  expect(page.direct.trainList1).toHaveLength(2)
})

test.each<[held: object, searches: number]>([
  [{}, 1],
  [{ DepartDate: '2026-03-18' }, 2],
  [{ ArriveStationCode: 'WUH' }, 2],
  [{ pageType: 3 }, 2],
  [{ DepartStationList: ['上海虹桥'] }, 2],
  [{ IsCommonlyUsed: 1 }, 2],
])('a search ahead with %j makes %i in all', async (held, count) => {
  const ahead = askAhead(held)
  const { direct } = await open()
  await ahead
  expect(searches()).toHaveLength(count)
  expect(direct.trainList1[0]).toMatchObject({ TrainNo: 'K2', DepartTime: '2026-03-17 05:50', ArrCityName: '北京' })
})

test('a failed search shows why instead of the older reply, and the newest search wins', async () => {
  const { direct } = await open()
  service.answerNext('GetTrainList', refuse('铁路系统维护中'))
  await direct.submitTopFilter(bar(0, [2, 2]))
  expect(direct).toMatchObject({ isLoaded: true, trainList1: [], noDataMsg: '铁路系统维护中', filterCount: 0 })
  service.failNext('GetTrainList')
  await direct.getTrainlist()
  expect(direct).toMatchObject({ isLoaded: true, trainList1: [], hasFailed: true })

  const arrive = service.slow('GetTrainList')
  const older = direct.getTrainlist()
  await expect.poll(() => searches()).toHaveLength(4)
  await direct.submitTopFilter(bar(1))
  arrive()
  await older
  expect(direct.trainList1[0]!.DepartTime > '2026-03-17 22').toBe(true)
})

test('the bar owns two types and three times, the popup the rest; conditions can be dropped one by one', async () => {
  changeSettings({ TrainTypeIndex: true })
  const { direct } = await open()
  direct.confirmFilter(resultOf(direct.trainScreen, false, true)[0])
  expect([direct.filterCount, searches().length]).toEqual([2, 1])

  const lists = tapEntry(tapEntry(direct.trainScreen, 1, { Id: 2, Name: '' }), 4, { Id: 1, Name: '' })
  await direct.confirmFilter(resultOf(lists, false, false)[0])
  expect(direct.searchFilterValues).toEqual([{ type: 2, value: 1 }])
  await direct.submitTopFilter(bar(5, [2, 4], [3, 0], [0, 0]))
  expect(searches().at(-1)).toMatchObject({ Rank: 5, TrainTypeList: [], TrainDepartTimeList: [1, 4], IsCommonlyUsed: 1 })
  expect([direct.trainList1, direct.filterCount]).toEqual([[], 3])
  expect(direct.selectScreenList.map(({ Name }) => Name.slice(0, 2))).toEqual(['常乘', '仅看', '凌晨', '晚上'])

  await direct.deleteConditionItem(direct.selectScreenList[0]!)
  await direct.deleteConditionItem(direct.selectScreenList[0]!)
  expect(searches().at(-1)).toMatchObject({ TrainDepartTimeList: [1, 4], IsCommonlyUsed: 0, IsOnlyHaveTicket: 0 })
  await direct.clearCondition()
  expect([direct.hasConditions, direct.trainList1.length]).toEqual([false, 20])
  await direct.confirmFilter(resultOf(tapEntry(direct.trainScreen, 5, { Id: 1, Name: '' }), false, false)[0])
  expect([direct.hasConditions, direct.selectScreenList.length]).toEqual([true, 1])
})

test('a day of the strip is searched once', async () => {
  const page = await open()
  page.checkHeaderDate(page.dateList[3]!)
  await page.getTransferList()
  await expect.poll(() => page.direct.isLoaded).toBe(true)
  expect(searches().map(({ DepartDate }) => DepartDate)).toEqual(['2026-03-17', '2026-03-19'])
})

test('a re-search changes nothing until it is confirmed, and then both lists', async () => {
  const page = await openWithTabs({ activeTab: '1' })
  page.handleTitleSearchChange(true)
  page.handleExchangeCity()
  page.handleSelectCity(2)
  answerRow({ szm: 'HGH', name: '杭州东', cityName: '杭州', type: 'station' })
  await page.fire('show')
  await page.checkDateEvent({ fullDate: '2026/03/20', weekView: '周五', monthDay: '' })
  await page.prepareCalendar()
  expect([searches().length, GetSettings().DepartDateTrainJson?.fulldate]).toEqual([1, '2026-03-17'])

  await page.handleTitleSearchConfirm()
  const route = { DepartStationCode: 'BJS', ArriveStationCode: 'HGH', ArriveStationList: ['杭州东'], DepartDate: '2026-03-20' }
  expect([searches().at(-1), searches('SearchTransferTrains').at(-1)]).toMatchObject([route, route])
  expect(searchRecordOf()).toMatchObject({ dSzm: 'BJS', aSzm: 'HGH' })
})

test('a re-search that the phone has ended is there the next day, and searches no day that has passed', async () => {
  const list = await open()
  list.handleTitleSearchChange(true)
  list.handleExchangeCity()
  vi.setSystemTime(new Date('2026-03-18T08:00:00'))
  const { page, loaded } = reloadPage(list, TrainListPageV3)
  await loaded
  expect([page.titleSearch.open, page.titleSearch.depAddressData.name]).toEqual([true, '北京'])
  await page.handleTitleSearchConfirm()
  expect(searches().at(-1)).toMatchObject({ DepartStationCode: 'BJS', DepartDate: '2026-03-18' })
})

test('the change of a ticket has its own route, and no tabs or trains that are not on sale', async () => {
  const change = { OrderSerialNo: 'T1', DepartStation: { Code: 'SHA' }, ArriveStation: { Code: 'HGH' }, DepartTime: '2026-04-05' }
  const query = { isChangeTicket: 'true', showTrainTabs: 'false', ApiUpgradeVersion: '2' }
  const page = await begin(openGiven(trainChange, change, TrainListPageV3, query))
  expect(searches()).toMatchObject([{ ArriveStationCode: 'HGH', DepartDate: '2026-04-05', pageType: 3, ApiUpgradeVersion: '2' }])
  expect([page.pageTitle, page.showTrainTabs, page.direct.isWaitingSale]).toEqual(['改签车次列表', false, true])
  await page.toDetail(page.direct.trainList1[0]!)
  expect(currentPage()!.route).toBe('pages/test')
  page.checkHeaderDate(page.dateList[8]!)
  expect([searches().at(-1)!.DepartDate, GetSettings().DepartDateTrainJson?.fulldate]).toEqual(['2026-04-06', '2026-03-17'])
})

test('a train becomes an often used one; one without fares offers to search again', async () => {
  const { direct, toDetail } = await open()
  const train = (no: string) => direct.trainList1.find(({ TrainNo }) => TrainNo === no)!
  await direct.handleOftenUseClick(train('G4'))
  expect(train('G4').IsCommonlyUsed).toBe(true)
  void toDetail(train('G10'))
  expect(dialogs.modals[0]).toMatchObject({ title: '无法预订', confirmText: '刷新票价' })
})

test('the transfers ask for the rail account on their own tab, also when they were held', async () => {
  await Promise.all([askAhead(), askAhead({}, 'transferTrainList')])
  const page = await openWithTabs()
  expect(page.is12306Logining).toBe(false)
  await page.handleTabClick({ key: '1' })
  expect([page.is12306Logining, searches('SearchTransferTrains').length]).toEqual([true, 1])
  await page.cancelBtnClick()
  expect(page.isTransfer).toBe(false)

  await page.handleTabClick({ key: '1' })
  emitEvent('login12306Success')
  expect([page.is12306Logining, page.transfer.shownRoutes.length]).toEqual([false, 10])
  await page.fire('reachBottom')
  expect(page.transfer.shownRoutes).toHaveLength(20)
})

test('the transfers are searched though the enterprise allows them only after the direct trains, which were held', async () => {
  await askAhead()
  const page = await open()
  changeSettings({ trainTransferOpen: true })
  await page.handleTabClick({ key: '1' })
  expect(page.transfer.trainList.length).toBeGreaterThan(0)
})

test('opened by the face check, it does not ask for the sign-in again', async () => {
  await askAhead({}, 'transferTrainList')
  signInToRail(service.world, member)
  const page = await openWithTabs({ activeTab: '1' })
  expect([page.is12306Logining, page.transfer.shownRoutes.length]).toEqual([false, 10])
})

test('the transfer bar replaces whole lists, and a confirmation that changes nothing does not search', async () => {
  const { transfer } = await openWithTabs({ activeTab: '1' })
  const nanjing = transfer.trainScreen.TransferCityList!.find(({ Name }) => Name === '南京')!
  const lists = tapEntry(tapEntry(transfer.trainScreen, 4, { Id: 1, Name: '' }), 6, nanjing)
  await transfer.confirmFilter(resultOf(lists, true, false)[0])
  await transfer.confirmFilter(resultOf(lists, true, false)[0])
  await transfer.submitTopFilter(bar(0, [0, 0], [2, 2]))
  await transfer.submitTopFilter(bar(5, [0, 0], [2, 2]))
  expect(searches('SearchTransferTrains')).toHaveLength(4)
  expect([transfer.requestParam, transfer.filterCount]).toMatchObject([{ TrainDepartTimeList: [2], FilterRecommendList: [1] }, 3])
  expect(transfer.trainList.length).toBeGreaterThan(0)
  expect(transfer.trainList.every(({ Segments }) => Segments.every(({ HaveTicket }) => HaveTicket))).toBe(true)
})

test.each([
  ['G2,G4', 'pages/product3.0/train/detail/detailTransfer', undefined],
  ['G6,G8', 'pages/test', '第2行程所有座位已售罄'],
  ['G8,G12', 'pages/test', undefined],
])('the transfer %s leads to %s', async (trains, route, toast) => {
  const page = await openWithTabs({ activeTab: '1' })
  await page.toTransferDetail(page.transfer.trainList.find(({ Segments }) => Segments.map(({ TrainNo }) => TrainNo).join() === trains)!)
  expect([currentPage()!.route, dialogs.toast?.title, dialogs.modals]).toEqual([route, toast, []])
})

test('without a route both lists end empty', async () => {
  changeSettings({ tapDepat: undefined, tapArrive: undefined, DepartDateTrainJson: undefined })
  const { direct, transfer } = await openWithTabs()
  expect([direct, transfer]).toMatchObject([{ isLoaded: true, noDataMsg: '请选择出发地和目的地' }, { isLoaded: true, trainList: [] }])
})
