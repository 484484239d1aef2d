import { beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { ApprovalBill } from '@/common/endpoints/bills/bills'
import {
  GetReportSummaryBillDetail,
  handleTravelSubsidyApi,
  queryTravelSubsidyDayDetailsApi,
  queryTravelSubsidyMonthRecordApi,
  submitTravelSubsidyAuditApi,
  updateTravelSubsidyDayByApproverApi,
} from '@/common/endpoints/subsidies/reports'
import { globalData } from '@/common/globalData'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { billsOf, moveBill } from '../../../../service/subjects/bills/bills'
import { refuse, startService } from '../../../../service/testing'
import { JourneyListPage } from './JourneyListPage'
import { ProductListPage } from './pickPages'
import { SubsidyDetailPage } from './SubsidyDetailPage'
import { SubsidyListPage } from './SubsidyListPage'

let service: ReturnType<typeof startService>
let memberId: string
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  memberId = service.signIn('clerk').MemberId
})

async function loaded<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}
function confirmed(asking: unknown) {
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  return asking
}

test('the months are read at every show, and stay when no reply comes', async () => {
  const page = openPage(SubsidyListPage)
  await page.fire('show')
  service.failNext(queryTravelSubsidyMonthRecordApi.address)
  await page.fire('show')
  expect([page.loading.isBusy, page.monthRecords!.map(month => month.auditStatus)]).toEqual([false, [0, 1, 6, 7, 3, 2, 0, 0]])
})

test.each([
  ['2026-02', '撤销审批', '重新提交'],
  ['2026-01', '提交审批', '撤销审批'],
  ['2025-12', '重新提交', '撤销审批'],
])('%s offers %s, then %s', async (month, before, after) => {
  const page = await loaded(JourneyListPage, { month })
  expect(page.action?.text).toBe(before)
  await confirmed(page.act())
  expect(page.action?.text).toBe(after)
})

test('a revoked month that could not be read again offers nothing until it is', async () => {
  const page = await loaded(JourneyListPage, { month: '2026-02' })
  service.failNext(queryTravelSubsidyDayDetailsApi.address)
  await confirmed(page.act())
  expect([page.report!.dayRecords.length > 0, page.action]).toEqual([true, undefined])
  await page.loading.load()
  expect(page.action?.text).toBe('重新提交')
})

test('a month whose deadline passes under the open page is not submitted for less unasked', async () => {
  const page = await loaded(JourneyListPage, { month: '2026-01' })
  service.world.clock.set('2026-04-02 10:00')
  const acting = confirmed(page.act())
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('预估差补金额由“￥'))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await acting
  expect(service.sent(submitTravelSubsidyAuditApi.address)).toEqual([])
})

test('a fixed day, an approved month and an overdue one ask nothing', async () => {
  for (const month of ['2025-11', '2025-09']) await (await loaded(JourneyListPage, { month })).act()
  const open = await loaded(JourneyListPage, { month: '2026-03' })
  await open.remove(open.report!.dayRecords[0]!)
  expect(dialogs.modals).toEqual([])
  await confirmed(open.remove(open.report!.dayRecords[1]!))
  expect(open.report!.dayRecords).toHaveLength(1)
})

test('nothing else is done while a day is saved, or the month is read again before it is sent', async () => {
  const { editor, report, act } = await loaded(JourneyListPage, { month: '2026-01' })
  editor.open(report!.dayRecords[1]!)
  for (const [address, send] of [[handleTravelSubsidyApi.address, editor.save], [queryTravelSubsidyDayDetailsApi.address, act]] as const) {
    const arrive = service.slow(address)
    const sending = send()
    if (dialogs.modals.length) await confirmed(undefined)
    await vi.waitFor(() => expect(cover.value).toBeDefined())
    arrive()
    await sending
    expect(cover.value).toBeUndefined()
  }
})

test('a day whose saving got no reply closes its popup only when the month has it', async () => {
  const { report, editor } = await loaded(JourneyListPage, { month: '2026-03' })
  editor.open(report!.dayRecords[0]!)
  editor.cityName = '苏州'
  service.failNext(handleTravelSubsidyApi.address)
  await editor.save()
  expect([editor.isOpen, editor.cityName]).toEqual([true, '苏州'])
  await $request({ apiName: handleTravelSubsidyApi, params: service.calls(handleTravelSubsidyApi.address)[0]!.body as never })
  service.failNext(handleTravelSubsidyApi.address)
  await editor.save()
  expect([editor.isOpen, dialogs.toast?.title]).toEqual([false, '操作成功'])
})

