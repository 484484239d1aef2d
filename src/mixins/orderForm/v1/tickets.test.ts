import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { overReasonLines } from '@/components/orderForm/v1/overReasonLines'
import { startService } from '../../../../service/testing'
import { bookingValidationMixin } from './bookingValidation'
import { passengerRecord, validateCost, withReasonsOf } from './rules'
import { flightStandardMixin, type TicketPassenger } from './tickets'

test('a round trip keeps its reasons apart, by leg and by passenger', () => {
  startService().signIn('traveller')
  const passengers = reactive(['a', 'b'].map((CustomerId): TicketPassenger => ({ Id: 0, CustomerId, Name: '张伟', CustomerName: '张伟' })))
  const { kit, setPassengerOverReason, deletePassenger } = openPage(() => {
    const kit = bookingValidationMixin({ productType: 5, lineType: 2 })
    return { kit, ...flightStandardMixin(kit, { passengers: () => passengers, legs: () => [] }) }
  })
  const [first, second] = passengers.map(passengerRecord)
  kit.setRecords([{ ...first!, IsOver: true, IsBackOver: true, writeOverReason: '赶会' }, second!])
  expect(overReasonLines(kit.ResidentOverList, 5, true).map(({ text }) => text))
    .toEqual(['出行人1：张伟（去程未超标）', '出行人1：张伟（返程未超标）', '出行人2：张伟（去程超标）', '出行人2：张伟（返程超标）'])

  expect(setPassengerOverReason(passengers)).toBe(true)
  expect(passengers.map(({ OverReason }) => OverReason)).toEqual(['赶会', ''])
  expect(setPassengerOverReason(passengers, true)).toBe(false)
  expect(dialogs.toast?.title).toBe('请输入超标原因')
  expect(withReasonsOf({ ...first!, IsBackOver: true }, kit.ResidentOverList[0]).writeOverReason).toBe('')

  void deletePassenger('a')
  expect([kit.isOver, kit.overReasonInfo, passengers.length]).toEqual([false, '', 1])
})

test('a chosen cost centre gives way only to a fixed one', () => {
  const passengers = [{ CustomerId: 'a', Name: '甲' }]
  const offer = (CostCenterName: string, CostCenterType: number) =>
    [{ CustomerId: 'a', CostCenterList: [{ CostCenterName, CostCenterType }] }]
  const chosen = validateCost(passengers, offer('自选', 1), [])
  expect(validateCost(passengers, offer('默认', 1), chosen)).toMatchObject([{ CostCenterName: '自选' }])
  expect(validateCost(passengers, offer('固定', 4), chosen)).toMatchObject([{ CostCenterName: '固定', isCanSelect: false }])
})
