import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { HotelOrderRefundApply } from '@/common/endpoints/hotel/earlyDeparture'
import { CancelHotelOrder, GetCancelPager } from '@/common/endpoints/hotel/order'
import { GetSettings } from '@/common/settings'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../service/subjects/orders/record'
import { ok, reloadPage, startService } from '../../../../service/testing'
import { HotelCancelOrder3Page } from './HotelCancelOrder3Page'
import { HotelEarlyDeparture3Page } from './HotelEarlyDeparture3Page'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

test.each([['H20260001', '0', 'cancelled', '取消成功'], ['H20260002', '1', 'cancelling', '申请已提交']])(
  'cancelling %s sends once, and no text typed for another reason',
  async (SerialNo, isApply, state, told) => {
    const page = openPage(HotelCancelOrder3Page, { SerialNo, isApply })
    await page.fire('load')
    await page.handleCancel()
    expect(dialogs.toast?.title).toBe('请选择取消原因')
    page.chooser.radioChange(126)
    await page.handleCancel()
    expect(dialogs.toast?.title).toBe('请输入取消原因')
    page.chooser.textarea = '太吵'
    page.chooser.radioChange(101)
    await page.handleCancel()
    await page.handleCancel()
    expect(service.calls(CancelHotelOrder.address).map(({ body }) => body.ReasonStr)).toEqual([''])
    expect([dialogs.toast?.title, orderWithNo(service.world, SerialNo)!.state]).toEqual([told, state])
    page.close()
  },
)

test('a reason of his own is put into words, also where the service writes its id as a text', async () => {
  const ReasonId = '126' as unknown as number
  service.answerNext(GetCancelPager.address, ok({ CancelReason: [{ ReasonId, Reason: '投诉酒店' }], CancelInstruction: { Instruction: '' } }))
  const page = openPage(HotelCancelOrder3Page, { SerialNo: 'H20260001' })
  await page.fire('load')
  page.chooser.radioChange(ReasonId)
  await page.handleCancel()
  expect([page.chooser.isOtherReason, dialogs.toast?.title]).toEqual([true, '请输入取消原因'])
})

test('terms that have changed since, or that nobody can tell, are asked about', async () => {
  const page = openPage(HotelCancelOrder3Page, { SerialNo: 'H20260001' })
  await page.fire('load')
  page.chooser.radioChange(101)
  async function refrain() {
    const cancelling = page.handleCancel()
    const question = await vi.waitUntil(() => dialogs.modals[0])
    question.close({ confirm: false, cancel: true })
    await cancelling
    return question
  }
  service.failNext(GetCancelPager.address)
  expect((await refrain()).content).toContain('没有读到最新的取消说明')
  service.answerNext(GetCancelPager.address, ok({ CancelReason: page.chooser.radioItems, CancelInstruction: { Instruction: '收取首晚房费' } }))
  const question = await refrain()
  expect([question.content, page.content?.Instruction, service.calls(CancelHotelOrder.address), page.chooser.selectedReasonId])
    .toEqual(['取消说明已更新，是否继续取消？', '收取首晚房费', [], 101])
})

test('a tip may have no text', async () => {
  const CancelInstruction = { Instruction: '', importantTips: [{ Title: '温馨提示' }], rules: [{ RuleDec: '取消规则', PolicyDec: '需酒店同意' }] }
  service.answerNext(GetCancelPager.address, ok({ CancelReason: [], CancelInstruction }))
  const page = openPage(HotelCancelOrder3Page, { SerialNo: 'H20260002', isApply: '1' })
  await page.fire('load')
  expect(page.instructions).toEqual([['温馨提示', undefined], ['取消规则', '需酒店同意']])
})

test('a typed reason outlives a reload, until the order is cancelled', async () => {
  const before = openPage(HotelCancelOrder3Page, { SerialNo: 'H20260001' })
  await before.fire('load')
  before.chooser.radioChange(126)
  before.chooser.textarea = '太吵'
  const { page } = reloadPage(before, HotelCancelOrder3Page)
  await vi.waitFor(() => expect(page.chooser.choice()).toMatchObject({ ReasonId: 126, textarea: '太吵' }))
  await page.handleCancel()
  const { stored, loaded } = reloadPage(page, HotelCancelOrder3Page)
  await loaded
  expect(stored).not.toContain('太吵')
})

async function openDeparture() {
  const page = openPage(HotelEarlyDeparture3Page, { OrderSerialNo: 'H20260005' })
  await page.fire('load')
  return page
}

test.each([['16', ['17', '18', '19']], ['18', ['18', '19']]])('on the %sth the days to leave on are %j', async (today, days) => {
  service.world.clock.set(`2026-03-${today} 10:00`)
  const { dateInfo } = await openDeparture()
  const offered = dateInfo!.dateListView.dateList.flatMap(month => month.days).filter(day => day.canCheck)
  expect(offered.map(day => day.fulldate)).toEqual(days.map(day => `2026-03-${day}`))
  expect(GetSettings().DepartDateTrainJson).toBeUndefined()
})

test('one room after the other leaves early; all rooms are sent each time', async () => {
  const order = orderWithNo(service.world, 'H20260005', 'hotel')!
  const [total, below] = [totalOf(order), currentPage()]
  const page = await openDeparture()
  page.onSubmit()
  expect(dialogs.toast?.title).toBe('请输入申请原因')
  page.textarea = '会议提前结束'
  page.onSubmit()
  expect(dialogs.toast?.title).toBe('请选择提前离店日期')
  page.handleSelectDateClick(1)
  page.handleAfterCheckDate({ fullDate: '2026/03/19' })
  await page.handleConfirmOk()
  expect([totalOf(order), currentPage()]).toEqual([total - 628, below])

  const again = await openDeparture()
  again.textarea = '一起走'
  again.handleSelectDateClick(0)
  again.handleAfterCheckDate({ fullDate: '2026/03/18' })
  expect(again.confirmLines).toEqual(['房间1: 申请03月18日离店'])
  await again.handleConfirmOk()
  const rooms = (...days: string[]) => days.map((CheckOutDate, index) =>
    expect.objectContaining({ OrderSerialNo: 'H20260005', RoomIndex: index + 1, CheckInDate: '2026-03-17', CheckOutDate }))
  expect(service.sent(HotelOrderRefundApply.address)).toEqual([
    { Reason: '会议提前结束', hotelOrderRefundApplyInfos: rooms('1900-01-01', '2026-03-19'), IsTravelBussiness: 1 },
    { Reason: '一起走', hotelOrderRefundApplyInfos: rooms('2026-03-18', '2026-03-19'), IsTravelBussiness: 1 },
  ])
  expect(totalOf(order)).toBe(total - 3 * 628)
})
