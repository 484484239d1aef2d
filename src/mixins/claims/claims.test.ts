import { beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import {
  addressOf,
  currentPage,
  loaded,
  navigateBack,
  navigateTo,
  type Opened,
  openPage,
  type Query,
  setUpAs,
  updateShown,
} from '@/kit/page'
import { type ChosenApplication, chosenApplication, chosenCosts } from '@/common/travel/reimbursementDraft'
import { changeSettings, GetSettings } from '@/common/settings'
import type { Answer } from '@/mixins/common/answer'
import { claimBelow, openClaims, tellCostChanged } from '@/mixins/accountBook/draftCost'
import { AccountListPage } from '@/mixins/bills/accounts/accountList'
import { chosenPayee, reportDeletedAccount } from '@/mixins/bills/accounts/handOver'
import { LoanBillListPage } from '@/mixins/bills/list/billLists'
import { newBills } from '@/mixins/bills/list/modules'
import { chosenFor } from '@/mixins/pickers/picker'
import { addCost, type Cost, type CostDraft } from '../../../service/subjects/accountBook/store'
import { costRow } from '../../../service/subjects/accountBook/views'
import { accountWithId } from '../../../service/subjects/billAccounts/accounts'
import { billsOf, moveBill } from '../../../service/subjects/bills/bills'
import { openLoansOf, remainderOf } from '../../../service/subjects/bills/loans'
import type { Bill } from '../../../service/subjects/bills/record'
import type { Member } from '../../../service/subjects/members/members'
import { doubted, ok, okFields, openShown, reloadPage, startService } from '../../../service/testing'
import { getAmount } from './amounts'
import { claimFormMixin, type ClaimFormPage } from './claimForm'
import { claimPageMixin, reimbursementDetail } from './claimPage'
import { BillReimbursementMemberPage, chosenClaimant } from './memberPicker'

test.each([
  ['loans in order, the last one whole', [120.5, '179.5'], 0, [200, 500, 50], 2, '300.00 300.00 0.00'],
  ['whole fen', [0.1, 0.2], 0, [0.3, 5], 1, '0.30 0.30 0.00'],
  ['loans that are too small', [1000], 100, [200, 500], 2, '1000.00 800.00 200.00'],
  ['an advance above the costs', [600], 800, [], 0, '600.00 600.00 0.00'],
  ['the first loan though nothing is left', [600], 800, [200, 500], 1, '600.00 600.00 0.00'],
  ['a red invoice pays no loan back', [-320], 0, [200], 1, '-320.00 0.00 -320.00'],
])('write-off: %s', (_, costs, NotWriteOffAmount, left, listed, figures) => {
  const loans = left.map(NotWriteOffAmount => ({ NotWriteOffAmount, PayEnterpriseName: '总部' }))
  const groups = [{ NotWriteOffAmount, CostList: costs.map(PayAmount => ({ PayAmount })) }]
  const amounts = getAmount(groups, [{ NotWriteOffAmount: 9, PayEnterpriseName: '分部' }, ...loans], '总部')
  expect(`${amounts.costAmount} ${amounts.writeOffAmount} ${amounts.enterpriseAmount}`).toBe(figures)
  expect(amounts.loanBillList).toEqual(loans.slice(0, listed))
})

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
})

const openForm = (module: 'classic' | 'new', query: Query) => openShown(() => claimFormMixin(module), query)

/** Returns from the page that the form has opened. */
async function comeBack(form: Opened<object & { loans?: Answer<unknown> }>) {
  navigateBack()
  await form.fire('show')
  await vi.waitUntil(() => !form.loans?.isUnderWay)
}

const sent = (address: string) => service.sent(address).at(-1)!
const shown = () => addressOf(currentPage()!)
const toast = () => dialogs.toast?.title
const trip = { BillSerialNo: 'SQ20260101', ApplyCostCenter: '产品部', ApplyCostCenterId: 11, ApplyCostCenterType: 1 }
function cost(amount: number, own: Partial<CostDraft> = {}, daysAgo = 9) {
  const payDate = service.world.clock.now().subtract(daysAgo, 'day').format('YYYY-MM-DD')
  return addCost(service.world, member, { amount, category: '住宿费', payDate, ...own })
}

