import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { BindFeiZhu } from '@/common/endpoints/member/suppliers'
import { supplierToBind } from '@/common/members/supplierBind'
import { app } from '../../../service/app'
import { givenTop, startService } from '../../../service/testing'
import { changeSettings, GetSettings } from '../settings'
import { checkBind, getBindList, getUnboundSuppliers, toBindFeizhu } from './supplierBind'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const entryOf = async (type: number) => (await getBindList())!.find(({ SupplierType }) => SupplierType === type)!

async function authoriseAtFliggy() {
  await checkBind(await entryOf(308))
  const address = `http://localhost${JSON.parse(currentPage()!.query.paramUrl!)}`
  const body = new URLSearchParams({ agree: '' })
  const reply = await app.fetch(new Request(address, { method: 'POST', body }), { world: service.world })
  expect(reply.headers.get('Location')).toBe('/hybrid/html/feizhu_middle.html')
}

test('a tap leads to the binding where one is possible, else to the list', async () => {
  await checkBind(await entryOf(403))
  expect(currentPage()!.route).toBe('pages/my/bindAccount/bindList')
  await checkBind(await entryOf(10))
  expect([currentPage()!.route, givenTop(supplierToBind)?.privacyName]).toEqual(['pages/my/bindAccount/bind', '《华住隐私声明》'])
})

test('the return from Fliggy is confirmed before the list is given', async () => {
  const binding = { SupplierType: 308, CanSupplierMemberContrast: true, IsSupportBindingMember: true, IsSupplierMemberContrast: false }
  changeSettings({ feizhuBindSuccess: true, binCompanyInfos: [binding] })
  await getBindList()
  expect(dialogs.toast?.title).toBe('尚未完成飞猪授权')
  await authoriseAtFliggy()
  changeSettings({ feizhuBindSuccess: true })
  expect(await entryOf(308)).toMatchObject({ bindType: 2, BindName: '已绑定' })
  expect(GetSettings().binCompanyInfos).toMatchObject([{ IsSupplierMemberContrast: true }])
})

test('a hotel\'s page confirms it too', async () => {
  await authoriseAtFliggy()
  changeSettings({ feizhuBindSuccess: true })
  expect([await getUnboundSuppliers(), (await entryOf(308)).bindType]).toEqual([[2, 10], 2])
})

test('an account that Fliggy knows already is bound at once', async () => {
  await authoriseAtFliggy()
  const entry = await entryOf(308)
  await toBindFeizhu(entry)
  expect([dialogs.toast?.title, entry.IsContrast]).toEqual(['该用户已绑定淘宝账号', 1])
})

test('Fliggy\'s page opens over no other one', async () => {
  const entry = await entryOf(308)
  const list = openPage(() => ({}))
  const arrive = service.slow(BindFeiZhu.address)
  const isBinding = toBindFeizhu(entry)
  list.close()
  const next = openPage(() => ({}), {}, 'pages/next')
  arrive()
  await isBinding
  expect(currentPage()!.route).toBe('pages/next')
  next.close()
})
