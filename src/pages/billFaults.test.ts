import { beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { currentPage, type Opened, type Query } from '@/kit/page'
import { registerBelongCustomerInfoApi } from '@/common/endpoints/enterprise/employees'
import { saveFeedbackApi } from '@/common/endpoints/feedback/feedback'
import { applySettlementOrderApi } from '@/common/endpoints/invoices/settlement'
import { saveMemberInvoiceApi, titleKinds } from '@/common/endpoints/invoices/titles'
import { bankTransfer } from '@/common/endpoints/payment/recharge'
import { tellRefusal } from '@/common/refusals'
import { chosenCosts, type DraftGroup } from '@/common/travel/reimbursementDraft'
import { GetSettings } from '@/common/settings'
import { AccountFormPage } from '@/mixins/bills/accounts/accountForm'
import { loanFormMixin } from '@/mixins/bills/form/loanForm'
import { ExpenseCreateRepaymentPage } from '@/mixins/bills/form/loanRepayment'
import { billPageMixin } from '@/mixins/bills/page/billPage'
import { billPages } from '@/mixins/bills/page/kinds'
import { claimFormMixin } from '@/mixins/claims/claimForm'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { chosenTitle, ordersToInvoice } from '@/mixins/invoices/handOver'
import { chosenFor } from '@/mixins/pickers/picker'
import { entryPage } from '@/routes'
import { addCost } from '../../service/subjects/accountBook/store'
import { costRow } from '../../service/subjects/accountBook/views'
import { unitAccounts } from '../../service/subjects/billAccounts/accounts'
import { addressesOf, fullAddress, officeAddress } from '../../service/subjects/invoices/addresses'
import { memberTitlesOf } from '../../service/subjects/invoices/memberTitles'
import type { Member } from '../../service/subjects/members/members'
import { ok, okFields, openGiven, openShown, refuse, startService } from '../../service/testing'
import { BillEditCostPage } from './bill/accountBook/editCost/BillEditCostPage'
import { BillCreateDailyApplyPage } from './bill/BillCreateDailyApplyPage'
import { CorporateReimbursementCreatePage } from './bill/CorporateReimbursementBill/CorporateReimbursementCreatePage'
import { BillCreatePaymentPage } from './bill/CreatePaymentBill/BillCreatePaymentPage'
import { BillRepaymentEditPage } from './bill/repaymentApplication/BillRepaymentEditPage'
import { SubsidyDetailPage } from './bill/subsidy-v3/SubsidyDetailPage'
import { BillCreateTravelApplyPage } from './bill/travelApply/BillCreateTravelApplyPage'
import { PassengerEditPage } from './common2.0/passenger/PassengerEditPage'
import { ExpenseEditCostPage } from './expenseControl/costEditor/ExpenseEditCostPage'
import { VeldraAddEnterpriseEmployeePage } from './index3.0/veldra/VeldraAddEnterpriseEmployeePage'
import { CreditCardGuaranteePage } from './hotel/creditCard/CreditCardGuaranteePage'
import { InvoiceApplyDetailPage } from './invoice/apply/InvoiceApplyDetailPage'
import { InvoiceAddressFormPage } from './invoice/address/InvoiceAddressFormPage'
import { AddTitlePage } from './invoice/title/AddTitlePage'
import { FeedbackEditPage } from './my2.0/feedback/FeedbackEditPage'
import { InvoiceApplicationDetailPage } from './my2.0/invoice/InvoiceApplicationDetailPage'
import { InvoiceTitleEditPage } from './my2.0/invoice/InvoiceTitleEditPage'
import { RechargePage } from './my2.0/recharge/RechargePage'
import { BankTransferPage } from './payment/bankTransfer/BankTransferPage'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
})

const toast = () => dialogs.toast?.title
const answer = (confirm: boolean) => dialogs.modals[0]!.close({ confirm, cancel: !confirm })