async function imported(form: Opened<{ importCosts(index: number): void }>, index: number, ...costs: Cost[]) {
  form.importCosts(index)
  chosenCosts.give(costs.map(one => costRow(service.world, one)))
  await comeBack(form)
}
async function linked(form: Opened<ClaimFormPage>, application: ChosenApplication = trip) {
  form.checkApplication(0)
  chosenApplication.give(application)
  await comeBack(form)
}
/** The next look finds no loans, and this on the trip. */
function leaveAdvance(NotWriteOffAmount: number) {
  for (const List of [[], [{ ...trip, NotWriteOffAmount }]]) service.answerNext('GetExpenseList', ok({ List }))
}
async function charged(form: Opened<ClaimFormPage>, index: number, selectName: string) {
  form.checkCostCenter(index)
  expect(currentPage()!.drafts.askedRow).toMatchObject({ current: { CustomerId: member.MemberId } })
  chosenFor('costCenter').give({ selectId: 12, selectName, selectType: 1 })
  await comeBack(form)
}
async function attributed(form: Opened<ClaimFormPage>, index: number) {
  form.checkApplyProjectInfo(index)
  chosenFor('project').give({ Id: 701, Code: 'XM001', Name: '产品研发' })
  await comeBack(form)
}

async function expectChecks(form: { submit(): Promise<void> }, steps: Record<string, () => unknown>) {
  for (const [message, mend] of Object.entries(steps)) {
    await form.submit()
    expect(toast()).toBe(message)
    await mend()
  }
  await service.settled()
}

