import { expect, test, vi } from 'vitest'
import { calendarHelper } from '@/common/calendar/calendarHelper'
import { dateControlMixin, type DateRequest } from './dateControl'

test('a tab\'s request opens its popup, whose choice goes back to that tab', () => {
  const hotel = {
    dateControlCancel: vi.fn(),
    dateControlCheck: vi.fn(),
    ResetPriceAndStar: vi.fn(),
    savePriceAndStar: vi.fn(),
    setInternationalRoomPerson: vi.fn(),
  }
  const flight = { cancelDateControl: vi.fn(), dateControlCheck: vi.fn() }
  const twoDate = { open: vi.fn() }
  const page = dateControlMixin({ hotel, flight, twoDate })

  const dates = ['2026-05-12', '2026-05-14']
  const range = calendarHelper.CheckDateValidate('2026/05/10', dates, 3, false, 5)
  const request: DateRequest = {
    JsonDate: calendarHelper.initDates(dates, '2026/05/10'),
    sysDate: '2026/05/10',
    dateScrollTop: 0,
    controlType: 2,
    productType: 5,
  }
  page.openDateControl(request)
  expect(twoDate.open).toHaveBeenCalledOnce()

  page.checkDateInControl({ dateJson: request.JsonDate, checkTemp: ['2026-05-20'] })
  const marked = page.dateDetail.value!.JsonDate.dateList[0]!.days.filter(day => 'isStart' in day && day.isStart)
  expect(marked.map(({ day }) => day)).toEqual([20])

  page.dateControlCheck(range)
  page.dateControlCancel()
  expect(flight.dateControlCheck).toHaveBeenCalledWith(range)
  expect(flight.cancelDateControl).toHaveBeenCalledOnce()
  expect(hotel.dateControlCheck).not.toHaveBeenCalled()
})
