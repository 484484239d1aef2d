import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { useHomeStore } from '@/common/store/home'
import { refuse, startService } from '../../../service/testing'
import { homeLines } from './lines'

const { hotel, flight, train, car, takeout } = productTypeConfig
const start = '/pages/index2.0/start'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each<[number, Settings, string]>([
  [train, {}, '/pages/product2.0/lineIndex?productType=6'],
  [0, {}, '/pages/product2.0/lineIndex?productType=1'],
  [takeout, {}, '/pages/product3.0/takeout/index'],
  [hotel, { IsPermittedBookHotel: false, IsPermittedBookInternationalHotel: false }, '/pages/product2.0/lineIndex?productType=1'],
  [hotel, { RefId: '152', IsPermittedBookHotel: false }, '/pages/product2.0/lineIndex?productType=1'],
  [hotel, { RefId: '152', IsPermittedBookHotel: false, IsPermittedBookInternationalHotel: false }, '根据贵司的差旅标准，您目前不能使用酒店功能。'],
  [car, { RefId: '152', IsPermittedUseCar: false, IsPermittedUseCarTemp: false, IsPermittedUseCarWork: false }, '根据贵司的差旅标准，您目前不能使用用车功能。'],
  [takeout, { RefId: '152' }, '根据贵司的差旅标准，您目前不能使用餐饮功能。'],
  // Not known yet.
  [takeout, { RefId: '152', IsUserNewExpense: undefined }, '/pages/product3.0/takeout/index'],
])('product %i with %j: %s', async (productType, settings, result) => {
  changeSettings(settings)
  await homeLines().goDetailPage(productType)
  expect(dialogs.modals[0]?.content ?? addressOf(currentPage()!)).toBe(result)
})

test('a booking goes under the application it was begun from; one channel keeps its own', () => {
  const { goDetailPage } = homeLines()
  goDetailPage(train, 'SQ1')
  expect(GetSettings().ProcessInstanceId).toBe('SQ1')
  changeSettings({ RefId: deployment.entryApplyRefId })
  goDetailPage(flight)
  expect(GetSettings().ProcessInstanceId).toBe('SQ1')
  goDetailPage(takeout)
  expect(useHomeStore().dailogTip).toBe('')
  changeSettings({ RefId: '' })
  goDetailPage(train)
  expect(GetSettings().ProcessInstanceId).toBe('')
})

test('a channel forgets the last car service, and leaves an application to the search to refuse', () => {
  changeSettings({ RefId: '152', IsPermittedBookTrain: false })
  globalData.platformType = 3
  homeLines().goDetailPage(car)
  expect(globalData.platformType).toBe(-1)
  homeLines().goDetailPage(train, 'SQ1')
  expect(dialogs.modals).toEqual([])
})

test('a refused member opens nothing until he is no longer refused; some enterprises have no trains', async () => {
  useHomeStore().setHome({ customerError: '贵公司的服务已到期' })
  service.answerNext(GetCustomerIndexInfo.address, refuse('贵公司的服务已到期'))
  await expect(homeLines().goDetailPage(train)).rejects.toMatchObject({ Msg: '贵公司的服务已到期' })
  expect(addressOf(currentPage()!)).toBe(start)
  await homeLines().goDetailPage(train)
  expect(addressOf(currentPage()!)).toContain('lineIndex')
  const { lines } = homeLines()
  expect(lines.value).toHaveLength(5)
  vi.spyOn(deployment, 'noTrainLineEnterpriseIds', 'get').mockReturnValue(['1001'])
  expect(homeLines().lines.value.map(({ name }) => name)).toEqual(['酒店', '机票', '用车', '餐饮'])
})