describe('the new module', () => {
  test('a travel claim is checked in order, moves costs and loans, and comes back filled after a rejection', async () => {
    const form = await openForm('new', { billType: '4' })
    const [hotel, outside] = [cost(600), cost(88, {}, 2)]
    const loansLeft = () => openLoansOf(service.world, member).map(remainderOf)
    await expectChecks(form, {
      '请选择费用明细(1)申请单': () => linked(form),
      '请选择费用明细(1)项目归属': () => attributed(form, 0),
      '请选择费用明细(1)费用': () => imported(form, 0, cost(5, { category: undefined })),
      '请完善费用明细(1)费用信息': () => imported(form, 0, hotel, outside),
      async 费用不符合出差单日期() {
        await form.fire('show')
        expect(form.applyList[0]!.CostList.map(({ ErrorMsg }) => ErrorMsg)).toEqual(['', '费用日期不在出差单日期范围内'])
        await form.submit()
        expect(toast()).toBe('费用不符合出差单日期')
        form.deleteCost(form.applyList[0]!.CostList[1]!, 0)
      },
      '请输入申请描述': () => (form.Remark = '杭州差旅'),
      '请选择付款单位': () => form.checkPayer(form.PayEnterpriseInfoList[0]!),
      '请选择所在部门': () => form.checkDepartment({ DepartmentId: 12, DepartmentName: '市场部' }),
    })
    form.otherImageList = ['/ticket.jpg']
    chosenPayee.give(accountWithId(service.world, member, 2)!, currentPage())
    await form.fire('show')
    service.failNext('SaveExpenseInfo')
    await form.submit()
    expect(dialogs.modals).toMatchObject([{ confirmText: '查看单据' }])
    await Promise.all([form.submit(), form.submit()])

    const bill = billsOf(service.world)[0]!
    expect(service.calls('SaveExpenseInfo')).toHaveLength(2)
    expect(sent('SaveExpenseInfo')).toEqual({
      Remark: '杭州差旅',
      ReimbursementMemberId: member.MemberId,
      ExpenseOrderType: '4',
      ExpenseDepartmentId: 12,
      ExpenseAmount: '600.00',
      WriteOffAmount: '600.00',
      EnterprisePayAmount: '0.00',
      LoanExpenseList: ['JK20260202', 'JK20260203'],
      PayerAccountId: 71,
      ReceiptAccountId: 2,
      OtherImages: ['/ticket.jpg'],
      ExpenseDetailList: [{
        ApplyExpenseSerialNo: trip.BillSerialNo,
        CostCenter: { CostCenterId: 11, CostCenterType: 1, CostCenterName: '产品部' },
        CostList: [hotel.id],
        ProjectAttributionId: 701,
        ProjectAttributionCode: 'XM001',
        ProjectAttributionName: '产品研发',
      }],
      IsTravelBussiness: 1,
    })
    expect(shown()).toBe(`/pages/expenseControl/ReimbursementBillDetail?BillSerialNo=${bill.no}&billType=4`)
    expect([hotel.state, loansLeft()]).toEqual(['claiming', [100, 800]])

    moveBill(service.world, bill, 'rejected')
    expect([hotel.state, loansLeft()]).toEqual(['open', [200, 500, 800]])
    const again = await openForm('new', { billType: '4', reSubmitSerialNo: bill.no })
    const first = sent('SaveExpenseInfo')
    await vi.waitUntil(() => again.loans.value)
    await again.submit()
    expect(service.calls('SaveExpenseInfo')).toHaveLength(3)
    expect(sent('SaveExpenseInfo')).toEqual(first)
    moveBill(service.world, billsOf(service.world)[0]!, 'approved')
    expect(hotel.state).toBe('claimed')
  })

  test('a pick is applied once, to the group for which it was made', async () => {
    const form = await openForm('new', { billType: '5' })
    form.addApplyDetail()
    await charged(form, 0, '甲')
    await charged(form, 1, '乙')
    await imported(form, 0, cost(10))
    expect(form.applyList.map(({ CostCenter }) => CostCenter.Name)).toEqual(['甲', '乙'])

    await attributed(form, 0)
    const asking = form.deleteApplyDetailItem(0)
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    await asking
    // "Forward" leads to the pickers of a group that is gone.
    chosenFor('project').give({ Id: 1, Code: 'XM001', Name: '平台研发' }, currentPage())
    chosenApplication.give(trip, currentPage())
    chosenCosts.give([], currentPage())
    await form.fire('show')
    expect(form.applyList).toMatchObject([{ CostCenter: { Name: '乙' }, projectBelong: { Name: '' }, BillSerialNo: '' }])
  })

  test('unlinking gives back centre and amounts; an application may leave the centre open; an allowance keeps its own', async () => {
    const form = await openForm('new', { billType: '5' })
    await charged(form, 0, '甲')
    await imported(form, 0, cost(600))
    leaveAdvance(100)
    await linked(form)
    await vi.waitUntil(() => form.amounts.enterpriseAmount === '500.00')
    form.deleteApplyDetailBill(0)
    expect([form.amounts.enterpriseAmount, form.applyList[0]!.CostCenter.Name]).toEqual(['600.00', '甲'])

    await linked(form, { BillSerialNo: trip.BillSerialNo })
    await charged(form, 0, '乙')
    expect(form.applyList[0]).toMatchObject({ BillSerialNo: trip.BillSerialNo, CostCenter: { Name: '乙' } })

    await imported(form, 0, cost(50, { category: '餐补费' }))
    form.checkApplication(0)
    expect(toast()).toBe('此明细包含差补费用或里程补贴的费用，不能更换出差单')
  })

  test('the claimant is taken once and kept with the payee; his loans and his department count', async () => {
    const form = await openForm('new', { billType: '5' })
    form.checkPayer(form.PayEnterpriseInfoList[0]!)
    expect(form.amounts.loanBillList).toHaveLength(1)
    // Whoever looks at the accounts has not chosen one.
    await openShown(() => AccountListPage('expenseControl'), { type: '2' })
    navigateBack()
    expect(form.CollectionDetail.CollectionInfoId).toBe(1)
    const [own, his] = [1, 2].map(id => accountWithId(service.world, member, id)!)
    chosenPayee.give(own!, currentPage())
    const picker = await openShown(BillReimbursementMemberPage)
    await picker.search('无此人')
    expect(picker.foundNobody()).toBe(true)
    await picker.search('张敏')
    picker.choose(picker.list.rows[0]!)
    await form.fire('show')
    await form.fire('show')
    expect(form).toMatchObject({ claimantText: '张敏 - 行政部', isShowProject: false, amounts: { loanBillList: [] } })
    // The writer's own account is none of his, whether it was preselected or chosen.
    expect(form.CollectionDetail).toEqual({})
    chosenPayee.give(his!, currentPage())
    await imported(form, 0, cost(600))
    expect(form.CollectionDetail.CollectionInfoId).toBe(2)
    form.checkLoanBill()
    expect((await openShown(() => LoanBillListPage(newBills), currentPage()!.query)).list.isEmpty).toBe(true)
    expect((await openForm('new', { billType: '5' })).checkMemberId).toBe(member.MemberId)
  })

  test('a claim for a colleague comes back with his department', async () => {
    const form = await openForm('new', { billType: '5' })
    const picker = await openShown(BillReimbursementMemberPage)
    await picker.search('张敏')
    picker.choose(picker.list.rows[0]!)
    service.failNext('GetIsShowProjectAttribution')
    await form.fire('show')
    await imported(form, 0, cost(600))
    await charged(form, 0, '甲')
    await attributed(form, 0)
    form.Remark = '代报销'
    form.checkPayer(form.PayEnterpriseInfoList[0]!)
    form.checkDepartment({ DepartmentId: 11, DepartmentName: '产品部' })
    form.CollectionDetail = accountWithId(service.world, member, 2)!
    await form.submit()

    // His department asks for no project.
    expect(sent('SaveExpenseInfo')).toMatchObject({ ExpenseDetailList: [{ ProjectAttributionId: 0, ProjectAttributionName: '' }] })
    const bill = billsOf(service.world)[0]!
    moveBill(service.world, bill, 'revoked')
    const arrive = service.slow('SearchStuffAndDepartment')
    const again = await openForm('new', { billType: '5', reSubmitSerialNo: bill.no })
    await again.loans.settled()
    const sending = again.submit()
    await vi.waitUntil(() => service.calls('SearchStuffAndDepartment').length === 2)
    expect(service.calls('SaveExpenseInfo')).toHaveLength(1)
    arrive()
    await sending
    expect([again.claimantText, service.calls('SaveExpenseInfo').length]).toEqual(['张敏 - 行政部', 2])

    moveBill(service.world, billsOf(service.world)[0]!, 'revoked')
    service.answerNext('SearchStuffAndDepartment', okFields({ Result: { StuffList: [] } }))
    const unlisted = await openForm('new', { billType: '5', reSubmitSerialNo: billsOf(service.world)[0]!.no })
    await unlisted.loans.settled()
    await unlisted.submit()
    // The writer's own department asks for projects.
    expect([unlisted.isShowProject, service.calls('SaveExpenseInfo').length]).toEqual([false, 3])
  })

  test('the page of a claim hides the payee from the approver', async () => {
    const query = { BillSerialNo: 'BX20260201', billType: '4' }
    expect((await openShown(() => claimPageMixin('new'), query)).payee).toBeDefined()
    expect((await openShown(() => claimPageMixin('new'), { ...query, isApproval: '1' })).payee).toBeUndefined()
  })

  test('an approver of two enterprises reads a claim with her account in its enterprise', async () => {
    service.signIn('director')
    const { MemberId, Token } = GetSettings().Customers![1]!
    changeSettings({ MemberInfo: { MemberId, Token } })
    const query = { BillSerialNo: 'BX20260201', billType: '4', isApproval: '1', enterpriseId: '1001' }
    const page = await openShown(() => claimPageMixin('new'), query)
    expect(page.bill?.ReimbursementPerson).toBe('陈一鸣')
  })
})

