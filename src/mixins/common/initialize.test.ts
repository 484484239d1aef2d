import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { deployment } from '@/common/deployment'
import { Login } from '@/common/endpoints/signIn/login'
import { changeAccount, takeOverAccounts } from '@/common/members/login'
import { network } from '@/common/sender'
import { GetSettings } from '@/common/settings'
import { refuse, startService } from '../../../service/testing'
import { membersOf } from '../../../service/subjects/members/members'
import { people } from '../../../service/subjects/members/people'
import { signOnCodesOf } from '../../../service/subjects/signIn/signOnCodes'
import { singleSignOn } from './initialize'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})
afterEach(() => void vi.unstubAllGlobals())

function openAt(address: string) {
  const [search, page] = address.split('#/pages')
  vi.stubGlobal('location', { search, hash: page ? `#/pages${page}` : '' })
}
/** Reads why the page could not sign him in, and lets it try again. */
async function reload() {
  await vi.waitFor(() => expect(dialogs.modals).toMatchObject([{ confirmText: '重新加载' }]))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
}
const stubDingTalk = (codeOf: (corpId: string) => string) => vi.stubGlobal('dd', {
  ready: (run: () => void) => run(),
  runtime: { permission: { requestAuthCode: ({ corpId, onSuccess }: {
    corpId: string
    onSuccess(result: object): void
  }) => onSuccess({ code: codeOf(corpId) }) } },
})
const sent = () => service.calls(Login.address).map(({ body }) => body)

const held = 1001
test.each([
  ['?code=c', { TmpAuthCode: 'c', type: 4, EnterpriseId: held }],
  ['?code=c&ticket=t&ekbCode=e', { TmpAuthCode: 'e', type: 8, EnterpriseId: held }],
  ['?code=c&TmpAuthCode=a', { TmpAuthCode: 'a', type: 3, EnterpriseId: undefined }],
  ['?TmpAuthCode=a&ticket=t', { TmpAuthCode: 'a', type: 8, EnterpriseId: held }],
  [`?TmpAuthCode=a&ticket=t&RefId=${deployment.ticketLoginRefId}`, { TmpAuthCode: 'a', type: 3, EnterpriseId: undefined }],
  ['?code=c&state=feishu', { TmpAuthCode: 'c', type: 5 }],
  ['?code=c&state=feishu&idm=1', { TmpAuthCode: 'c', type: 7 }],
  ['?from=singlemessage#/pages/home/brovana?ticket=a%2Fb%3D%3D', { TmpAuthCode: 'a/b==', type: 8, EnterpriseId: held }],
  ['?corpid=ding1#/&code=c', { TmpAuthCode: 'code of ding1', type: 5, CorpId: 'ding1', EnterpriseId: undefined }],
])('%s signs in by its own way', async (search, login) => {
  service.signIn('traveller')
  openAt(search)
  stubDingTalk(corpId => `code of ${corpId}`)
  await singleSignOn().catch(() => {})
  expect({ EnterpriseId: undefined, ...sent()[0] }).toMatchObject(login)
})

test('a code signs in once; while no answer comes, whoever is signed in stays so, and no page goes on in his name', async () => {
  service.signIn('sales')
  const before = GetSettings()
  openAt(`?code=${signOnCodesOf(service.world).issue(people.traveller.phone)}`)
  service.failNext(Login.address)
  await expect(singleSignOn()).rejects.toBeNull()
  expect(GetSettings()).toEqual(before)
  service.offline()
  network.isNoNet = true
  const query = { orderNo: 'H1', code: 'c' }
  openPage(() => ({}), query, 'pages/home/ddShareTravel')
  const refusal = expect(singleSignOn()).rejects.toBeUndefined()
  await reload()
  await refusal
  service.offline(false)
  navigateBack()
  expect(currentPage()).toMatchObject({ route: 'pages/home/ddShareTravel', query, isLoaded: false })
  await singleSignOn()
  await singleSignOn()
  expect([sent().length, currentPage()!.query]).toEqual([2, { orderNo: 'H1' }])
  expect(GetSettings()).toMatchObject({ isLogin: true, MemberName: people.traveller.name, EnterpriseId: 1001 })
})

test('a link that has signed somebody in before does not take his colleague for him', async () => {
  openAt(`?code=${signOnCodesOf(service.world).issue(people.traveller.phone)}`)
  await singleSignOn()
  service.signIn('approver')
  await expect(singleSignOn()).rejects.toEqual({ Msg: '授权已失效，请重新打开' })
  expect(GetSettings().isLogin).toBe(false)
})

test('whoever leaves the page waits for the same answer; later he stays in the enterprise to which he has changed', async () => {
  openAt('?corpId=ding1')
  stubDingTalk(() => signOnCodesOf(service.world).issue(people.traveller.phone))
  const arrive = service.slow(Login.address)
  const answers = [singleSignOn(), singleSignOn()]
  await vi.waitFor(() => expect(sent()).toHaveLength(1))
  arrive()
  await Promise.all(answers)
  changeAccount(GetSettings().Customers![1]!, {})
  await singleSignOn()
  expect([sent().length, GetSettings().EnterpriseId]).toEqual([1, 1002])
})

test('whoever is refused is nobody; whoever is being authorised reads so', async () => {
  service.signIn('sales')
  openAt('?code=old')
  service.answerNext(Login.address, refuse('人员正在授权中，请稍后再试'))
  await expect(singleSignOn()).rejects.toBeUndefined()
  expect([currentPage()!.route, GetSettings().isLogin]).toEqual(['pages/index2.0/signError', true])

  openPage(() => ({}), { orderNo: 'H1', code: 'old' })
  await expect(singleSignOn()).rejects.toEqual({ Msg: '授权已失效，请重新打开' })
  expect(GetSettings()).toMatchObject({ isLogin: false, Customers: [] })
  expect(currentPage()!.query).toEqual({ orderNo: 'H1' })
  takeOverAccounts(membersOf(service.world).signIn(people.sales.phone))
  await singleSignOn()
  expect(GetSettings().isLogin).toBe(true)
})

test('without DingTalk\'s code no page goes on in the name of whoever was signed in before', async () => {
  service.signIn('sales')
  openAt('?corpId=ding1')
  openPage(() => ({}), {}, 'pages/home/ddShareTravel')
  const { plantId } = configuredIds()
  Object.assign(configuredIds(), { plantId: '1028' })
  const refusal = expect(singleSignOn()).rejects.toBeUndefined()
  await reload()
  await refusal
  Object.assign(configuredIds(), { plantId })
  expect(currentPage()!.isLoaded).toBe(false)
})

test('outside DingTalk its users are told to try again, also where its client is loaded but never gets ready', async () => {
  openAt('?corpId=ding1')
  const refusal = { Msg: '钉钉授权没有成功，请重试' }
  await expect(singleSignOn()).rejects.toEqual(refusal)
  vi.useFakeTimers()
  vi.stubGlobal('dd', { ready: () => {} })
  const answer = expect(singleSignOn()).rejects.toEqual(refusal)
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await answer
})
