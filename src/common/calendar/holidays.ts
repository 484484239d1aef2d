import { $dataManager } from '../dataManager'
import type { Holiday } from '../endpoints/app/holidays'

/** What the service told at the start of this run, or what `loadHolidays` has found. */
export const holidays = () => $dataManager.getMemoryData<Holiday[]>('HOLIDAYS') ?? []

/** Loads the holidays cached by an earlier run, for a run that skipped the start page; returns whether they changed. */
export async function loadHolidays(): Promise<boolean> {
  if (holidays().length) return false
  const kept = await $dataManager.getDBData<Holiday[]>('globalData', 'HOLIDAYS')
  if (!kept?.length) return false
  if (!holidays().length) $dataManager.setMemoryData('HOLIDAYS', kept)
  return true
}

export const findHoliday = (date: string, holidays: Holiday[]): Partial<Holiday> =>
  holidays.find(({ holidayDate }) => holidayDate === date) ?? {}

/** Strictly between the two ends of a range; without both ends nothing is. */
export const isBetweenDates = (value: string, range: string[]) =>
  range.length === 2 && value > range[0]! && value < range[1]!