test.each([
  ['new', 'GetExpenseList'],
  ['classic', 'GetBillList'],
] as const)('loans that have not come can be asked for again (%s)', async (module, address) => {
  service.failNext(address)
  const form = await openForm(module, { billType: '5' })
  expect(form.loans).toMatchObject({ value: undefined, failure: expect.any(String) })
  await form.loans.load()
  expect(form.loans).toMatchObject({ value: { open: { length: 3 } }, failure: undefined })
})

test('a claim is not paid out in full because its loans did not come', async () => {
  member = service.signIn('clerk')
  service.failNext('GetBillList')
  const form = await openForm('classic', { billType: '5' })
  service.failNext('GetBillList')
  await imported(form, 0, cost(19.5))
  service.failNext('GetBillList')
  await charged(form, 0, '市场部')
  form.Remark = '停车费'
  form.checkPayer(form.PayEnterpriseInfoList[0]!)
  service.failNext('GetBillList')
  await form.submit()
  expect([toast(), service.calls('AddReimbursementBill')]).toEqual(['网络异常，请检查网络', []])
  await service.settled()
  const { question, agree } = await doubted(form.submit())
  expect([question, service.calls('AddReimbursementBill')]).toEqual(['信息已更新：核销借款为“市内交通备用金”；企业应付为“0.00”。是否继续提交？', []])
  await agree()
  expect(sent('AddReimbursementBill')).toMatchObject({ WriteOffAmount: '19.50', EnterprisePayAmount: '0.00' })
})

