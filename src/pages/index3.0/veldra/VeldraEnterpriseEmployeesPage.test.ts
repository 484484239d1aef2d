import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { getBelongEnterpriseCustomerInfosApi, registerBelongCustomerInfoApi } from '@/common/endpoints/enterprise/employees'
import { changeAccount, getCustomerIndex } from '@/common/members/login'
import { changeSettings, GetSettings } from '@/common/settings'
import { chosenFor } from '@/mixins/pickers/picker'
import { loadEdition } from '@/mixins/signIn/start'
import { enterPage, reloadPage, startService } from '../../../../service/testing'
import type { PersonName } from '../../../../service/subjects/members/people'
import { employeesOf } from '../../../../service/subjects/employees/employees'
import { VeldraAddEnterpriseEmployeePage } from './VeldraAddEnterpriseEmployeePage'
import { VeldraEnterpriseEmployeesPage } from './VeldraEnterpriseEmployeesPage'

const { address: listAddress } = getBelongEnterpriseCustomerInfosApi
const { address: saveAddress } = registerBelongCustomerInfoApi

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function open(name: PersonName) {
  service.signIn(name)
  await getCustomerIndex()
  const page = openPage(VeldraEnterpriseEmployeesPage)
  await page.fire('show')
  return page
}
const names = ({ list }: { list: { rows: { MemberName: string }[] } }) => list.rows.map(({ MemberName }) => MemberName)

test.each<[PersonName, boolean, boolean]>([
  ['sales', true, false],
  ['approver', true, true],
  ['traveller', false, false],
])('%s may add: %s, may edit: %s', async (name, mayAdd, isManage) => {
  expect(await open(name)).toMatchObject({ mayAdd, isManage })
})

test('a search starts over, and a further page is never one of another search', async () => {
  const page = await open('approver')
  await page.fire('reachBottom')
  expect(page.list.rows).toHaveLength(11)
  service.failNext(listAddress)
  await page.search('罗')
  expect([names(page), page.list.failure]).toEqual([[], '网络异常，请检查网络'])
  await page.next()
  expect(names(page)).toEqual(['罗一舟'])
  service.failNext(listAddress)
  await page.fire('show')
  expect([names(page), dialogs.toast?.title]).toEqual([['罗一舟'], '网络异常，请检查网络'])
  expect(service.calls(listAddress).map(({ body }) => [body.Key, (body.Page as { Index: number }).Index]))
    .toEqual([['', 1], ['', 2], ['罗', 1], ['罗', 1], ['罗', 1]])
})

test('a new employee heads the list, once', async () => {
  const page = await open('approver')
  page.openForm()
  const form = enterPage(VeldraAddEnterpriseEmployeePage)
  expect(form).toMatchObject({ isEdit: false, enterpriseinfo: { EnterpriseName: '江畔科技有限公司' } })
  Object.assign(form, { name: '苏晴', phone: '13900000099' })
  await Promise.all([form.save(), form.save()])
  expect([service.calls(saveAddress).length, dialogs.toast?.title]).toEqual([1, '保存成功'])

  await page.fire('show')
  await page.fire('reachBottom')
  expect(page.list.rows.map(({ MemberName, MemberState }) => [MemberName, MemberState]).slice(0, 2)).toEqual([['苏晴', 0], ['林晓', 1]])
  expect(page.list.rows).toHaveLength(12)
})

test('an edited employee stays in his enterprise, and keeps the numbers that nobody has touched', async () => {
  const page = await open('approver')
  const [before] = structuredClone(employeesOf(service.world))
  page.openForm(page.list.rows[0])
  changeSettings({ MemberInfo: { ...GetSettings().MemberInfo!, EnterpriseId: 1004 } })
  const form = enterPage(VeldraAddEnterpriseEmployeePage)
  expect(form).toMatchObject({ isEdit: true, phone: '138****0002' })
  form.name = '林小晓'
  await form.save()
  expect(employeesOf(service.world)[0]).toEqual({ ...before, MemberName: '林小晓' })
  form.clearMasked('phone')
  expect(form.phone).toBe('')

  expect(currentPage()!.query).toEqual({})
  expect(openPage(VeldraAddEnterpriseEmployeePage).isEdit).toBe(false)
})

test('an employee is still the edited one after a reload, in the enterprise that is chosen meanwhile', async () => {
  const page = await open('approver')
  page.openForm(page.list.rows[1])
  const form = enterPage(VeldraAddEnterpriseEmployeePage)
  await form.fire('load')
  form.name = '李晓文'
  const chosen = { EnterpriseId: 1001, EnterpriseName: '江畔' }
  const again = reloadPage(form, VeldraAddEnterpriseEmployeePage, () => chosenFor<object>('enterprise').give(chosen, currentPage()))
  await again.loaded
  expect(again.page).toMatchObject({ isEdit: true, enterpriseinfo: chosen })
  await again.page.save()
  expect(employeesOf(service.world).map(({ MemberName }) => MemberName)).toEqual(expect.arrayContaining(['林晓', '李晓文']))
  expect(employeesOf(service.world)).toHaveLength(11)
})

const filled = { enterpriseinfo: { EnterpriseId: 1001 }, name: '苏晴', phone: '13900000099' }
test.each([
  [{ enterpriseinfo: {}, name: '' }, '请选择所属公司'],
  [{ name: '', phone: '' }, '请输入姓名'],
  [{ phone: '' }, '请输入手机号'],
  [{ phone: '1390000009' }, '请输入正确的手机号'],
])('%o is not sent', async (gap, message) => {
  service.signIn('sales')
  const form = openPage(VeldraAddEnterpriseEmployeePage)
  Object.assign(form, filled, gap)
  await form.save()
  expect([dialogs.toast?.title, service.calls(saveAddress)]).toEqual([message, []])
})

test('a member adds to the enterprise that he has come back to', async () => {
  service.signIn('approver')
  const own = GetSettings().Customers![0]!
  const other = { ...own, EnterpriseId: 1002, EnterpriseName: '云栖设计有限公司', MemberId: 'other' }
  for (const account of [own, other, own]) {
    changeAccount(account, {})
    await loadEdition()
  }
  expect(openPage(VeldraAddEnterpriseEmployeePage).enterpriseinfo).toEqual({ EnterpriseId: 1001, EnterpriseName: '江畔科技有限公司' })
})
