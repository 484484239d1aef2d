import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { draft } from '@/kit/draft'
import { isHis } from '@/kit/frame/owner'
import { currentPage, navigateBack, navigateTo, openPage, pages, setUpAs, stepsToOwnPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { GetCustomerIndexInfo } from '../endpoints/member/customerIndex'
import { GetCustomerInfo } from '../endpoints/member/profile'
import { $request } from '../request'
import { changeSettings, GetSettings } from '../settings'
import { refuse, startService } from '../../../service/testing'
import { changeAccount, takeOverAccounts } from './login'
import { sessions } from './sessions'
import { followOtherTabs, leaveOthersPages } from './tab'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const formRoute = 'pages/product3.0/hotel/writeOrder/writeOrder'
const loginRoute = 'pages/loginAndRegister/login/login'

/** A form in which a guest has been entered. */
function openForm() {
  changeSettings({ htOrderDetailUrl: [{ Name: '张敏' }] as never })
  return openPage(() => ({ restored: draft('guest', () => '张敏')() }), {}, formRoute)
}
/** What the form finds when it is drawn again. */
const reopen = () => setUpAs(currentPage()!, () => draft('guest', () => undefined)())

async function endSession() {
  service.answerNext(GetCustomerInfo.address, refuse('登录已失效', '8000'))
  await $request({ apiName: GetCustomerInfo }).catch(() => {})
}

test.each(['traveller', 'approver'] as const)('a session ends over an open form, and %s signs in', async (who) => {
  openForm()
  const answer = service.slow(GetCustomerIndexInfo.address)
  const heard = vi.fn()
  void $request({ apiName: GetCustomerIndexInfo }).then(heard, heard)
  await endSession()
  expect(pages.map(page => [page.route, isHis(page)]).slice(-2)).toEqual([[formRoute, false], [loginRoute, true]])
  expect(GetSettings().htOrderDetailUrl).toBeUndefined()

  service.signIn(who)
  answer()
  if (who === 'traveller') {
    navigateBack(stepsToOwnPage())
    expect([currentPage()!.route, reopen(), GetSettings().htOrderDetailUrl]).toEqual([formRoute, '张敏', [{ Name: '张敏' }]])
  }
  else {
    expect(stepsToOwnPage()).toBe(0)
    navigateBack()
    expect([currentPage()!.route, GetSettings().htOrderDetailUrl]).toEqual(['pages/index2.0/start', undefined])
  }
  // What the form had asked before is nobody's business any more.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(heard).not.toHaveBeenCalled()
})

test('what a reload has kept of somebody else is drawn for nobody, and his hand-overs stay away', () => {
  openForm()
  const { id } = currentPage()!
  service.signIn('approver')
  openPage(() => ({}), {}, formRoute, id)
  expect([isHis(currentPage()!), GetSettings().htOrderDetailUrl]).toEqual([false, undefined])
})

test('after a switch of the enterprise, "back" passes over the form of the first, and its travellers and ride are gone', () => {
  changeSettings({ ride: { OrderSerialNo: 'C1' }, tapDepat: { name: '上海' } as never })
  navigateTo('/pages/index3.0/veldra/index')
  openForm()
  openPage(() => ({}), {}, 'pages/order3.0/triplist')
  navigateTo('/pages/index3.0/veldra/changeEnterprise')
  changeAccount(GetSettings().Customers![1]!, {})
  const seen = [1, 2].map(() => {
    navigateBack()
    return [currentPage()!.route, isHis(currentPage()!), currentPage()!.isLoaded]
  })
  // The list begins anew: it held the first one's orders.
  expect(seen).toEqual([['pages/order3.0/triplist', true, false], ['pages/index2.0/start', true, false]])
  const { htOrderDetailUrl, ride, tapDepat } = GetSettings()
  expect([htOrderDetailUrl, ride, tapDepat]).toEqual([undefined, undefined, { name: '上海' }])
})

test('after the app was ended, only the pages that another account has opened are passed over', () => {
  openPage(() => ({}), {}, 'pages/my2.0/index')
  openForm()
  const login = openPage(() => ({}), {}, loginRoute)
  service.signIn('approver')
  login.close()
  const own = openPage(() => ({}), {}, 'pages/my2.0/feedback/edit')
  leaveOthersPages()
  expect([currentPage()!.route, dialogs.modals]).toEqual(['pages/my2.0/feedback/edit', []])
  own.close()
  leaveOthersPages()
  expect([currentPage()!.route, dialogs.modals[0]?.content]).toEqual(['pages/index2.0/start', expect.stringContaining('原账号')])
})

test('who has signed in in another tab is not asked to sign in on the first one', async () => {
  openForm()
  await endSession()
  leaveOthersPages()
  expect(currentPage()!.route).toBe(loginRoute)
  service.signIn('approver')
  leaveOthersPages()
  expect(currentPage()!.route).toBe('pages/index2.0/start')
})

test('what was left in one enterprise is there again when the member is back in it', () => {
  const form = openForm()
  const { id } = form.close()
  for (const place of [1, 0]) changeAccount(GetSettings().Customers![place]!, {})
  openPage(() => ({}), {}, formRoute, id)
  expect(reopen()).toBe('张敏')
})

test('whoever signs in after another member is written at once, so that no other tab finds nobody signed in', () => {
  const write = vi.spyOn(storage, 'set')
  takeOverAccounts([{ MemberId: 'other', Token: 't' } as never])
  const records = write.mock.calls.filter(([key]) => key === 'settings').map(([, text]) => JSON.parse(text))
  expect(records.map(({ MemberInfo, isLogin }) => [MemberInfo.MemberId, isLogin])).toEqual([['other', true]])
})

test('once another tab has signed somebody else in, this one sends and writes nothing more, nor signs in by its own link', async () => {
  const reload = vi.fn()
  const addEventListener = () => {}
  const browser = { addEventListener, document: { addEventListener }, location: { reload } }
  for (const [name, stub] of Object.entries(browser)) vi.stubGlobal(name, stub)
  openPage(() => ({}), { orderNo: 'H1', ticket: 'late' })
  sessions.signOn = { answer: new Promise(() => {}) }
  followOtherTabs()
  const others = JSON.stringify({ ...GetSettings(), MemberInfo: { MemberId: 'other', Token: 't' } })
  storage.set('settings', others)
  void $request({ apiName: GetCustomerInfo })
  changeSettings({ departmentName: '产品部' })
  expect([reload.mock.calls.length, service.calls(GetCustomerInfo.address), storage.get('settings')]).toEqual([1, [], others])
  expect(currentPage()!.query).toEqual({ orderNo: 'H1' })
  vi.unstubAllGlobals()
})
