import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage, pages } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { GetToDoApproveListSummary } from '@/common/endpoints/approval/lists'
import { getReadFlagApi } from '@/common/endpoints/orders/trips'
import { getCustomerIndex } from '@/common/members/login'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { startService } from '../../../../service/testing'
import type { PersonName } from '../../../../service/subjects/members/people'
import { tabbar } from './tabbar'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

async function barOf(name: PersonName) {
  service.signIn(name)
  await getCustomerIndex()
  const bar = tabbar()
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

test('who is not signed in does that first', () => {
  tabbar().init()
  expect(addressOf(currentPage()!)).toBe('/pages/loginAndRegister/login/login?isindex=1')
})

test('a channel without the bar asks for nothing', async () => {
  service.signIn('approver')
  changeSettings({ RefId: deployment.noTabbarRefId, IsApprover: true })
  const bar = tabbar()
  await Promise.all([bar.getCount(), bar.getErrorOrderCount()])
  expect([bar.showFooter, service.calls(GetToDoApproveListSummary.address), service.calls(getReadFlagApi.address)]).toEqual([false, [], []])
})