test('an advance is written off once, however many groups name its application, also when the claim is sent again', async () => {
  const group = { BillSerialNo: trip.BillSerialNo, NotWriteOffAmount: 100, CostList: [{ PayAmount: 600 }] }
  expect(getAmount([group, group]).writeOffAmount).toBe('100.00')

  const bill = billsOf(service.world).find(({ no }) => no === 'BX20260201') as Bill<4>
  moveBill(service.world, bill, 'revoked')
  const { applicationNo: BillSerialNo } = bill.details.groups[0]!
  // The writer's loans, then the same once more with the advance.
  for (const List of [[], [], [{ BillSerialNo, NotWriteOffAmount: 30 }]]) service.answerNext('GetExpenseList', ok({ List }))
  const form = await openForm('new', { billType: '4', reSubmitSerialNo: bill.no })
  await vi.waitUntil(() => form.amounts.writeOffAmount === '30.00')
  // The application has brought no cost centre, so it was the member's choice.
  expect(form.applyList[0]!.isCostCenterFixed).toBe(false)
})

test('an advance counts though the cost that was claimed from its editor doesn\'t tell it', async () => {
  const form = await openForm('new', { billType: '5' })
  await imported(form, 0, cost(600))
  leaveAdvance(30)
  await linked(form, { BillSerialNo: trip.BillSerialNo })
  await vi.waitUntil(() => form.amounts.writeOffAmount === '30.00')
})

test('an advance is read again before a claim is sent: another may have used it up', async () => {
  const form = await openForm('new', { billType: '5' })
  await imported(form, 0, cost(600))
  await attributed(form, 0)
  await linked(form, { ...trip, NotWriteOffAmount: 100 })
  form.Remark = '设备'
  form.checkPayer(form.PayEnterpriseInfoList[0]!)
  form.checkDepartment({ DepartmentId: 11, DepartmentName: '产品部' })
  leaveAdvance(100)
  await form.loans.load()
  await service.settled()
  leaveAdvance(30)
  const { question } = await doubted(form.submit())
  expect([question, service.calls('SaveExpenseInfo')]).toEqual(['信息已更新：企业应付由“500.00”变为“570.00”。是否继续提交？', []])
})

test('a cost that doesn\'t fit is marked wherever it is, and forgotten once it is corrected', async () => {
  const form = await openForm('new', { billType: '5' })
  const [first, second] = [cost(10), cost(20)]
  for (const _ of [1, 2]) form.addApplyDetail()
  await imported(form, 0, first)
  await imported(form, 1, second)
  for (const index of [0, 1]) {
    await charged(form, index, '产品部')
    await attributed(form, index)
  }
  const NotValidCostInvoiceList = [{ CostId: second.id, ErrorMsg: '日期不符' }]
  const NotValidApplyBillList = [{ ApplyBillSerialNo: '', NotValidCostInvoiceList }]
  service.answerNext('ValidateTravelReimbursementExpense', ok({ NotValidApplyBillList }))
  const asking = form.deleteApplyDetailItem(2)
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await asking
  const marks = () => form.applyList.map(({ CostList }) => CostList[0]!.ErrorMsg)
  expect(marks()).toEqual(['', '日期不符'])
  await form.submit()
  expect(toast()).toBe('费用不符合出差单日期')
  tellCostChanged(second.id, { ...costRow(service.world, second), PayDate: '2026-03-03' })
  await form.submit()
  expect([marks(), toast()]).toEqual([['', ''], '请输入申请描述'])
})

