import { beforeEach, expect, test, vi } from 'vitest'
import { keptState } from '@/kit/frame/keptPages'
import { currentPage, type Opened, openPage, type Query } from '@/kit/page'
import { GetBillPresonalAccountListPage } from '@/common/endpoints/bills/accounts'
import { GetEnterpriseBillCommonInfo } from '@/common/endpoints/bills/create'
import { chosenApprover } from '@/mixins/approvalFlow/handOver'
import { AccountFormPage } from '@/mixins/bills/accounts/accountForm'
import { chosenPayee } from '@/mixins/bills/accounts/handOver'
import { loanFormMixin } from '@/mixins/bills/form/loanForm'
import { billPageMixin } from '@/mixins/bills/page/billPage'
import { billPages } from '@/mixins/bills/page/kinds'
import { ownAccountsOf, unitAccounts } from '../../service/subjects/billAccounts/accounts'
import { rowOnTop, startService } from '../../service/testing'
import { AddTitlePage } from './invoice/title/AddTitlePage'
import { BillCreatePaymentPage } from './bill/CreatePaymentBill/BillCreatePaymentPage'
import { BillCreateTravelApplyPage } from './bill/travelApply/BillCreateTravelApplyPage'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

/** `reload` ends the page with those above it, and opens it again with what was stored; `meanwhile` runs before it is loaded. */
async function open<Logic extends object>(logic: () => Logic, query?: Query) {
  let page: Opened<Logic>
  let id: string | undefined
  async function load(meanwhile = () => {}) {
    page = openPage(() => (meanwhile(), logic()), query, undefined, id)
    await Promise.all([page.fire('load'), page.fire('show')])
    return page
  }
  function reload(meanwhile?: () => void) {
    ;({ id } = page.close())
    return load(meanwhile)
  }
  return { form: await load(), reload, stored: () => JSON.stringify(keptState(id!)) }
}

test('an approver who is picked right after a reload stays chosen, but not for another sum', async () => {
  service.signIn('marketer')
  const { form, reload } = await open(() => loanFormMixin('classic'))
  form.checkDepartment({ DepartmentId: 12, DepartmentName: '市场部' })
  await form.approval.settled()
  form.approval.selectApprovaler(form.approval.nodes![0]!)
  await reload(() => chosenApprover.give({ AuditLevel: 1, AuditorId: '7', AuditorName: '顾远', AuditorMobile: '' }, currentPage()))
  const again = await reload()
  await vi.waitUntil(() => again.approval.chosenApprovers().length, 5000)
  expect(again.approval.chosenApprovers()).toMatchObject([{ AuditLevel: 1, AuditorId: '7', AuditorName: '顾远' }])

  again.loanAmount = '9000'
  const changed = await reload()
  await vi.waitUntil(() => changed.previewAmount && changed.approval.inited, 5000)
  expect(changed.approval.chosenApprovers()).toEqual([])
})

test('a reloaded form has its entries back, also when its lists don\'t come', async () => {
  service.signIn('clerk')
  const { form, reload } = await open(() => loanFormMixin('classic'))
  form.Remark = '备用金'
  const again = await reload(() => service.failNext(GetEnterpriseBillCommonInfo.address))
  expect([again.Remark, again.failure]).toEqual(['备用金', '网络异常，请检查网络'])
})

test('a city that is picked before the form is loaded again goes to its trip, once', async () => {
  service.signIn('applicant')
  const { form, reload } = await open(BillCreateTravelApplyPage)
  form.addTravel()
  form.checkCity(form.travelList[1]!, 'arrive')
  const choose = rowOnTop()
  const again = await reload(() => choose({ cityName: '杭州' }, currentPage()))
  expect(again.travelList.map(({ arrive }) => arrive.city)).toEqual(['', '杭州'])
  again.travelList[1]!.arrive.city = '南京'
  expect((await reload()).travelList[1]!.arrive.city).toBe('南京')
})

test('an application that is left from under the picker of companions still has them when it is opened again', async () => {
  service.signIn('marketer')
  const { form } = await open(BillCreateTravelApplyPage)
  form.setPeers([{ PeerId: '7', PeerName: '顾远' }])
  form.checkTogether()
  form.close()
  expect((await open(BillCreateTravelApplyPage)).form.peerList).toMatchObject([{ PeerName: '顾远' }])
})

test('a payee whom only the search finds comes back, without a stored number', async () => {
  service.signIn('clerk')
  const payee = unitAccounts.at(-1)!
  const { form, reload, stored } = await open(BillCreatePaymentPage)
  chosenPayee.give(payee, currentPage())
  await form.fire('show')
  expect((await reload()).showCollection.BankAccount).toBe(payee.BankAccount)
  expect(stored()).not.toContain(payee.BankAccount)
})

test('a payee who cannot be found again does not give way to the preselected one', async () => {
  const member = service.signIn('traveller')
  const { form, reload } = await open(() => loanFormMixin('classic'))
  chosenPayee.give(ownAccountsOf(service.world, member)[1]!, currentPage())
  await form.fire('show')
  const again = await reload(() => service.failNext(GetBillPresonalAccountListPage.address))
  expect([again.showCollection, again.failure]).toEqual([{}, undefined])
})

test('an account\'s number is never stored, and a changed one does not give way to the old', async () => {
  service.signIn('traveller')
  const { form, reload, stored } = await open(() => AccountFormPage('classic'), { id: '1' })
  const saved = form.account.BankAccount
  form.account.CollectionName = '李文'
  const { account } = await reload()
  expect(account).toMatchObject({ CollectionName: '李文', BankAccount: saved })
  expect(stored()).not.toContain(saved)
  account.BankAccount = '622588001234'
  expect((await reload()).account.BankAccount).toBe('')
  expect(stored()).not.toContain('622588001234')
})

test('a title comes back without its account\'s number', async () => {
  service.signIn('accountant')
  const { form, reload, stored } = await open(AddTitlePage)
  Object.assign(form.content!, { Title: '远帆', BankNum: '622588001234' })
  expect((await reload()).content).toMatchObject({ Title: '远帆', BankNum: '' })
  expect(stored()).not.toContain('622588001234')
})

test('a reason for rejecting comes back in its popup, unless the bill has been decided', async () => {
  service.signIn('approver')
  const { form, reload } = await open(() => billPageMixin(billPages.daily), { BillSerialNo: 'RC20260201', isApproval: '1' })
  Object.assign(form.approval, { isRejecting: true, rejectReason: '请写明人数' })
  const { approval } = await reload()
  expect(approval).toMatchObject({ isRejecting: true, rejectReason: '请写明人数' })
  await approval.reject()
  approval.isRejecting = true
  expect((await reload()).approval.isRejecting).toBe(false)
})
