import { asTime } from '@/common/calendar/date'
import { columnsBetween } from '../form/dates'

/** Year, month and day, between two days ("YYYY-MM-DD") and including them. */
export const dayColumns = (start: string, end: string) => columnsBetween(asTime(start), asTime(end), 'day')

/** Where the roller opens: at the day, or at the bound that is nearest to it. */
export const openingDay = (day: string, start: string, end: string) => [start, day, end].sort()[1]!.slice(0, 10).split('-').map(Number)