/** A claim that has been sent off, and still waits for its approvers. */
async function submitting() {
  member = service.signIn('clerk')
  const form = await openForm('classic', { billType: '5' })
  const claimed = cost(600)
  await imported(form, 0, claimed)
  await charged(form, 0, '市场部')
  form.Remark = '设备'
  form.checkPayer(form.PayEnterpriseInfoList[0]!)
  await service.settled()
  const { length } = service.calls('GetMyApprovaler')
  const arrive = service.slow('GetMyApprovaler')
  const sending = form.submit()
  await vi.waitUntil(() => service.calls('GetMyApprovaler').length > length)
  return { form, claimed, arrive, sending }
}

test('a claim stops when its sum has changed since the tap', async () => {
  const { claimed, arrive, sending } = await submitting()
  tellCostChanged(claimed.id, { ...costRow(service.world, claimed), PayAmount: 8000 })
  arrive()
  const { question } = await doubted(sending)
  expect([question, service.calls('AddReimbursementBill')])
    .toEqual([expect.stringMatching(/^信息已更新：金额由“600.00”变为“8000.00”/), []])
})

test('a claim asks for another payee when his has been deleted since the tap', async () => {
  const { form, arrive, sending } = await submitting()
  const account = { ...form.showCollection }
  reportDeletedAccount(account.CollectionInfoId!)
  arrive()
  await sending
  expect([toast(), dialogs.modals, service.calls('AddReimbursementBill')]).toEqual(['请提供收款信息', [], []])
  // That deletion has got no reply, and was not carried out.
  chosenPayee.give(account, currentPage())
  await form.fire('show')
  expect(form.showCollection).toEqual(account)
})

test('a cost that is changed or removed elsewhere is so in every claim that has chosen it', async () => {
  const form = await openForm('new', { billType: '5' })
  const [kept, changed, removed] = [cost(10), cost(20), cost(30)]
  await imported(form, 0, kept, changed, removed)
  // The page over it has a claim of its own.
  await openForm('new', { billType: '5' })
  changed.amount = 21
  tellCostChanged(changed.id, { CostId: changed.id, PayAmount: 21 })
  removed.state = 'deleted'
  tellCostChanged(removed.id)
  expect(form.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)).toEqual([10, 21])
})

test.each(['classic', 'new'] as const)('a %s claim has its costs as another tab has left them', async (module) => {
  member = service.signIn(module === 'new' ? 'traveller' : 'clerk')
  changeSettings({ IsUserNewExpense: module === 'new' })
  const form = await openForm(module, { billType: '5' })
  const [kept, changed, removed] = [cost(10), cost(20), cost(30)]
  await imported(form, 0, kept, changed, removed)
  const shownSums = () => form.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)
  const away = () => form.fire('hide').then(() => form.fire('show'))
  Object.assign(changed, { amount: 21 })
  await away()
  expect([shownSums(), toast()]).toEqual([[10, 21, 30], '费用已按账本更新'])

  const detail = module === 'new' ? 'GetExpenseCostDetail' : 'GetCustomerCostDetail'
  removed.state = 'claiming'
  const note = () => form.applyList[0]!.CostList[2]!.ErrorMsg
  await away()
  expect([shownSums(), note()]).toEqual([[10, 21, 30], '已在报销单中'])
  removed.state = 'open'
  await away()
  expect(note()).toBe('')

  removed.state = 'deleted'
  service.failNext(detail)
  await away()
  expect(shownSums()).toEqual([10, 21, 30])
  await form.fire('show')
  expect([form.amounts.costAmount, toast()]).toEqual(['31.00', '已被删除的费用不再报销，请核对金额'])

  const lists = () => service.calls(module === 'new' ? 'GetExpenseCostList' : 'GetCustomerCostList').length
  const read = lists()
  await charged(form, 0, '市场部')
  // Nothing has changed while he chose.
  expect(lists()).toBe(read)
  if (module === 'new') await attributed(form, 0)
  form.Remark = '停车费'
  form.checkPayer(form.PayEnterpriseInfoList[0]!)
  form.checkDepartment({ DepartmentId: 11, DepartmentName: '产品部' })
  await vi.waitUntil(() => form.loans.value)
  changed.amount = 22
  const asked = () => service.calls(module === 'new' ? 'GetExpenseList' : 'GetBillList').length
  const before = asked()
  await form.submit().catch(() => {})
  expect(asked()).toBe(before + 1)
  await vi.waitUntil(() => form.amounts.costAmount === '32.00')
})

