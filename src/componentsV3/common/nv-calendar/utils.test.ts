import { expect, test, vi } from 'vitest'
import { buildMonths } from '@/common/calendar/months'
import { $dataManager } from '@/common/dataManager'
import { generateCalendar, restColor, selectDay } from './utils'

const range = { range: true, sameDaySelectable: true }
test.each([
  ['one day', {}, ['10'], '12', ['12'], true],
  ['first end', range, [], '10', ['10'], false],
  ['later end', range, ['10'], '12', ['10', '12'], true],
  ['earlier end', range, ['10'], '08', ['08', '10'], true],
  ['same day', range, ['10'], '10', ['10', '10'], true],
  ['new range', range, ['08', '10'], '12', ['12'], false],
  ['one more', { isMultiple: true }, ['10', '12'], '08', ['10', '12', '08'], true],
  ['one less', { isMultiple: true }, ['10', '12'], '10', ['12'], true],
])('a tap: %s', (_, options, before, day, selected, isReported) => {
  expect(selectDay(day, before, options)).toEqual({ selected, isReported })
})

test('a range that needs two days ignores a second tap on the first', () => {
  expect(selectDay('10', ['10'], { range: true })).toBeUndefined()
})

function calendar(selected: string[], options: Partial<Parameters<typeof generateCalendar>[3]> = {}) {
  $dataManager.setMemoryData('HOLIDAYS', [
    { holidayDate: '2026-05-01', holidayName: '劳动节', isHoliday: 1, isRest: 2 },
    { holidayDate: '2026-05-02', holidayName: '假期', isHoliday: 0, isRest: 2 },
    { holidayDate: '2026-05-09', holidayName: '班', isHoliday: 0, isRest: 1 },
  ])
  const [month] = generateCalendar(buildMonths('2026-05-01', 1), '2026-05-04', selected, {
    customConfig: [],
    selectedMark: ['去程', '返程'],
    ...options,
  })
  return { month: month!, on: (day: number) => month!.days.find(({ date }) => date === `2026-05-${String(day).padStart(2, '0')}`)! }
}

test('days off, festivals and today', () => {
  const { month, on } = calendar([])
  expect(month.days.findIndex(({ date }) => date)).toBe(5)
  expect(on(1).preMark).toEqual({ text: '劳动节', styles: { color: restColor } })
  expect(on(2).preMark.text).toBe('休')
  expect(on(9).preMark).toEqual({ text: '班' })
  expect(on(4)).toMatchObject({ dayOfMonth: '今天', preMark: { text: '' } })
})

test('the marks of a range, also of one day', () => {
  const { on, month } = calendar(['2026-05-05', '2026-05-08'])
  expect([on(5).mark.text, on(8).mark.text]).toEqual(['去程', '返程'])
  expect(month.days.filter(day => day.between).map(({ dayOfMonth }) => dayOfMonth)).toEqual([6, 7])
  expect(calendar(['2026-05-05', '2026-05-05']).on(5).mark.text).toBe('去/返')
})

test('a page\'s own marks give way to those of chosen days, and may close a day', () => {
  const customConfig = [
    { date: ['2026-05-05', '2026-05-06'], data: { mark: { text: '抢', styles: { color: 'red' } } } },
    { date: ['2026-05-06'], data: { mark: { text: '已选' }, disabled: true } },
  ]
  const { on } = calendar(['2026-05-05'], { customConfig })
  expect(on(5).mark.text).toBe('去程')
  expect(on(6)).toMatchObject({ disabled: true, mark: { text: '已选', styles: { color: 'red' } } })
})

test('a month that fails keeps its days so far', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const disabledDate = (date: string) => {
    if (date === '2026-05-03') throw new Error('no')
    return false
  }
  expect(calendar([], { disabledDate }).month.days.at(-1)!.date).toBe('2026-05-02')
  expect(log).toHaveBeenCalledWith('生成日历数据错误', expect.any(Error))
})
