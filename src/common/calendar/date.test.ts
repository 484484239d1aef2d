/*
 * Pins down what the date helpers return for literal date texts. The first group repeats its
 * expectations under two process time zones, so a result that leaned on the machine's zone would
 * differ. The zone is put back only after the last test, so later tests still run under the last
 * one set. The flight date cases save days in the settings, let checkDate rewrite them and read
 * them back.
 */
import { afterAll, describe, expect, test } from 'vitest'
import { asDay, dateFormatHelper, dateHelper, timesWithWords, toldTime } from './date'
import { GetSettings, SetSettings } from '../settings'

const home = process.env.TZ
afterAll(() => void (process.env.TZ = home))

// In New York the clocks change on 8 March 2026 and on 1 November.
describe.each(['Asia/Shanghai', 'America/New_York'])('in %s', (zone) => {
  test('a date text is a local day', () => {
    // Set in the test body because describe callbacks all run before the first test; set there,
    // the last zone would hold for both runs.
    process.env.TZ = zone
    expect(dateHelper.formatDateTime('2026-05-01', 'YYYY/MM/DD HH:mm')).toBe('2026/05/01 00:00')
    expect(dateHelper.formatDateTime('2026-05-01T23:30:00', 'MM月DD日 HH:mm')).toBe('05月01日 23:30')
    expect(dateFormatHelper.DateToWeek('2026-05-01')).toBe('周五')
    // New York's midnights of these days lie 47 hours apart, which would truncate to 1 day; in
    // China's time it is 48 hours, so 2.
    expect(dateHelper.diffDate('2026-03-07', '2026/03/09', 'day')).toBe(2)
    expect(dateHelper.diffDate('2026-11-01 23:59', '2026-11-02 00:01')).toBe(1)
    expect(dateHelper.add('2026-10-31', 2)).toBe('2026-11-02')
    expect(dateHelper.getTimeDiffByEndTime('2026-05-01 10:00', '2026-05-01 12:59', 'hour')).toBe(2)
    expect(dateFormatHelper.daysBetween('2026-03-01', '2026-02-28')).toBe(1)
    expect(dateFormatHelper.daysBetween('2026-02-28', '2026-03-01')).toBe(-1)
  })
})

test.each([
  ['2026-05-01', '今天'],
  ['2026-05-02', '明天'],
  ['2026-05-03', '后天'],
  ['2026-05-04', '周一'],
  ['2026-04-30', '周四'],
  ['', ''],
])('%s is called %s on 1 May', (date, label) => {
  // Only differences of 0, 1 and 2 find a word; 3 for 4 May and -1 for 30 April fall back to the
  // weekday.
  expect(dateHelper.getWeek(date, '2026/05/01')).toBe(label)
})

test('a missing date gives no text, least of all today\'s', () => {
  expect(dateHelper.formatDateTime(undefined, 'YYYY')).toBe('')
  expect(dateHelper.formatDateTime('', 'YYYY')).toBe('')
})

test('a time by which the service says that there is none is missing too, with its word', () => {
  for (const none of ['0001-01-01T00:00:00', '0001-01-01T00:00:00Z', '1900-01-01 00:00:00']) {
    expect([dateHelper.formatDateTime(none, 'MM-DD HH:mm'), dateHelper.getWeek(none, '2026-05-01'), toldTime(none)]).toEqual(['', '', ''])
    expect(timesWithWords('MM-DD', ['2026-05-01', '出发'], [none, '到达'])).toBe('05-01出发')
    expect([dateHelper.diffDate('2026-05-01', none), asDay(none)]).toEqual([Number.NaN, '1900-01-01'])
  }
})

test.each([
  ['q', 1, '2026-11-30', '2027-03-02'],
  ['m', 1, '2026-01-31', '2026-03-03'],
  ['m', -2, '2026-05-15', '2026-03-15'],
  ['y', 1, '2024-02-29', '2025-03-01'],
  ['w', 1, '2026-12-28', '2027-01-04'],
  ['x', 1, '2026-12-28', ''],
])('DateAdd %s %i to %s', (unit, amount, date, result) => {
  // The day is counted on from the first of the new month: 30 November plus a quarter reaches
  // February 2027, whose 28 days carry a 30th to 2 March. An unknown unit gives undefined, written
  // as empty text.
  expect(dateHelper.formatDateTime(dateFormatHelper.DateAdd(unit, amount, date), 'YYYY-MM-DD')).toBe(result)
})

test('parts and texts of a date', () => {
  const date = '2026-03-05 07:04:09'
  const parts = ['y', 'm', 'd', 'w', 'h', 'n', 's', 'q'].map(part => dateFormatHelper.DatePart(part, date))
  expect(parts).toEqual([2026, '03', '05', '周四', 7, 4, 9, ''])
  expect(dateFormatHelper.changeDate(date)).toBe('2026-03-5 7:4:9')
  expect([1900, 2000, 2024, 2025].map(dateFormatHelper.IsLeapYear)).toEqual([false, true, true, false])
  expect(dateFormatHelper.FomartDateStr('2026-05-02 23:59', '2026-05-03 00:01')).toBe('+1天')
  expect(dateFormatHelper.FomartDateStr(date, date)).toBe('')
  expect(dateFormatHelper.DateToWeekToday('2026-05-01', '2026-05-02')).toBe('明天')
})

test.each([
  ['nothing saved', '', '', '2026-05-10 今天', '2026-05-11 明天'],
  ['both to come', '2026-05-12', '2026-05-15', '2026-05-12 周二', '2026-05-15 周五'],
  ['both past', '2026-05-01', '2026-05-02', '2026-05-10 周日', '2026-05-11 周一'],
  ['back before there', '2026-05-20', '2026-05-15', '2026-05-20 周三', '2026-05-21 周四'],
  ['no way back', '2026-05-20', '', '2026-05-20 周三', '2026-05-21 周四'],
])('the saved flight dates: %s', (_, depart, back, expectedDepart, expectedBack) => {
  SetSettings({ ...depart && { DepartDateFlightJson: { fulldate: depart } }, ...back && { backDepartDateFlightJson: { fulldate: back } } })
  // The words for today and tomorrow need a missing departure; with one saved, even a day moved to
  // today gets its weekday. A return before the departure becomes the day after it, so 15 May
  // becomes 21 May.
  dateFormatHelper.checkDate('2026-05-10 09:30')
  const { DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
  expect([DepartDateFlightJson, backDepartDateFlightJson].map(day => `${day?.fulldate} ${day?.week}`))
    .toEqual([expectedDepart, expectedBack])
})
