import { beforeEach, expect, test, vi } from 'vitest'
import { dateRange } from '@/common/calendar/dateRange'
import { changeSettings, GetSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { flightCalendarMixin } from './flightCalendar'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-16T10:00:00') })
  startService()
  changeSettings({
    DepartDateFlightJson: { fulldate: '2026-03-18' },
    backDepartDateFlightJson: { fulldate: '2026-03-28' },
  })
})

test.each([
  { role: 'a list', isTitleOpen: false, marked: '18', saved: '25 28', searches: 1, titleDay: '20' },
  { role: 'the form behind its title', isTitleOpen: true, marked: '20', saved: '18 28', searches: 0, titleDay: '25' },
])('the calendar of $role keeps its day in its own place', ({ role: _, isTitleOpen, ...expected }) => {
  let searches = 0
  const calendar = flightCalendarMixin({ open() {}, departDate: () => '2026-03-18', dayChosen: () => searches++ })
  Object.assign(calendar.titleSearch, { open: isTitleOpen, depDate: '2026-03-20' })
  calendar.openDateControl(true)
  calendar.setListDateControl(dateRange('2026-03-16', '2026-03-25', '2026-03-28'))

  const { DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
  expect({
    marked: calendar.oneJsonDate.value!.dateList[0]!.days.find(({ isSelect }) => isSelect)!.fulldate.slice(-2),
    saved: [DepartDateFlightJson, backDepartDateFlightJson].map(day => day!.fulldate!.slice(-2)).join(' '),
    searches,
    titleDay: calendar.titleSearch.depDate.slice(-2),
  }).toEqual(expected)
})