/** Opens a form and fills it; gives the page and its button. */
function filled<Logic extends object>(
  logic: () => Logic,
  query: Query,
  fill: (form: Opened<Logic>) => unknown,
  button: (form: Opened<Logic>) => Promise<unknown>,
) {
  return async () => {
    const form = await openShown(logic, query)
    await fill(form)
    await service.settled()
    return { form: form as Opened<object>, send: () => button(form).catch(tellRefusal) }
  }
}

const again = <Logic extends { submitApply(): Promise<void> }>(logic: () => Logic, no: string, fields = {}) =>
  filled(logic, { reSubmitSerialNo: no }, form => Object.assign(form, fields), form => form.submitApply())

const claim = <Logic extends { submit(): Promise<void>, applyList: DraftGroup[] }>(logic: () => Logic, fields = {}) =>
  filled(logic, { billType: '5' }, async (form) => {
    chosenCosts.give([costRow(service.world, addCost(service.world, member, { amount: 10, category: '办公用品' }))], currentPage())
    await form.fire('show')
    const { CostCenter, projectBelong } = form.applyList[0]!
    Object.assign(CostCenter, { Name: '产品部', Id: 11, Type: 1 })
    Object.assign(projectBelong, { Id: 1, Code: 'XM001', Name: 'ERP' })
    Object.assign(form, { Remark: '文具', payerId: 71, department: { DepartmentId: 11 } }, fields)
  }, form => form.submit())

const cost = <Logic extends { saveCost(): Promise<void> }>(logic: () => Logic) => filled(logic, { from: 'index' }, async (form) => {
  chosenFor('category').give({ Id: 601, Name: '其他', Type: 2, ExplicitypeName: 'WithoutFields' }, currentPage())
  await form.fire('show')
  Object.assign(form, { PayAmount: '5', PayDate: '2026-03-01', CostType: 601, identifyList: [{ InvoiceId: 1 }] })
}, form => form.saveCost())

const saved = <Logic extends { save(): Promise<unknown> }>(logic: () => Logic, fill: (form: Opened<Logic>) => unknown, query?: Query) =>
  filled(logic, query ?? {}, fill, form => form.save())

const branch = { DepositBankId: 302, BranchBankName: '高新支行', BranchBankCode: '1' }
const account = { CollectionName: '李文', BankAccount: '6225', ProvinceName: '江苏省', ...branch }
const traveller = { Name: '张三', ElastName: 'ZHANG', EFirstName: 'SAN', Phone: '13900000000' }
const permit = { IdentityId: 0, IdentityType: 5, IdentityName: '回乡证', IdentityNo: 'H1', ValidityDay: '2030-01-01', ValidityDayStr: '' }
const title = { invoiceTitle: '张三', email: 'a@example.com' }
const address = { name: '前台', phone: '13900000000', address: '1号', region: [{ value: 3, text: '' }, { value: 302, text: '' }] }

const tripFields = { ownTitle: '总部', ownProject: { selectId: 301 }, ownBudget: { selectId: 14 } }
const loanDays = { loanDate: '2030-01-01', repaymentDate: '2030-02-01' }
const loan = { loanBillInfos: [{ BillSerialNo: 'JK20260204' }] }
const batch = { priceNos: [{ BatchNumber: 'PC20260204' }], paymentAmount: '800.00' }
const bills = '/pages/bill/billList/billList'
const newBills = '/pages/expenseControl/expenseBillList'
/** These forms are opened from their list. */
const below = `/${entryPage}`

