import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, openPage } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { updateCustomerEnterpriseLoginApi } from '@/common/endpoints/signIn/login'
import { bindMemberApi, getMemberByCodeApi, unBindMemberApi } from '@/common/endpoints/signIn/officialAccount'
import { $request } from '@/common/request'
import { GetSettings, SetSettings } from '@/common/settings'
import { ok, refuse, startService } from '../../../../service/testing'
import { people } from '../../../../service/subjects/members/people'
import { membersOf } from '../../../../service/subjects/members/members'
import { weChatOf } from '../../../../service/subjects/signIn/officialAccount'
import { WechatBindPage } from './WechatBindPage'

let service: ReturnType<typeof startService>
beforeEach(async () => {
  service = startService()
  await $dataManager.setCacheData('_wx_gzh_', weChatOf(service.world).visit('me'))
})

async function bind() {
  const thirdBindUsers = membersOf(service.world).signIn(people.traveller.phone)
  await $request({ apiName: bindMemberApi, params: { openId: 'me', thirdBindUsers } })
  return thirdBindUsers
}

async function open(pageType?: string) {
  const page = openPage(WechatBindPage, { pageType })
  await page.fire('load')
  return page
}

test('a visitor signs in with a bound account, also on a phone that knows nobody', async () => {
  const [, second] = await bind()
  SetSettings({})
  const page = await open('1')
  expect(page.message?.title).toBe('账号绑定成功')
  page.handleLogin(page.bindList[1]!)
  await vi.waitFor(() => expect(currentPage()!.route).toBe('pages/index3.0/index'))
  expect(GetSettings()).toMatchObject({ isLogin: true, CompanyName: second!.EnterpriseName, MemberInfo: { MemberId: second!.MemberId } })
  expect(service.calls(updateCustomerEnterpriseLoginApi.address)[0]!.body).toMatchObject({ Token: second!.Token })
})

test('an account without a token of its own takes the one of the binding, once', async () => {
  $dataManager.setMemoryData('token', 'handed over')
  const member = { enterpriseId: 1, enterpriseName: '', memberName: '' }
  const bindMemberList = [{ ...member, memberId: 'a', token: 'own' }, { ...member, memberId: 'b' }]
  for (const tokens of [['own', 'handed over'], ['own', '']]) {
    service.answerNext(getMemberByCodeApi.address, ok({ bindMemberList }))
    expect((await open('1')).bindList.map(({ Token }) => Token)).toEqual(tokens)
  }
})

test('unbinding leaves the list, and nobody on this phone', async () => {
  service.signIn('traveller')
  await bind()
  const page = await open('2')
  expect([page.bindState, page.message]).toEqual([1, { heading: '当前绑定Norvant账号' }])

  service.answerNext(unBindMemberApi.address, refuse('请稍后再试'))
  await expect(page.handleUnbind()).rejects.toMatchObject({ message: '请稍后再试' })
  expect([page.bindState, GetSettings().isLogin]).toEqual([1, true])

  await page.handleUnbind()
  expect([page.bindState, page.bindList.length, page.message?.title]).toEqual([2, 2, '账号解绑成功'])
  expect(GetSettings()).toEqual({ bookingMethod: 1, ProcessInstanceId: '' })
  expect((await open('2')).message?.title).toBe('暂未绑定账号')
})

test('who has signed in with another number while his visit was unbound, stays signed in', async () => {
  await bind()
  const page = await open('2')
  const arrive = service.slow(unBindMemberApi.address)
  const unbound = page.handleUnbind()
  const { MemberId } = service.signIn('director')
  arrive()
  await unbound
  expect([page.bindState, GetSettings().MemberInfo?.MemberId]).toEqual([2, MemberId])
})

test('a visit that has ended is not taken for one without accounts', async () => {
  await $dataManager.removeCacheData('_wx_gzh_')
  const page = await open('2')
  expect([page.message, page.failure]).toEqual([undefined, '当前会话已过期，请重新进入'])
})
