import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type Query } from '@/kit/page'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { ApprovalBill, ApprovalRevoke } from '@/common/endpoints/bills/bills'
import { type BillDetail, GetDailyApplyBillDetail } from '@/common/endpoints/bills/details'
import { ApprovalExpense, ApprovalRevoke as RevokeExpense } from '@/common/endpoints/expenseControl/expenses'
import { globalData } from '@/common/globalData'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { configuredIds } from '@/common/addresses'
import { changeSettings, GetSettings } from '@/common/settings'
import { moveBill, ownBill } from '../../../../service/subjects/bills/bills'
import { memberNamed } from '../../../../service/subjects/orders/orders'
import { refuse, startService } from '../../../../service/testing'
import { type BillPageLogic, billPageMixin } from './billPage'
import { type BillPageKind, billPages } from './kinds'
import { peerSummary, tripFacts } from './travel'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function opened<Detail extends BillDetail>(kind: BillPageKind<Detail>, BillSerialNo: string, query: Query = {}) {
  const page = openPage(() => billPageMixin(kind), { BillSerialNo, ...query })
  await page.fire('load')
  return page
}
const asApprover = { isApproval: '1', enterpriseId: '1001' }

function confirmed(asking: unknown) {
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  return asking
}
const namesOf = ({ owner }: Pick<BillPageLogic, 'owner'>) => owner.buttons.map(({ name }) => name)
const press = ({ owner }: Pick<BillPageLogic, 'owner'>, name: string) => owner.buttons.find(button => button.name === name)!.run()

test.each([
  ['travel', 'SQ20260201'],
  ['newTravel', 'SQ20260201'],
  ['daily', 'RC20260201'],
  ['loan', 'JK20260205'],
  ['newLoan', 'JK20260205'],
  ['payment', 'FK20260201'],
  ['repayment', 'HK20260202'],
  ['newRepayment', 'HK20260202'],
] as const)('the %s page reads its bill and the approver\'s buttons in both expense modules', async (name, no) => {
  service.signIn('approver')
  for (const IsUserNewExpense of [true, false]) {
    changeSettings({ IsUserNewExpense })
    const page = await opened<BillDetail>(billPages[name] as BillPageKind<BillDetail>, no, asApprover)
    expect(page.flow).toMatchObject({ billNo: no, StartUser: '陈一鸣', Status: 0, UpdateTime: expect.stringContaining('09:30') })
    expect([page.approval.buttonList.map(({ Type }) => Type), namesOf(page), page.isOwnersView]).toEqual([[606, 605], [], false])
  }
})

test.each([
  ['payment', 'FK20260201'],
  ['repayment', 'HK20260202'],
] as const)('an approver who is signed in to another enterprise reads a %s all the same', async (name, no) => {
  service.signIn('director')
  const { MemberId, Token } = GetSettings().Customers![1]!
  changeSettings({ MemberInfo: { MemberId, Token } })
  expect((await opened<BillDetail>(billPages[name] as BillPageKind<BillDetail>, no, asApprover)).bill?.BillSerialNo).toBe(no)
})

test('only a decision that was taken leaves the inbox, and an approval carries no abandoned reason', async () => {
  service.signIn('approver')
  const page = await opened(billPages.newLoan, 'JK20260205', asApprover)
  await page.approval.approvalBill(606)
  page.approval.rejectReason = '金额过大'
  service.answerNext(ApprovalExpense.address, refuse('系统繁忙'))
  await page.approval.reject().catch(tellRefusal)
  expect([dialogs.toast?.title, page.approval.isRejecting, globalData.approvalState]).toEqual(['系统繁忙', true, undefined])

  await Promise.all([confirmed(page.approval.approvalBill(605)), confirmed(page.approval.approvalBill(605))])
  expect(service.calls(ApprovalExpense.address).slice(1)).toMatchObject([{ body: { AdoptType: 1, RejectReason: '' } }])
  expect([page.bill?.Status.Key, page.approval.buttonList, globalData.approvalState]).toEqual([6, [], true])
})

