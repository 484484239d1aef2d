import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $dataManager } from '../dataManager'
import { GetSettings, SetSettings } from '../settings'
import { calendarHelper, type CalendarDay, type CalendarModel } from './calendarHelper'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  SetSettings({})
})
afterEach(() => void vi.useRealTimers())

const [hotel, flight] = [1, 5]
const at = (time: string) => void vi.setSystemTime(new Date(`${time}:00`))
const today = '2026/05/10'
const daysOf = (model: CalendarModel) => model.dateList.flatMap(month => month.days)
const dayOf = (model: CalendarModel, date: string) => daysOf(model).find(({ fulldate }) => fulldate === date)
const datesWith = (model: CalendarModel, mark: keyof CalendarDay) =>
  daysOf(model).filter(day => day[mark]).map(({ fulldate }) => fulldate.slice(5))

test.each([
  ['a stay to come', '09:00', hotel, false, 0, ['2026-05-12', '2026-05-14'], '05-12 05-14'],
  ['a stay that has begun', '09:00', hotel, false, 0, ['2026-05-08', '2026-05-12'], '05-10 05-12'],
  ['a stay that is over', '09:00', hotel, false, 0, ['2026-05-08', '2026-05-09'], '05-10 05-11'],
  ['a trip of one day to come', '09:00', hotel, false, 0, ['2026-05-12', '2026-05-12'], '05-12 05-12'],
  ['a stay from today to today', '09:00', hotel, false, 0, ['2026-05-10', '2026-05-10'], '05-10 05-11'],
  ['no stay', '09:00', hotel, false, 0, [], '05-10 05-11'],
  ['last night before six', '05:59', hotel, false, 0, ['2026-05-09', '2026-05-10'], '05-09 05-10'],
  ['last night at six', '06:00', hotel, false, 0, ['2026-05-09', '2026-05-10'], '05-10 05-11'],
  ['before six, a stay that ends today', '03:00', hotel, false, 0, ['2026-05-07', '2026-05-10'], '05-10 05-11'],
  ['abroad from yesterday', '03:00', hotel, true, -1, ['2026-05-09', '2026-05-11'], '05-09 05-11'],
  ['abroad from today', '03:00', hotel, true, 0, ['2026-05-09', '2026-05-11'], '05-10 05-11'],
  ['one way', '03:00', flight, false, 0, ['2026-05-12'], '05-12 05-13'],
  ['there and back on one day', '09:00', flight, false, 0, ['2026-05-12', '2026-05-12'], '05-12 05-12'],
  ['there and back today', '09:00', flight, false, 0, ['2026-05-10', '2026-05-10'], '05-10 05-10'],
  ['back before there', '09:00', flight, false, 0, ['2026-05-12', '2026-05-11'], '05-12 05-13'],
  ['a flight that has left', '09:00', flight, false, 0, ['2026-05-08', '2026-05-10'], '05-10 05-11'],
])('%s', (_, time, product, isInternational, offset, dates, expected) => {
  at(`2026-05-10T${time}`)
  const { fullDate } = calendarHelper.CheckDateValidate(today, dates, 0, isInternational, product, offset)
  expect(fullDate.map(date => date.slice(5)).join(' ')).toBe(expected)
})

test('at three in the morning the night that has begun can be chosen as today', () => {
  at('2026-05-10T03:00')
  const dates = ['2026-05-09', '2026-05-10']
  expect(calendarHelper.CheckDateValidate(today, dates, 3, false, hotel)).toEqual({
    fullDate: dates,
    simpleDate: ['05月10日', '05月10日'],
    week: ['今天凌晨', '今天'],
    dateCount: 1,
    isMidnight: true,
    systemDate: '2026-05-10',
  })
  const model = calendarHelper.initDates(dates, today, 3, hotel)
  expect(dayOf(model, '2026-05-09')).toMatchObject({ day: 10, showDate: '2026-05-10', isMidnight: true, isBefore: false, isStart: true })
  expect(dayOf(model, '2026-05-08')!.isBefore).toBe(true)
  expect(model).toMatchObject({ startName: '入住', endName: '离店', isMidnight: true })

  expect(datesWith(calendarHelper.initDates(dates, today), 'isMidnight')).toEqual([])
})

test.each([[false, '02:00'], [true, '09:00']])('on the first of a month last night can be chosen (abroad %s)', (isInternational, time) => {
  at(`2026-05-01T${time}`)
  calendarHelper.CheckDateValidate('2026/05/01', [], 3, isInternational, hotel, -1)
  const model = calendarHelper.initDates([], '2026/05/01', 3, hotel)
  expect(model.dateList.map(({ month }) => month)).toEqual([4, 5, 6, 7])
  expect(daysOf(model).find(day => day.isBefore === false)!.fulldate).toBe('2026-04-30')
  // It is in the fifth line of April; half a pixel is an rpx here.
  expect(model.scrollTop).toBe((80 + 4 * 110) / 2)
  expect(calendarHelper.initDates(['2026-05-03', '2026-05-04'], '2026/05/01', 3, hotel).scrollTop).toBe((80 + 5 * 110) / 2)
})

test('a flight search keeps its months for the grid, and its dates to the page', () => {
  at('2026-01-31T09:00')
  $dataManager.setMemoryData('HOLIDAYS', [{ holidayDate: '2026-05-01', holidayName: '劳动节', isHoliday: 1, isRest: 2 }])
  const { fullDate } = calendarHelper.CheckDateValidate('2026/01/31', ['2026-03-03'], 12, false, flight)
  expect([fullDate, GetSettings()]).toEqual([['2026-03-03', '2026-03-04'], {}])

  const model = calendarHelper.initDates(fullDate, '2026/01/31')
  expect(model.dateList.map(({ month }) => month)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])
  expect(model).toMatchObject({ startName: '去程', endName: '返程' })
  // January has five lines and February four; half a pixel is an rpx here.
  expect(model.scrollTop).toBe((80 + 5 * 110 + 80 + 4 * 110) / 2)
  expect(dayOf(model, '2026-05-01')).toMatchObject({ holidayName: '劳动节', isRest: 2 })
  expect([datesWith(model, 'isStart'), datesWith(model, 'isEnd'), datesWith(model, 'isToday')]).toEqual([['03-03'], ['03-04'], ['01-31']])
})

test('abroad, days count from the offset and none is today', () => {
  at('2026-05-10T09:00')
  calendarHelper.CheckDateValidate(today, [], 3, true, hotel, -1)
  const model = calendarHelper.initDates([], today, 3, hotel)
  expect(datesWith(model, 'isBefore').at(-1)).toBe('05-08')
  expect(datesWith(model, 'isToday')).toEqual([])
})

test('the chosen days are marked anew, and the first grid stays as it was', () => {
  at('2026-05-10T09:00')
  const first = calendarHelper.initDates(['2026-05-12', '2026-05-15'], today, 3, hotel)
  const marksOf = (model: CalendarModel) => [datesWith(model, 'isStart'), datesWith(model, 'isIn'), datesWith(model, 'isEnd')]
  expect(marksOf(calendarHelper.checkDateInControl(first, ['2026-05-31']))).toEqual([['05-31'], [], []])
  expect(marksOf(calendarHelper.checkDateInControl(first, ['2026-05-31', '2026-06-02']))).toEqual([['05-31'], ['06-01'], ['06-02']])
  expect(marksOf(first)).toEqual([['05-12'], ['05-13', '05-14'], ['05-15']])
})
