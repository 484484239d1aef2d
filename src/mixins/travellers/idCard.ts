import { asDay } from '@/common/calendar/date'

const monthAndDay = '(0[1-9]|1[0-2])(0[1-9]|[12]\\d|3[01])'
const shortNumber = new RegExp(`^[1-9]\\d{5}(\\d\\d)${monthAndDay}\\d\\d(\\d)$`)
const longNumber = new RegExp(`^[1-9]\\d{5}((?:18|19|20)\\d\\d)${monthAndDay}\\d\\d(\\d)[\\dXx]$`)

/** What the number of an ID card tells of its holder; `Sex` 1 is a man. */
export function readIdCard(number: string): { Birthday: string, Sex: number } | undefined {
  const [, year, month, day, sexDigit] = shortNumber.exec(number) ?? longNumber.exec(number) ?? []
  const Birthday = `${year?.padStart(4, '19')}-${month}-${day}`
  return year && asDay(Birthday) === Birthday ? { Birthday, Sex: Number(sexDigit) % 2 } : undefined
}
