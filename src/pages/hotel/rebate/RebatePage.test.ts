import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { HotelOrderRefundApply } from '@/common/endpoints/hotel/earlyDeparture'
import { startService } from '../../../../service/testing'
import { RebatePage } from './RebatePage'

test('a room that leaves needs a day and a reason; one that stays is sent with its booked day', async () => {
  const service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  const page = openPage(RebatePage, { OrderSerialNo: 'H20260005' })
  const says = (message: string) => {
    page.check()
    expect(dialogs.toast?.title).toBe(message)
  }
  says('所有房间已提交申请，请耐心等待！')
  await page.fire('load')
  says('未选择离店时间！')
  page.pickDay(page.rooms[1]!)
  const days = await page.dayColumn.entries()
  expect(days.map(({ text }) => text)).toEqual(['2026-03-17', '2026-03-18', '2026-03-19'])
  page.takeDay([days[2]!])
  says('请填写房间2申请原因！')
  page.rooms[1]!.Reason = '提前返程'
  // His day was cleared again, and the reason went with it.
  page.rooms[0]!.Reason = '会议取消'
  await page.submit()
  expect(service.calls(HotelOrderRefundApply.address)[0]!.body.hotelOrderRefundApplyInfos)
    .toMatchObject([{ CheckOutDate: '2026-03-20', Reason: '' }, { CheckOutDate: '2026-03-19', Reason: '提前返程' }])
  expect(currentPage()!.route).toBe('pages/order/hotelOrderDetail/hotelOrderDetail')
})
