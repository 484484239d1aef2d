import { type NewReply, query } from '../../endpoint'

export interface Holiday {
  /** "YYYY-MM-DD" */
  holidayDate: string
  holidayName: string
  isHoliday: number
  /** 2 a day off */
  isRest: number
}

export const getHolidayCalendarApi = query<
  { month: number },
  NewReply<Holiday[] | undefined>
>('norvant-m-api', 'holidayCalendar/getInfoByMonth', 'get')