test('who finds that somebody has decided before sees the bill as it is, and it leaves his inbox', async () => {
  service.signIn('approver')
  const [page, other] = [await opened(billPages.daily, 'RC20260201', asApprover), await opened(billPages.daily, 'RC20260201', asApprover)]
  await confirmed(other.approval.approvalBill(605))
  globalData.approvalState = undefined
  await page.approval.approvalBill(606)
  page.approval.rejectReason = '金额过大'
  await expect(page.approval.reject()).rejects.toBeTruthy()
  expect([page.bill?.Status.Key, page.approval.buttonList, page.approval.isRejecting, globalData.approvalState])
    .toEqual([other.bill?.Status.Key, [], false, true])
})

test('a decision that is answered after the page was left takes no other row out of the inbox', async () => {
  service.signIn('approver')
  const page = await opened(billPages.daily, 'RC20260201', asApprover)
  const arrive = service.slow(ApprovalBill.address)
  const rejecting = page.approval.reject()
  await vi.waitFor(() => expect(service.calls(ApprovalBill.address)).toHaveLength(1))
  page.close()
  arrive()
  await rejecting
  expect(globalData.approvalState).toBeUndefined()
})

test('a rejected bill shows the reason or its absence, and opens its form again', async () => {
  service.signIn('bookkeeper')
  await (await opened(billPages.daily, 'RC20260301', { isapproval: '1' })).approval.reject()
  service.signIn('clerk')
  expect((await opened(billPages.loan, 'JK20260306')).reason).toEqual(['驳回原因', '请走付款申请'])
  const page = await opened(billPages.daily, 'RC20260301')
  expect([page.reason, namesOf(page)]).toEqual([['驳回原因', '审批人未填写'], ['重新提交']])

  press(page, '重新提交')
  const { route, query } = currentPage()!
  expect([route, query]).toEqual(['pages/bill/CreateDailyApplyBill', { reSubmitSerialNo: 'RC20260301', billType: '2' }])
})

test('a revoked repayment gives the loan back its amount', async () => {
  service.signIn('traveller')
  const loan = async () => (await opened(billPages.newLoan, 'JK20260204')).bill
  expect(await loan()).toMatchObject({ Status: { Key: 7 }, NotWriteOffAmount: 800, RepaymentAmount: 200 })
  const page = await opened(billPages.newRepayment, 'HK20260202')
  await confirmed(press(page, '撤销'))
  expect([dialogs.toast?.title, namesOf(page), service.calls(RevokeExpense.address).length]).toEqual(['撤销成功', ['重新提交'], 1])
  expect(await loan()).toMatchObject({ Status: { Key: 6 }, NotWriteOffAmount: 1000, RepaymentAmount: 0 })
})

test('when the bill cannot be read after a change, its old buttons are gone until it can', async () => {
  service.signIn('clerk')
  const page = await opened(billPages.daily, 'RC20260301')
  service.failNext(GetDailyApplyBillDetail.address)
  await confirmed(press(page, '撤销'))
  expect([dialogs.toast?.title, page.notice, page.status, namesOf(page)]).toEqual(['撤销成功', '已提交，最新状态没有加载出来', undefined, []])
  await page.getBill()
  expect([page.notice, page.reason, namesOf(page)]).toEqual([undefined, undefined, ['重新提交']])
})

async function approvedTrip() {
  service.signIn('bookkeeper')
  await confirmed((await opened(billPages.travel, 'SQ20260301', { isApproval: '1' })).approval.approvalBill(605))
  service.signIn('clerk')
  return opened(billPages.travel, 'SQ20260301')
}
async function isOfferedForBooking() {
  const { Data } = await $request({ apiName: GetExternalOrderInfos })
  return Data.ProcessInstanceList?.some(({ ProcessInstanceId }) => ProcessInstanceId === 'SQ20260301')
}

test('an approved trip can be booked under until it is revoked, which takes a reason', async () => {
  const page = await approvedTrip()
  expect([await isOfferedForBooking(), namesOf(page)]).toEqual([true, ['撤销/修改', '确认本次出差']])
  press(page, '撤销/修改')
  await page.owner.submitRevoke()
  expect([dialogs.toast?.title, service.calls(ApprovalRevoke.address), page.owner.isRevoking]).toEqual(['请输入撤销原因', [], true])
  page.owner.revokeReason = '论坛延期'
  await page.owner.submitRevoke()
  expect([page.reason, page.owner.isRevoking, await isOfferedForBooking()]).toEqual([['撤销原因', '论坛延期'], false, false])
})