test('"无" excludes every other deduction', async () => {
  const page = await loaded(ProductListPage, { type: '2', code: '1,2' })
  const after = (id: string) => (page.toggle(id), page.chosenIds.join())
  expect(['0', '3', '1', '3'].map(after)).toEqual(['0', '3', '3,1', '1'])
})

test('only the approver decides, and a refused decision changes nothing', async () => {
  const query = { BillSerialNo: 'CB20260301', memberId: encodeURIComponent(memberId), isApproval: '1' }
  expect((await loaded(SubsidyDetailPage, query)).canClick).toBe(false)
  service.signIn('bookkeeper')
  const page = await loaded(SubsidyDetailPage, query)
  const { id, subsidyAmount: originSubsidyAmount } = page.report!.records[0]!
  page.editor.open(page.report!.records[0]!)
  Object.assign(page.editor, { amount: '80.5元', reason: '半天' })
  await page.editor.save()
  expect(service.sent(updateTravelSubsidyDayByApproverApi.address)).toEqual([
    { id, modifyReason: '半天', subsidyAmount: '80.5', originSubsidyAmount, IsTravelBussiness: 1 },
  ])
  page.isRejecting = true
  page.rejectReason = '日期有误'
  service.answerNext(ApprovalBill.address, refuse('请稍后再试'))
  await page.reject().catch(tellRefusal)
  expect([page.canClick, page.rejectReason, !!globalData.approvalState]).toEqual([true, '日期有误', false])
  await page.reject()
  expect([page.canClick, page.report!.auditStatus, globalData.approvalState]).toEqual([false, 6, true])
})

test('a report that has become dearer since its approver read it is not approved unasked', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  service.signIn('bookkeeper')
  const page = await loaded(SubsidyDetailPage, { BillSerialNo: 'CB20260301', memberId, isApproval: '1' })
  // As when another approver has changed a day.
  billsOf(service.world).find(({ no }) => no === 'CB20260301')!.amount += 80
  vi.advanceTimersByTime(60_000)
  const approving = confirmed(page.approve())
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('报销金额由￥'))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await approving
  vi.useRealTimers()
  expect(service.calls(ApprovalBill.address)).toEqual([])
})

test('an approver changes no day of a report that has replaced the one he reads', async () => {
  service.signIn('bookkeeper')
  const page = await loaded(SubsidyDetailPage, { BillSerialNo: 'CB20260301', memberId, isApproval: '1' })
  moveBill(service.world, billsOf(service.world).find(({ no }) => no === 'CB20260301')!, 'revoked')
  page.editor.open(page.report!.records[0]!)
  page.editor.amount = '80'
  service.failNext(GetReportSummaryBillDetail.address)
  await expect(page.editor.save()).rejects.toEqual({ Msg: '最新状态没有加载出来' })
  await expect(page.editor.save()).rejects.toEqual({ Msg: '状态已更新，请重新操作' })
  expect([page.canClick, service.calls(updateTravelSubsidyDayByApproverApi.address)]).toEqual([false, []])
})

test('an approver who leaves while the report is read again has changed no day', async () => {
  service.signIn('bookkeeper')
  const page = await loaded(SubsidyDetailPage, { BillSerialNo: 'CB20260301', memberId, isApproval: '1' })
  page.editor.open(page.report!.records[0]!)
  page.editor.amount = '80'
  const arrive = service.slow(GetReportSummaryBillDetail.address)
  const saving = page.editor.save()
  page.close()
  arrive()
  await expect(saving).rejects.toEqual({ Msg: '您已离开页面，金额尚未修改' })
  expect(service.calls(updateTravelSubsidyDayByApproverApi.address)).toEqual([])
})

test('an approver who is signed in to another enterprise reads a report all the same', async () => {
  service.signIn('traveller')
  const { MemberInfo } = GetSettings()
  service.signIn('bookkeeper')
  const enterpriseId = String(changeSettings({ MemberInfo }).Customers![0]!.EnterpriseId)
  const page = await loaded(SubsidyDetailPage, { BillSerialNo: 'CB20260301', memberId, isApproval: '1', enterpriseId })
  expect(page.canClick).toBe(true)
})
