import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { productTypeConfig } from '@/common/products'
import { overReasonLines } from '@/components/orderForm/v1/overReasonLines'
import { personKey } from '@/mixins/travellers/person'
import { leaveSettings, startService } from '../../../../service/testing'
import { bookingValidationMixin } from './bookingValidation'
import { toWriteOrderPage } from './routing'
import { chargedCenters, passengerRecord, taken, withReasons } from './rules'
import { flightStandardMixin, type TicketPassenger } from './tickets'

test('a round trip keeps its reasons apart, by leg and by passenger', () => {
  startService().signIn('traveller')
  const passengers = reactive(['a', 'b'].map((CustomerId): TicketPassenger => ({ Id: 0, CustomerId, Name: '张伟', CustomerName: '张伟' })))
  const { kit, setPassengerOverReason, deletePassenger } = openPage(() => {
    const kit = bookingValidationMixin({ productType: 5, lineType: 2 })
    return { kit, ...flightStandardMixin(kit, { passengers: () => passengers, legs: () => [] }) }
  })
  const [first, second] = passengers.map(one => passengerRecord(one, passengers))
  kit.setRecords([{ ...first!, IsOver: true, IsBackOver: true, writeOverReason: '赶会' }, second!])
  expect(overReasonLines(kit.ResidentOverList, 5, true).map(({ text }) => text))
    .toEqual(['出行人1：张伟（去程未超标）', '出行人1：张伟（返程未超标）', '出行人2：张伟（去程超标）', '出行人2：张伟（返程超标）'])

  expect(setPassengerOverReason(passengers)).toBe(true)
  expect(passengers.map(({ OverReason }) => OverReason)).toEqual(['赶会', ''])
  expect(setPassengerOverReason(passengers, true)).toBe(false)
  expect(dialogs.toast?.title).toBe('请输入超标原因')
  expect(withReasons({ ...first!, IsBackOver: true }, kit.ResidentOverList).writeOverReason).toBe('')

  void deletePassenger(passengers[0]!)
  expect([kit.isOver, kit.overReasonInfo, passengers.length]).toEqual([false, '', 1])
})

test('a traveller keeps his verdict, but no certificate that he has deleted', () => {
  const held = { CustomerId: 'a', IdentityId: 1, IdentityName: '护照', IdentityNo: 'E1', IsCanBook: false }
  expect(taken<object>([{ CustomerId: 'a' }], [held]).people).toEqual([{ CustomerId: 'a', IsCanBook: false }])
})

test('a chosen cost centre gives way only to a fixed one', () => {
  const traveller = { CustomerId: 'a', Name: '甲' }
  const own = { [personKey(traveller)]: { CostCenterName: '自选', CostCenterType: 1 } }
  const centre = (CostCenterName: string, CostCenterType: number) =>
    chargedCenters([traveller], [{ CustomerId: 'a', CostCenterList: [{ CostCenterName, CostCenterType }] }], own)
  expect(centre('默认', 1)).toMatchObject([{ CostCenterName: '自选', isCanSelect: true }])
  expect(centre('固定', 4)).toMatchObject([{ CostCenterName: '固定', isCanSelect: false }])
})

test('a private trip opens its form though the enterprise\'s switches are refused', () => {
  startService().signIn('traveller')
  openPage(() => ({}))
  leaveSettings({ bookingMethod: 0, openFinanceSystem: undefined })
  void toWriteOrderPage(productTypeConfig.train)
  expect(currentPage()!.route).toBe('pages/train/writeOrder/writeOrder')
})