test('costs that are made after the app was ended over a claim join the group for which they are', async () => {
  const form = await openForm('classic', { billType: '5' })
  const [first, ...made] = [cost(10), cost(20), cost(30)]
  await imported(form, 0, first!)
  form.addApplyDetail()
  form.addCost(1)
  // Only the page on top is loaded again at once.
  const claim = currentPage()!
  claim.isLoaded = false
  openClaims.delete(claim)
  const editor = openPage(() => ({ put: claimBelow() }))
  for (const one of made) editor.put(costRow(service.world, one))
  editor.close()
  const { page, loaded } = reloadPage(form, () => claimFormMixin('classic'))
  await loaded
  expect(page.applyList.map(({ CostList }) => CostList.map(({ PayAmount }) => PayAmount))).toEqual([[10], [20, 30]])
})

test('so does one whose answer comes when he is back in the claim already', async () => {
  navigateTo('/pages/bill/CreateReimbursementBill', { billType: '5' })
  const claim = currentPage()!
  const editor = openPage(() => ({ put: claimBelow() }))
  editor.close()
  const form = setUpAs(claim, () => claimFormMixin('classic'))
  await loaded(claim)
  updateShown(true)
  for (const one of [cost(10), cost(20)]) editor.put(costRow(service.world, one))
  await vi.waitUntil(() => form.applyList[0]!.CostList.length)
  expect(form.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)).toEqual([10, 20])
})

test('a claim that is written again leaves out what was removed since, and shows its payee\'s account as it is now', async () => {
  changeSettings({ IsUserNewExpense: true })
  const bill = billsOf(service.world).find(({ no }) => no === 'BX20260202') as Bill<5>
  moveBill(service.world, bill, 'revoked')
  const [kept, removed] = bill.details.groups[0]!.costs
  removed!.state = 'removed'
  const { account } = bill.details
  bill.details.account = { ...account, BankAccount: '6222020000001234' }
  const form = await openForm('new', { billType: '5', reSubmitSerialNo: bill.no })
  await vi.waitUntil(() => form.amounts.costAmount === kept!.amount.toFixed(2))
  expect(form.CollectionDetail.BankAccount).toBe(account.BankAccount)

  bill.details.account = { ...account, CollectionInfoId: 999 }
  const again = await openForm('new', { billType: '5', reSubmitSerialNo: bill.no })
  await service.settled()
  // Nor does the preselected one stand in for an account that was deleted since.
  expect(again.CollectionDetail).toEqual({})
})

describe('a claim to write again that comes after its form was left', () => {
  let arrive: () => void
  let loading: Promise<unknown>
  beforeEach(async () => {
    arrive = service.slow('SearchExpenseDetail')
    const left = openPage(() => claimFormMixin('new'), { billType: '5', reSubmitSerialNo: 'BX20260202' })
    loading = left.fire('load')
    await vi.waitUntil(() => service.calls('SearchExpenseDetail').length)
    left.close()
  })

  test('leaves the next one alone', async () => {
    const form = await openForm('new', { billType: '5' })
    await imported(form, 0, cost(77))
    arrive()
    await loading
    await form.fire('show')
    expect(form.amounts.costAmount).toBe('77.00')
  })

  test('does not keep its own page from loading', async () => {
    const page = await openShown(() => claimPageMixin('new'), { billType: '5', BillSerialNo: 'BX20260202' })
    expect(page.failure).toBeUndefined()
  })
})

