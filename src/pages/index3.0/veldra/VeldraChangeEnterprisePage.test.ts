import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type Query, reLaunch } from '@/kit/page'
import { getBelongEnterprisesApi } from '@/common/endpoints/enterprise/employees'
import { getLoginUserInfosApi } from '@/common/endpoints/signIn/login'
import { changeAccount } from '@/common/members/login'
import { GetSettings } from '@/common/settings'
import { useTempVeldraStore } from '@/common/store/tempVeldra'
import { pickerPage } from '@/mixins/pickers/picker'
import { loadEdition } from '@/mixins/signIn/start'
import { enterPage, ok, refuse, reloadPage, startService } from '../../../../service/testing'
import { VeldraChangeEnterprisePage } from './VeldraChangeEnterprisePage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('sales')
})

async function open(query: Query = {}) {
  const page = openPage(VeldraChangeEnterprisePage, query)
  await page.fire('load')
  return page
}

test('the member switches to another enterprise and is back where he was', async () => {
  const home = currentPage()
  const page = await open({ changeEnterprise: '1', currentEnterpriseId: '1004' })
  expect(page.selected?.EnterpriseId).toBe(1001)
  page.key = 'Veldra'
  expect(page.companys.map(({ EnterpriseId }) => EnterpriseId)).toEqual([1004])
  page.confirm()
  expect([GetSettings().EnterpriseId, dialogs.toast?.title]).toEqual([1001, '请选择所属公司'])
  page.selected = page.companys[0]
  page.confirm()
  expect(GetSettings()).toMatchObject({
    CompanyName: 'Veldra酒店集团',
    MemberInfo: { MemberId: page.selected!.MemberId, Token: page.selected!.Token },
  })
  expect([currentPage(), useTempVeldraStore().isEnterpriseChange]).toEqual([home, true])
})

test('whoever comes back to an enterprise goes on under the work number that he has used there', async () => {
  const [own, other] = GetSettings().Customers!
  changeAccount({ ...own!, MemberId: 'B' }, {})
  changeAccount(other!, {})
  // Its session is a new one by now.
  service.answerNext(getLoginUserInfosApi.address, ok({ Customers: [{ ...own, MemberId: 'B', Token: 'new' }] }))
  const page = await open({ changeEnterprise: '1' })
  await vi.waitFor(() => expect(GetSettings().Customers!.map(({ Token }) => Token)).toContain('new'))
  page.selected = page.companys[1]
  page.confirm()
  expect([page.selected!.MemberId, GetSettings().MemberInfo]).toMatchObject([own!.MemberId, { MemberId: 'B', Token: 'new' }])
})

test('an enterprise of another edition brings its own home', async () => {
  service.signIn('traveller')
  await loadEdition()
  reLaunch('/pages/index3.0/veldra/index')
  const page = await open({ changeEnterprise: '1' })
  page.selected = page.companys[1]
  page.confirm()
  await vi.waitFor(() => expect(currentPage()!.route).toBe('pages/index3.0/index'))
})

test.each([
  [{ currentEnterpriseId: '1004' }, 'Veldra酒店集团'],
  [{ currentEnterpriseId: '1' }, undefined],
  [{}, undefined],
])('opened with %o it hands over %s, and nobody is switched', async (query, name) => {
  const { MemberInfo } = GetSettings()
  const hear = vi.fn()
  const form = openPage(() => ({ choose: pickerPage('/pages/index3.0/veldra/changeEnterprise', 'enterprise', hear) }))
  form.choose(undefined, query)
  const page = enterPage(VeldraChangeEnterprisePage)
  await page.fire('load')
  page.confirm()
  await form.fire('show')
  expect(hear.mock.calls.map(([enterprise]) => enterprise.EnterpriseName)).toEqual([name])
  expect(GetSettings().MemberInfo).toEqual(MemberInfo)
})

test('what was ticked is still ticked after a reload', async () => {
  const page = await open({ currentEnterpriseId: '1001' })
  page.selected = page.companys.find(({ EnterpriseId }) => EnterpriseId === 1004)
  const again = reloadPage(page, VeldraChangeEnterprisePage)
  await again.loaded
  expect(again.page.selected?.EnterpriseId).toBe(1004)
})

test('a refusal is told, and the list may be asked for again', async () => {
  service.answerNext(getBelongEnterprisesApi.address, refuse('请稍后再试'))
  const page = await open({ changeEnterprise: '1' })
  expect([page.list.failure, page.companys]).toEqual(['请稍后再试', []])
  await page.next()
  expect(page.companys).toHaveLength(2)
})
