import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage } from '@/kit/page'
import { pageBonuspointsDetailApi } from '@/common/endpoints/points/points'
import { getTravelSubsidyPatternConfigApi } from '@/common/endpoints/subsidies/subsidies'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { switchEnterprise } from '@/mixins/member/switchEnterprise'
import { openEntry } from '@/mixins/my/entries'
import { openShown, startService } from '../../../../service/testing'
import { CashbackDetailPage, PointsDetailPage } from './ledgerPages'
import { MyPageV2 } from './MyPageV2'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('consultant')
})

const keys = (menu: { type: string }[]) => menu.map(({ type }) => type).join(' ')
const switchTo = (account: number) => switchEnterprise(GetSettings().Customers![account]!)

test('menu and figures follow a switch of the enterprise, there and back', async () => {
  await getEnterpriseConfigs()
  const page = await openShown(MyPageV2)
  const spent = () => page.customer.value?.OrderStatistics?.TotolStatistics?.TotalPrice
  const shown = () => [keys(page.allIcons), spent(), page.points.value?.balancePoints]
  const atLanshan = ['zhye clbz ysed clsqd my-travel-subsidy wdlc fp fb', 4960.1, 1280]
  await expect.poll(shown).toEqual(atLanshan)
  expect(page.cashback.value).toBe(1253.5)

  switchTo(1)
  await page.fire('show')
  await expect.poll(shown).toEqual(['zhye clbz ysed clsqd fp fb', 8400, -30])
  expect([page.companyName, page.cashback.value, currentPage()!.route]).toEqual(['北辰工程有限公司', 0, 'pages/test'])
  switchTo(0)
  await expect.poll(shown).toEqual(atLanshan)

  switchTo(2)
  await page.fire('show')
  expect(currentPage()!.route).toBe('pages/my/index/index')
})

test.each([
  ['consultant', '1083', 'fp fb czjl'],
  ['pointsSaver', '1083', 'fp fb'],
  ['consultant', '1081', 'fp'],
] as const)('the end of the menu of %s on platform %s', async (member, platId, end) => {
  service.signIn(member)
  changeSettings({ platId })
  expect(keys((await openShown(MyPageV2)).allIcons).split('clsqd ')[1]).toBe(end)
})

test('a coupon call that fails leaves no count; the cached bindings stay when their call fails', async () => {
  const { coupons, bindings } = await openShown(MyPageV2)
  service.failNext('GetMyCouponList')
  service.failNext('GetSupplierMemberContrast')
  const again = await openShown(MyPageV2)
  expect([coupons.value, again.coupons.value, again.coupons.failure]).toEqual([15, undefined, '网络异常，请检查网络'])
  expect([again.bindings.supplierBindList, again.bindings.supplierSign]).toEqual([bindings.supplierBindList, undefined])
})

test.each([
  ['fp', true, '/pages/my2.0/invoice/index'],
  ['fp', false, '/pages/invoice/index/index'],
  ['xx', false, '/pages/my/userInfo/userInfo'],
  ['sc', true, '/pages/my/collection/collection'],
  ['zx', true, '/pages/my/customerService/customerService'],
  ['cccc', true, '/pages/index3.0/offenUsed/index?productType=6'],
  ['my-travel-subsidy', true, '/pages/bill/subsidy-v3/subsidy-list'],
] as const)('in the hotel group\'s edition %s (newest page: %s) leads to %s', async (key, isNewest, address) => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: 1004 })
  await openEntry(key, isNewest)
  expect(addressOf(currentPage()!)).toBe(address)
})

test('subsidies whose rule did not load lead nowhere until the service has told', async () => {
  useCommonStore().setSubsidyPermission()
  const before = currentPage()
  service.answerNext(getTravelSubsidyPatternConfigApi.address, { code: '0001', message: '规则维护中' })
  await expect(openEntry('my-travel-subsidy')).rejects.toMatchObject({ message: '规则维护中' })
  expect(currentPage()).toBe(before)
  await openEntry('my-travel-subsidy')
  expect(currentPage()).not.toBe(before)
})

test('the points list asks again for a page that failed, and drops the reply for a tab that was left', async () => {
  const { address } = pageBonuspointsDetailApi
  service.failNext(address)
  const page = await openShown(PointsDetailPage)
  const { ledger } = page
  expect([ledger.list.status, ledger.list.failure]).toEqual(['more', '网络异常，请检查网络'])
  await ledger.next()
  service.failNext(address)
  await page.fire('reachBottom')
  await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect(service.calls(address).map(({ body }) => body.currentIndex)).toEqual([1, 1, 2, 2])
  expect(ledger.list.rows).toHaveLength(20)

  const arrive = service.slow(address)
  const late = ledger.changeTab(2)
  await ledger.changeTab(3)
  arrive()
  await late
  expect([ledger.list.rows.map(({ amount }) => amount), ledger.list.status]).toEqual([[-40, -60], 'noMore'])
})

test('a ride needs points', async () => {
  const page = await openShown(PointsDetailPage)
  await vi.waitUntil(() => page.totalIntegral)
  changeSettings({ BonusPointsUseCarLimited: 2000 })
  await page.toUseCar()
  expect(dialogs.modals[0]!.content).toBe('您的可使用积分低于2000，无法因私用车。')
  changeSettings({ BonusPointsUseCarLimited: 500 })
  await page.toUseCar()
  expect(addressOf(currentPage()!)).toBe('/pages/product3.0/car/index/index?isPoint=1')
})

test('the reward that is not in force yet does not count', async () => {
  const { totals, ledger } = await openShown(CashbackDetailPage)
  await ledger.changeTab(2)
  expect(totals.value).toEqual({ balance: '1,253.5', earned: '1,296', saved: '6,480' })
  expect(ledger.list.rows).toMatchObject([{ amount: 86, time: '生效时间：2026-03-19' }])
})