test('a classic claim for a colleague leaves the writer\'s loans alone, and keeps its claimant when resubmitted', async () => {
  member = service.signIn('clerk')
  const form = await openForm('classic', { billType: '5' })
  chosenClaimant.give({ Id: 'staff+1==', Name: '张敏', DepartmentId: 14, DepartmentName: '行政部' }, currentPage())
  await imported(form, 0, cost(250))
  await expectChecks(form, { '请选择费用明细(1)成本中心': () => charged(form, 0, '市场部') })
  Object.assign(form, { Remark: '代报销', otherImageList: ['/ticket.jpg'] })
  form.checkPayer(form.PayEnterpriseInfoList[1]!)
  chosenPayee.give(accountWithId(service.world, member, 2)!, currentPage())
  await form.fire('show')
  await service.settled()
  await form.submit()
  expect(service.calls('ValidateTravelReimbursementBill')).toEqual([])
  const CostCenter = { CostCenterId: 12, CostCenterType: 1, CostCenterName: '市场部' }
  expect(sent('AddReimbursementBill')).toEqual({
    Remark: '代报销',
    ReimbursementMemberId: 'staff+1==',
    BillType: '5',
    ReimbursementDepartmentId: 11,
    ReimbursementAmount: '250.00',
    WriteOffAmount: '0.00',
    EnterprisePayAmount: '250.00',
    LoanBillList: [],
    PayEnterpriseTaxNumId: 72,
    CollectionInfoId: 2,
    OtherImages: ['/ticket.jpg'],
    ReimbursementBillDetailList: [{ ApplyBillSerialNo: '', CostCenter, CostList: [form.applyList[0]!.CostList[0]!.CostId] }],
    ApprovalerInfos: expect.any(Object),
    IsTravelBussiness: 1,
  })

  const bill = billsOf(service.world)[0]!
  moveBill(service.world, bill, 'revoked')
  const again = await openForm('classic', { billType: '5', reSubmitSerialNo: bill.no })
  await again.fire('show')
  expect(again.claimantText).toBe('张敏')
})

test.each([
  [true, 4, undefined, '/pages/expenseControl/travelApplyDetail?orderId=A', '/pages/expenseControl/editCost?islookdetail=1&costId=7'],
  [true, 5, 2, '/pages/bill/DailyApplyBillDetail?BillSerialNo=A', '/pages/expenseControl/editCost?islookdetail=1&costId=7'],
  [false, 5, 1, '/pages/bill/TravelApplyBillDetail?BillSerialNo=A', '/pages/bill/showCost/showCost?costId=7'],
])('a stored claim (new: %s, type %i, under type %s) leads to %s and %s', (isNew, type, ApplyBillType, application, costPage) => {
  changeSettings({ IsUserNewExpense: isNew })
  const { toApplyOrder, checkCostDetail } = openPage(() => reimbursementDetail(type))
  const row = { ...costRow(service.world, cost(5)), ApplySerialNo: 'A', ApplyBillType }
  toApplyOrder!({ ApplySerialNo: 'A', CostDetailList: [row] })
  expect(shown()).toBe(application)
  checkCostDetail({ CostId: 7, SourceType: 0 })
  expect(shown()).toBe(costPage)
})

test('whoever looks at a claim only looks at its loans and subsidies too, with the same account', () => {
  const query = { isApproval: '1', enterpriseId: '1001' }
  openPage(() => claimPageMixin('classic'), query).checkloanDetail('A')
  expect(shown()).toBe('/pages/bill/LoanApplyBillDetail?isApproval=1&enterpriseId=1001&orderId=A')
  openPage(() => reimbursementDetail(4), query).checkCostDetail({ CostId: 7, SourceType: 1 })
  expect(shown()).toBe('/pages/bill/travel-subsidy/edit-cost?isApproval=1&enterpriseId=1001&islookdetail=1&costId=7')
})