test('a trip that is approved while its owner revokes it asks for the reason', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  service.signIn('clerk')
  const page = await opened(billPages.travel, 'SQ20260301')
  moveBill(service.world, ownBill(service.world, memberNamed(service.world, 'clerk'), 'SQ20260301')!, 'approved')
  vi.advanceTimersByTime(60_000)
  await confirmed(press(page, '撤销'))
  vi.useRealTimers()
  expect([page.owner.isRevoking, dialogs.toast?.title]).toEqual([true, undefined])
})

test('who writes the reason for what can no longer be revoked sees why, not a popup', async () => {
  const page = await approvedTrip()
  press(page, '撤销/修改')
  page.owner.revokeReason = '论坛延期'
  moveBill(service.world, ownBill(service.world, memberNamed(service.world, 'clerk'), 'SQ20260301')!, 'revoked')
  await page.owner.submitRevoke().catch(tellRefusal)
  expect([page.owner.isRevoking, namesOf(page)]).toEqual([false, ['重新提交']])
})

test('an approved trip can be revoked from the new module\'s page, which asks for no reason', async () => {
  service.signIn('approver')
  await confirmed((await opened(billPages.travel, 'SQ20260201', asApprover)).approval.approvalBill(605))
  service.signIn('traveller')
  const page = await opened(billPages.newTravel, 'SQ20260201')
  await confirmed(press(page, '撤销'))
  expect(page.bill?.Status.Key).toBe(10)
})

test('a confirmed trip is finished', async () => {
  const page = await approvedTrip()
  await confirmed(press(page, '确认本次出差'))
  expect([dialogs.toast?.title, page.bill?.Status.Key, namesOf(page)]).toEqual(['确认成功', 9, []])
})

test('who gets the owner\'s bar', async () => {
  service.signIn('clerk')
  expect(namesOf(await opened(billPages.repayment, 'HK20260302', { isApproval: '0' }))).toEqual([])
  expect(namesOf(await opened(billPages.payment, 'FK20260301', { isApproval: '0' }))).toEqual(['撤销'])
  Object.assign(configuredIds(), { plantId: '1028' })
  expect(namesOf(await opened(billPages.payment, 'FK20260301'))).toEqual([])
  expect(namesOf(await opened(billPages.loan, 'JK20260306'))).toEqual(['重新提交'])
})

test('a link lends its approver, with all its blanks as "+"', async () => {
  const approver = memberNamed(service.world, 'approver')
  approver.MemberId = 'a+b+c=='
  const link = { isapproval: '1', approvememberid: 'a b c==', approvetoken: approver.Token }
  const page = await opened(billPages.newLoan, 'JK20260205', link)
  expect(page.approval.buttonList).toHaveLength(2)
  expect([GetSettings().MemberInfo, GetSettings().IsUserNewExpense]).toEqual([undefined, true])
  // The approver of the next link may use the other module.
  await opened(billPages.travel, 'SQ20260201', link)
  expect(GetSettings().IsUserNewExpense).toBeUndefined()
})

test('a link leaves whoever is signed in as he is, and shows him no colleague\'s bill', async () => {
  const { MemberId } = service.signIn('noHotels')
  const { MemberId: approveMemberId, Token: approveToken } = memberNamed(service.world, 'approver')
  const page = await opened(billPages.newLoan, 'JK20260205', { ...asApprover, approveMemberId, approveToken })
  expect([page.bill, page.failure]).toEqual([undefined, '单据不存在或无权查看'])
  expect(GetSettings().MemberInfo?.MemberId).toBe(MemberId)
})

test('a description keeps its lines, and stays text', async () => {
  ownBill(service.world, service.signIn('clerk'), 'RC20260301')!.remark = '<b>一</b>\\n二'
  expect((await opened(billPages.daily, 'RC20260301')).remark).toBe('<b>一</b>\n二')
})

test.each([['甲乙丙甲', '甲、乙、丙'], ['甲乙甲丙丁乙戊', '甲、乙、丙等5人']])('the companions %s count once each', (names, summary) => {
  expect(peerSummary([...names].map(name => ({ PeerId: name, PeerName: name })))).toBe(summary)
})

test('a drive names its places only on the classic page', () => {
  const drive = { VehicleType: 4, TripRoundType: 1, DepartCity: '上海', Depart: '虹桥天地', StartDate: '', EndDate: '' }
  expect([tripFacts(drive, true)[2], tripFacts(drive, false)[2]]).toEqual([['出发地', '虹桥天地'], ['出发城市', '上海']])
})