describe.each([
  ['CreateTrevalApplyBill', '/pages/my/tripApplicationList/index', again(BillCreateTravelApplyPage, 'SQ20260201', tripFields)],
  ['CreateDailyApplyBill', bills, again(BillCreateDailyApplyPage, 'RC20260201')],
  ['CreatePaymentBill', bills, again(BillCreatePaymentPage, 'FK20260201')],
  ['CreateLoanApplyBill', bills, again(() => loanFormMixin('classic'), 'JK20260205', loanDays)],
  ['CreateLoanExpense', newBills, again(() => loanFormMixin('new'), 'JK20260205', loanDays)],
  ['CreateRepaymentBill', bills, again(BillRepaymentEditPage, 'HK20260202', batch)],
  ['CreateRepaymentExpense', newBills, again(ExpenseCreateRepaymentPage, 'HK20260202', loan)],
  ['AddReimbursementBill', bills, claim(() => claimFormMixin('classic'))],
  ['SaveExpenseInfo', newBills, claim(() => claimFormMixin('new'))],
  ['CreateCorporateReimbursementBill', bills, claim(CorporateReimbursementCreatePage, { CollectionDetail: unitAccounts[0] })],
  ['SaveCost', '/pages/bill/accountBook/index/index', cost(BillEditCostPage)],
  ['SaveExpenseCostInfo', '/pages/expenseControl/costList', cost(ExpenseEditCostPage)],
  ['SaveBillPersonalAccountInfo', below, saved(() => AccountFormPage('classic'), form => Object.assign(form.account, account))],
  ['SaveReceiptAccountInfo', below, saved(() => AccountFormPage('expenseControl'), form => Object.assign(form.account, account))],
  ['MaintainPassengerV2', below, saved(PassengerEditPage, form => Object.assign(form.form, traveller))],
  ['MaintainPassengerV2', below, saved(PassengerEditPage, form => form.form.IdentityInfos.push(permit), { passengerId: '1001' })],
  ['SubmitInvoiceTitleInfo', below, saved(AddTitlePage, form => (form.content!.Title = '张三'))],
  [saveMemberInvoiceApi.address, below, saved(InvoiceTitleEditPage, (form) => {
    form.type = titleKinds.person
    Object.assign(form.texts, title)
  })],
  [registerBelongCustomerInfoApi.address, below, saved(VeldraAddEnterpriseEmployeePage, (form) => {
    Object.assign(form, { enterpriseinfo: { EnterpriseId: 1001 }, name: '苏晴', phone: '13900000099' })
  })],
  ['SubmitMailInfo', below, saved(InvoiceAddressFormPage, form => Object.assign(form, address))],
  [saveFeedbackApi.address, '/pages/my2.0/feedback/index', filled(FeedbackEditPage, {}, (form) => {
    Object.assign(form, { textareaValue: '房间很吵', phone: '13900000000' })
  }, form => form.submit())],
  ['AddCustomerInvoice', '/pages/invoice/history/history', filled(InvoiceApplyDetailPage, {}, (form) => {
    addressesOf(service.world, member).set('1', officeAddress)
    const invoiceTitle = { Tid: '1', Title: '江畔酒店集团有限公司', No: '91310000MA1K000017' }
    const invoiceAddress = { Mid: '1', Contact: officeAddress.ContactName, Address: fullAddress(officeAddress) }
    Object.assign(form, { invoiceTitle, invoiceAddress })
  }, form => form.submit())],
  [applySettlementOrderApi.address, '/pages/my2.0/invoice/history', filled(() => {
    currentPage()!.drafts[ordersToInvoice.name] = { isAll: true, checkOrderSerialNos: [], payCategory: 1, totalCount: 1 }
    const held = { id: 1, type: titleKinds.company, ...title }
    memberTitlesOf(service.world, member).set(1, held)
    chosenTitle.give(held, currentPage())
    return InvoiceApplicationDetailPage()
  }, {}, () => {}, form => form.submit())],
  ['RechargeOffline', '/pages/my2.0/recharge/list', filled(BankTransferPage, { price: '5' }, (form) => {
    form.account = '6222'
  }, form => form.submit())],
  ['RechargeOffline', '/pages/my2.0/recharge/list', filled(RechargePage, {}, (form) => {
    Object.assign(form, { checkPayItem: { Type: bankTransfer }, rechargeAmount: '5', PayAccount: '6222' })
  }, form => form.toRecharge())],
])('%s', (address, list, openFilled) => {
  const calls = () => service.calls(address)

  test('refused or without a reply, the form stays as it was and says why; a double tap sends once', async () => {
    const { send } = await openFilled()
    const here = currentPage()
    service.answerNext(address, refuse('系统繁忙'))
    await send()
    expect([toast(), dialogs.modals, !!cover.value]).toEqual(['系统繁忙', [], false])

    service.failNext(address)
    await Promise.all([send(), send()])
    expect([calls().length, currentPage(), !!cover.value]).toEqual([2, here, false])
    expect(calls()[1]!.body).toEqual(calls()[0]!.body)
    expect(dialogs.modals).toMatchObject([{ content: expect.stringMatching(/^网络异常，.+可能已经生成/) }])
    answer(true)
    await vi.waitUntil(() => `/${currentPage()!.route}` === list)
  })

  test('left while it is slow, it warns the next form; the outcome is told, and nobody is led away', async () => {
    const { form, send } = await openFilled()
    let arrive = () => {}
    const { fetch } = carrier
    carrier.fetch = (url, init) => url.endsWith(address) ? new Promise(end => (arrive = () => end(fetch(url, init)))) : fetch(url, init)
    service.answerNext(address, { ...ok({}), ...okFields({ Result: {}, Data: {} }) })
    const sending = send()
    await vi.waitUntil(() => Object.keys(GetSettings().ordersUnderWay ?? {}).length)
    form.close()

    await openFilled()
    const here = currentPage()
    expect(dialogs.modals).toMatchObject([{ content: expect.stringContaining('上次提交的') }])
    arrive()
    await sending
    expect([toast(), currentPage(), GetSettings().ordersUnderWay]).toEqual([expect.stringMatching(/已提交|已保存/), here, {}])
  })
})

