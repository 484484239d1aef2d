/*
 * Checks which days a single-date calendar offers, marks and scrolls to, with the clock held at 20
 * March 2026. Saved days go into the settings first, then checkDate fixes the calendar's state,
 * and initDate builds the grid from it. The order matters, since initDate takes product, first day
 * and bookable days from the last checkDate.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { GetSettings, SetSettings } from '../settings'
import { singleDateCalendar, type SingleDateModel, type SingleDay } from './singleDateCalendar'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T09:00:00') })
  SetSettings({})
})
afterEach(() => void vi.useRealTimers())

const [flight, train] = [5, 6]
/**
 * Blanks before the first of a month carry no marks, so they drop out here.
 */
const datesWith = (model: SingleDateModel, mark: keyof SingleDay) =>
  model.dateList.flatMap(({ days }) => days).filter(day => day[mark]).map(({ fulldate }) => fulldate)
const endsOf = (dates: string[]) => [dates[0], dates.at(-1)]

test('a train can be booked for as many days as the enterprise allows', () => {
  SetSettings({ DepartDateTrainJson: { fulldate: '2026-03-18' } })
  const calendar = singleDateCalendar()
  expect(calendar.checkDate({ FutureCanBookDays: 30 }, '', train)).toEqual({ monthDay: '03月20日', weekView: '今天', fullDate: '2026/03/20' })
  // What the page makes of it is its own affair.
  expect(GetSettings().DepartDateTrainJson).toEqual({ fulldate: '2026-03-18' })

  const model = calendar.initDate()
  expect(model.dateList.map(({ month }) => month)).toEqual([3, 4])
  // The first day counts as one of the 30: 12 days in March and 18 in April.
  expect(endsOf(datesWith(model, 'canCheck'))).toEqual(['2026-03-20', '2026-04-18'])
  expect(datesWith(model, 'isSelect')).toEqual(['2026-03-20'])
})

test('another page\'s calendar changes nothing in this one', () => {
  const trains = singleDateCalendar()
  trains.checkDate({ FutureCanBookDays: 30 }, '', train)
  // Each call of singleDateCalendar holds its own state; if it were shared, today's mark would
  // vanish and only 2 days would remain.
  singleDateCalendar().checkDate({ startDate: '2026-06-01', hideToday: true, skipSelect: true, FutureCanBookDays: 2 }, '', train)
  const model = trains.initDate()
  expect(datesWith(model, 'isToday')).toEqual(['2026-03-20'])
  expect(datesWith(model, 'canCheck')).toHaveLength(30)
})

test('a start date without today: the first day is chosen, not the saved one', () => {
  SetSettings({ DepartDateTrainJson: { fulldate: '2026-06-02' } })
  const calendar = singleDateCalendar()
  // The saved 2 June is itself bookable here, so only skipSelect makes 1 June the chosen day.
  calendar.checkDate({ startDate: '2026-06-01', hideToday: true, skipSelect: true, FutureCanBookDays: 3 }, '', train)
  const model = calendar.initDate()
  expect(datesWith(model, 'isSelect')).toEqual(['2026-06-01'])
  expect(datesWith(model, 'isToday')).toEqual([])
  expect(endsOf(datesWith(model, 'canCheck'))).toEqual(['2026-06-01', '2026-06-03'])
})

test('a flight back leaves no earlier than the flight there', () => {
  SetSettings({ DepartDateFlightJson: { fulldate: '2026-05-10' }, backDepartDateFlightJson: { fulldate: '2026-05-12' } })
  const calendar = singleDateCalendar()
  calendar.checkDate(undefined, '', flight)
  const there = calendar.initDate()
  // Twelve months from 20 March would reach 19 March 2027, but the grid holds only twelve calendar
  // months and so ends with February.
  expect(endsOf(datesWith(there, 'canCheck'))).toEqual(['2026-03-20', '2027-02-28'])
  expect(datesWith(there, 'isSelect')).toEqual(['2026-05-10'])
  // March and April have five lines each.
  expect(there.scrollTop).toBe(2 * (80 + 5 * 100) / 2)

  // Without a new checkDate the grid still begins in March; only the choosable days start at the
  // departure. Passing lineType 2 to checkDate, as below, moves the grid's first month to May as
  // well.
  const back = calendar.initDate(2)
  expect(datesWith(back, 'canCheck')[0]).toBe('2026-05-10')
  expect(datesWith(back, 'isSelect')).toEqual(['2026-05-12'])

  calendar.checkDate(undefined, '', flight, false, 2)
  expect(calendar.initDate(2).dateList[0]!.month).toBe(5)
})
