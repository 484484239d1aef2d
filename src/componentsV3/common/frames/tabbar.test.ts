import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick } from 'vue'
import { addressOf, currentPage, pages } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { GetToDoApproveListSummary } from '@/common/endpoints/approval/lists'
import { getReadFlagApi } from '@/common/endpoints/orders/trips'
import { changeAccount, getCustomerIndex } from '@/common/members/login'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { okFields, startService } from '../../../../service/testing'
import type { PersonName } from '../../../../service/subjects/members/people'
import { tabbar } from './tabbar'

let service: ReturnType<typeof startService>
let scope: EffectScope
beforeEach(() => {
  service = startService()
  scope = effectScope()
})
afterEach(() => scope.stop())
const openBar = () => scope.run(tabbar)!

async function barOf(name: PersonName) {
  service.signIn(name)
  await getCustomerIndex()
  const bar = openBar()
  bar.init()
  await Promise.all([bar.getCount(), bar.getErrorOrderCount()])
  return bar
}

test.each([
  ['traveller', ['首页', '审批', '出行管家', '行程', '我的'], {}, 0],
  ['approver', ['首页', '审批', '出行管家', '行程', '我的'], { approval: '有待审批' }, 1],
  ['sales', ['首页', '出行管家', '切换企业', '行程', '我的'], { order: '有异常订单' }, 0],
] as const)('%s finds his tabs, with a dot where something waits', async (name, texts, news, asked) => {
  const bar = await barOf(name)
  expect([bar.tabs.value.map(({ text }) => text), bar.news.value]).toEqual([texts, news])
  expect(service.calls(GetToDoApproveListSummary.address)).toHaveLength(asked)
  service.signIn('noHotels')
  expect(bar.news.value).toEqual({})
})

test.each([
  ['1004', 0, ['/pages/index3.0/veldra/index', '/pages/my2.0/index/integral']],
  ['1004', 1, ['/pages/index3.0/veldra/index', '/pages/my2.0/index/integral']],
  ['', 1, ['/pages/index3.0/index', '/pages/my2.0/index/integral']],
  ['', 0, ['/pages/index/index', '/pages/my/index/index']],
])('edition "%s" with points %i has pages of its own', async (agentPlatId, isOpenBonusPoints, [home, my]) => {
  const { tabs } = await barOf('traveller')
  useCommonStore().updateEnterpriseInfo({ agentPlatId })
  const open = (key: string) => {
    tabs.value.find(tab => tab.key === key)!.open!()
    expect(pages).toHaveLength(1)
    return addressOf(currentPage()!)
  }
  changeSettings({ isOpenBonusPoints, IsUserNewExpense: true })
  expect(['home', 'approval', 'order', 'my'].map(open))
    .toEqual([home, '/pages/expenseControl/approve/index/index', '/pages/order3.0/triplist', my])
  changeSettings({ IsUserNewExpense: false })
  expect(open('approval')).toBe('/pages/order3.0/approvalList')
})

test('after a switch of the enterprise its dots are those of the new account', async () => {
  const bar = await barOf('approver')
  service.answerNext(getReadFlagApi.address, okFields({ Data: 3 }))
  service.answerNext(GetToDoApproveListSummary.address, okFields({ Data: { DataCount: 0 } }))
  changeAccount({ ...GetSettings().Customers![0]!, MemberId: 'other' }, {})
  changeSettings({ IsApprover: true })
  await vi.waitFor(() => expect(bar.news.value).toEqual({ order: '有异常订单' }))

  const { length } = service.calls(getReadFlagApi.address)
  changeSettings({ departmentName: '设计部' })
  await nextTick()
  expect(service.calls(getReadFlagApi.address)).toHaveLength(length)
})

test('who is not signed in does that first', () => {
  openBar().init()
  expect(addressOf(currentPage()!)).toBe('/pages/loginAndRegister/login/login?isindex=1')
})

test('a channel without the bar asks for nothing', async () => {
  service.signIn('approver')
  changeSettings({ RefId: deployment.noTabbarRefId, IsApprover: true })
  const bar = openBar()
  await Promise.all([bar.getCount(), bar.getErrorOrderCount()])
  expect([bar.showFooter, service.calls(GetToDoApproveListSummary.address), service.calls(getReadFlagApi.address)]).toEqual([false, [], []])
})