describe.each([
  ['approver', 'ApprovalBill', () => openShown(() => billPageMixin(billPages.daily), { BillSerialNo: 'RC20260201', isApproval: '1' })],
  ['approver', 'ApprovalExpense', () => openShown(() => billPageMixin(billPages.newLoan), { BillSerialNo: 'JK20260205', isApproval: '1' })],
  ['bookkeeper', 'ApprovalBill', async () => {
    const page = await openShown(SubsidyDetailPage, { BillSerialNo: 'CB20260301', isApproval: '1' })
    return { close: page.close, approval: page }
  }],
] as const)('a decision of the %s by %s', (name, address, openBill) => {
  beforeEach(() => void service.signIn(name))

  test('without a reply, the page reads what has become of the bill', async () => {
    const { approval } = await openBill()
    const { fetch } = carrier
    carrier.fetch = (url, init) => fetch(url, init).then(reply => url.endsWith(address) ? Promise.reject(new TypeError('Lost')) : reply)
    await approval.reject()
    expect([toast(), !!cover.value]).toEqual([expect.stringContaining('操作可能已生效'), false])
    expect('canClick' in approval ? approval.canClick : approval.buttonList.length).toBeFalsy()
  })

  test('who has left reads that it was taken', async () => {
    const page = await openBill()
    const deciding = page.approval.reject()
    page.close()
    await deciding
    expect(toast()).toBe('操作成功')
  })
})

test('a guarantee without a reply keeps the card; who has gone on to the order reads the outcome', async () => {
  service.signIn('finance')
  const card = { selCreditCardName: '交通银行', selCreditCardNum: '6222520000000034', currentDate: '2030-07', CVV2Code: '123' }
  const form = openGiven(guaranteedOrder, { serialNo: 'H20260024', productType: 1 }, CreditCardGuaranteePage)
  const page = Object.assign(form, card, { haveCardName: '陈一鸣', certificateNum: '31010119900101103X' })
  await page.fire('load')
  service.failNext('SubmitCreditCard')
  await page.submitGuarantee()
  expect([toast(), page]).toMatchObject([expect.stringContaining('担保可能已提交'), card])
  await Promise.all([page.submitGuarantee(), page.fire('backPress')])
  expect(toast()).toBe('担保信息已提交')
})
