import type { RollerColumn, RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'

export interface YearMonthRange {
  /** In the current year, "1" offers the months from now on and "2" those up to now. */
  type?: string
  /** The first and the last year, which may be the earlier one. */
  startDate?: string
  endDate?: string
  nowDate?: string
}

export const readMonth = (text = '') => text.split('-').map(part => Number.parseInt(part)) as [year: number, month: number]

/** From one number to the other, up or down. */
function numbers(first: number, last: number): RollerEntry[] {
  const step = last < first ? -1 : 1
  return Array.from({ length: Math.abs(last - first) + 1 }, (_, index) => {
    const value = first + index * step
    return { value, text: String(value).padStart(2, '0') }
  })
}

export function yearMonthColumns({ type, startDate, endDate, nowDate }: YearMonthRange): RollerColumn[] {
  const [thisYear, thisMonth] = readMonth(nowDate)
  const isCut = (year?: RollerEntry) => (type === '1' || type === '2') && year?.value === thisYear
  return [
    { name: '年份', entries: () => numbers(readMonth(startDate)[0], readMonth(endDate)[0]) },
    {
      name: '月份',
      entries: year => numbers(isCut(year) && type === '1' ? thisMonth : 1, isCut(year) && type === '2' ? thisMonth : 12),
      place: (months, position, [year]) => !isCut(year) ? position : type === '1' ? 0 : months.length - 1,
    },
  ]
}
