import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { parseQuery, withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { getPlatInfoApi } from '@/common/endpoints/app/config'
import { getBelongEnterprisesApi } from '@/common/endpoints/enterprise/employees'
import { getWechatMpTokenApi } from '@/common/endpoints/signIn/officialAccount'
import { setCustomerNull } from '@/common/members/member'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { deskLinksOf } from '../../../service/machinery/deskLinks'
import { membersOf } from '../../../service/subjects/members/members'
import { memberNamed } from '../../../service/subjects/orders/orders'
import { ok, startService } from '../../../service/testing'
import { RedirectPage } from './RedirectPage'

const { address } = getWechatMpTokenApi
const target = '/pages/order3.0/triplist'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function follow(redirectPage: string) {
  const page = openPage(RedirectPage, { redirectPage })
  await page.fire('load')
  return page
}

test('an approval link signs its approver in, in place of somebody else, and goes on with the fresh token', async () => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: '1004' })
  service.signIn('traveller')
  const { MemberId, Token, enterprise } = memberNamed(service.world, 'approver')
  const link = deskLinksOf(service.world).find(link => link.address.includes('redirectPage'))!
  await follow(`${parseQuery(link.address.split('?')[1]!).redirectPage}&TOKEN=old&empty=`)

  const { route, query } = currentPage()!
  expect(service.calls(address)[0]!.body.Token).not.toBe(Token)
  expect(route).toBe('pages/approve/hotelOrderDetail/hotelOrderDetail')
  expect(Object.keys(query)).toEqual(['orderNo', 'MemberId', 'BusinessId', 'enterpriseId', 'approveMemberId', 'approveToken'])
  expect(query).toMatchObject({ approveToken: Token, MemberId: memberNamed(service.world, 'traveller').MemberId })
  expect(GetSettings()).toMatchObject({ MemberInfo: { MemberId, Token }, Customers: [{ MemberId }], isLogin: true })

  // The link doesn't name his enterprise, on which his home and his invoice titles hang.
  const { EnterpriseId, EnterpriseName } = enterprise.index
  const named = { EnterpriseId, EnterpriseName }
  await vi.waitFor(() => expect(GetSettings())
    .toMatchObject({ EnterpriseId, MemberInfo: { EnterpriseId }, Customers: [named], isOpenBonusPoints: 0 }))
  await vi.waitFor(() => expect(service.calls(getPlatInfoApi.address).at(-1)?.body.enterpriseId).toBe(EnterpriseId))
})

test.each([false, true])('a member\'s own link leaves him his other accounts and hands on the token; session over: %s', async (isOver) => {
  const { MemberId, Token, person } = service.signIn('traveller')
  if (isOver) setCustomerNull()
  // The session of the other has ended meanwhile.
  membersOf(service.world).all.findLast(member => member.person === person)!.Token = 'new'
  await follow(withQuery(target, { token: Token, MemberId }))
  expect(Object.entries(currentPage()!.query)).toEqual([['MemberId', MemberId], ['token', Token]])
  await vi.waitFor(() => expect(GetSettings().Customers).toMatchObject([{ MemberId }, { Token: 'new' }]))
})

test('his link also renews a work number that the list of his enterprises does not name', async () => {
  const { MemberId, Token, person } = service.signIn('traveller')
  membersOf(service.world).all.findLast(member => member.person === person)!.Token = 'new'
  service.answerNext(getBelongEnterprisesApi.address, ok({ Customers: [{ ...GetSettings().Customers![1], MemberId: 'first' }] }))
  await follow(withQuery(target, { token: Token, MemberId }))
  await vi.waitFor(() => expect(GetSettings().Customers).toMatchObject([{ MemberId }, { Token: 'new' }, { MemberId: 'first' }]))
})

test('whoever follows his link after a visit by a channel no longer books for it', async () => {
  const { MemberId, Token } = service.signIn('traveller')
  useCommonStore().setQuvexUserInfo({ QuvexTraceId: 't1' })
  changeSettings({ RefId: deployment.quvexRefId })
  await follow(withQuery(target, { token: Token, MemberId }))
  expect([useCommonStore().QuvexTraceId, GetSettings().RefId]).toEqual(['', ''])
})

test.each([
  [`${target}?token=t`, '链接参数有误', 0],
  ['https://elsewhere.example/?memberId=m&token=t', '链接参数有误', 0],
  ['constructor?memberId=m&token=t', '链接参数有误', 0],
  [`${target}?memberId=m&token=t`, '链接已失效，请重新获取', 1],
])('%s signs nobody in and says why', async (link, message, calls) => {
  const page = await follow(link)
  expect([page.failure, dialogs.toast?.title, service.calls(address).length]).toEqual([message, message, calls])
  expect([currentPage()!.route, GetSettings().MemberInfo]).toEqual(['pages/test', undefined])
})
