import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { getBusinessStatusByBusinessIdsApi } from '@/common/endpoints/enterprise/config'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { GetEnterpriseBonusPointsOpenStatus } from '@/common/endpoints/points/points'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { useHomeStore } from '@/common/store/home'
import { refuse, startService, leaveSettings } from '../../../service/testing'
import { getUnknownMember } from '@/common/members/customer'
import { toPageByUrl } from './entries'
import { type HomePage, homeMixin } from './member'

const index = GetCustomerIndexInfo.address
const points = GetEnterpriseBonusPointsOpenStatus.address

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

async function openHome(page?: HomePage) {
  const home = openPage(() => homeMixin(page))
  await home.fire('load')
  return home
}
const settled = () => vi.waitFor(() => expect(useHomeStore().customerError || GetSettings().binCompanyInfos).toBeTruthy())

test('a home asks once who the member is, and shows what the record says', async () => {
  service.signIn('approver')
  const footer = { init: vi.fn(), getCount: vi.fn() }
  const load = vi.fn()
  const home = await openHome({ load, footer: () => footer })
  expect([home.companyName.value, home.isManage.value]).toEqual(['江畔科技有限公司', false])
  await vi.waitFor(() => expect(footer.getCount).toHaveBeenCalledOnce())
  expect([home.customerName.value, home.isManage.value, load.mock.calls.length, service.calls(index).length]).toEqual(['林晓', true, 1, 1])

  // A membership that the enterprise offers stays in the list, bound or not.
  expect(GetSettings().binCompanyInfos).toMatchObject([{ SupplierType: 2, IsSupplierMemberContrast: false }, { SupplierType: 10 }])
  await vi.waitFor(() =>
    expect([home.departmentName.value, home.showCostBill.value, GetSettings().haveScgyModule]).toEqual(['产品部', true, true]))
})

test('other pages ask only for a member of whom nothing is known', async () => {
  service.signIn('traveller')
  changeSettings({ IsUserNewExpense: undefined })
  await getUnknownMember()
  await getUnknownMember()
  expect(service.calls(index)).toHaveLength(1)
})

test('nobody signed in: nothing is asked', async () => {
  const home = await openHome()
  expect([home.isLogin.value, home.customerName.value, service.calls('').length]).toEqual([false, '请登录', 0])
})

test('a refused member is told so by every entry, until the service knows him again', async () => {
  service.signIn('traveller')
  service.answerNext(index, refuse('贵公司的服务已到期'))
  const home = await openHome()
  await settled()
  dialogs.toast = undefined
  service.answerNext(index, refuse('贵公司的服务已到期'))
  await expect(toPageByUrl('/pages/expenseControl/costList')).rejects.toBeDefined()
  expect([dialogs.toast, currentPage()!.route]).toMatchObject([{ title: '贵公司的服务已到期' }, 'pages/test'])
  home.appLoad()
  await vi.waitFor(() => expect(useHomeStore().customerError).toBe(''))
})

test('without a network the home loads when it is back, unless the page was left', async () => {
  service.signIn('traveller')
  service.offline()
  const load = vi.fn()
  for (const isLeft of [true, false]) {
    let comeBack: (() => void) | undefined
    phone.networkBack = () => new Promise(resolve => comeBack = resolve)
    const home = openPage(() => homeMixin({ load }))
    const loaded = home.fire('load')
    await vi.waitFor(() => expect(comeBack).toBeDefined())
    if (isLeft) home.close()
    comeBack!()
    await loaded
    expect(load).toHaveBeenCalledTimes(isLeft ? 0 : 1)
  }
})

test.each([[undefined, ''], ['151', 'SQ1']])('a home of channel %s leaves the application "%s" for the next trip', async (RefId, id) => {
  service.signIn('traveller')
  leaveSettings({ RefId, ProcessInstanceId: 'SQ1' })
  openPage(() => homeMixin(), {}, 'pages/index/index')
  expect(GetSettings().ProcessInstanceId).toBe(id)
})

test.each<[Settings, string]>([
  [
    { ToPage: 'orderdetail', ToOrderDetailSerialNo: 'N', SinglePointLoginProductType: 6 },
    '/pages/order/trainOrderDetail/trainOrderDetail?orderNo=N',
  ],
  [{ ToPage: 'orderdetail', SinglePointLoginProductType: 1 }, '/pages/order3.0/triplist?productType=1'],
  [{ SinglePointLoginProductType: 6 }, '/pages/test'],
])('a sign-on with %j leads to %s, once', async (target, address) => {
  service.signIn('traveller')
  changeSettings(target)
  await openHome()
  await settled()
  await vi.waitFor(() => expect(addressOf(currentPage()!)).toBe(address))
  expect(GetSettings().ToPage).toBeFalsy()
})

test.each([['0', 6], ['191', 0], ['192', 0]])('in channel %s a product without a page stays as %i', async (RefId, left) => {
  service.signIn('traveller')
  changeSettings({ RefId, SinglePointLoginProductType: 6 })
  await openHome()
  await settled()
  expect(GetSettings().SinglePointLoginProductType).toBe(left)
})

/** The traveller's second enterprise, which has points. */
async function openBeforeSwitch() {
  service.signIn('traveller')
  const steps: string[] = []
  const home = await openHome({ load: () => void steps.push('load'), reset: () => void steps.push('reset') })
  await settled()
  useHomeStore().setHome({ orderList: [], accountBook: { MyCostAmount: 5 } })
  steps.length = 0
  home.showCheckEnterprise(true)
  expect(home.isEnterpriseListShown.value).toBe(true)
  return { home, steps, other: home.companys.value[1]! }
}

test('another enterprise takes over: identity, points, then everything anew', async () => {
  const { home, steps, other } = await openBeforeSwitch()
  const arrive = service.slow(points)
  const isDone = home.checkEnterprise(other, true)
  expect([home.companyName.value, home.companys.value.length, useHomeStore().orderList, useHomeStore().accountBook])
    .toEqual(['云栖设计有限公司', 2, undefined, undefined])
  expect(service.calls(index)).toHaveLength(1)
  arrive()
  await isDone
  expect([steps, home.isOpenBonusPoints.value, home.isEnterpriseListShown.value, currentPage()!.route])
    .toEqual([['reset', 'load'], true, false, 'pages/test'])
  expect(service.calls(index)[1]!.headers).toMatchObject({ MemberId: other.MemberId, Token: other.Token })
  await vi.waitFor(() => expect(home.departmentName.value).toBe('设计部'))
})

test('an enterprise with points has another home; without an answer none opens until the user has asked again', async () => {
  const { home, steps, other } = await openBeforeSwitch()
  service.failNext(points)
  const isDone = home.checkEnterprise(other)
  await vi.waitFor(() => expect(dialogs.modals[0]).toMatchObject({ content: '网络异常，请检查网络', confirmText: '重新加载' }))
  expect([steps, currentPage()!.route]).toEqual([[], 'pages/test'])
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await isDone
  expect([steps, currentPage()!.route]).toEqual([['reset', 'load'], 'pages/index3.0/index'])
})

test('an answer about the enterprise that was left counts for nothing', async () => {
  const { home, other } = await openBeforeSwitch()
  const arrive = service.slow(getBusinessStatusByBusinessIdsApi.address)
  home.appLoad()
  service.failNext(getBusinessStatusByBusinessIdsApi.address)
  await home.checkEnterprise(other, true)
  await vi.waitFor(() => expect(home.departmentName.value).toBe('设计部'))
  arrive()
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(GetSettings().needTravelBill).toBeUndefined()
})
