import { useIndexCarStore } from '@/common/store/indexCar'
import { formatPickedTime, getDayOptions, getHourOptions, getMinuteOptions } from '@/common/utils/timePicker'
import type { RollerColumn, RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'
import { dropPastTime } from '../pastTime'

const now = -1
const numberIn = (label: string) => /\d/.test(label) ? Number(label.replace(/\D/g, '')) : now
const asEntry = (label: string) => ({ text: label, value: numberIn(label) })
/** The wheel shows a day without its year. */
const labelOf = ({ text, value }: RollerEntry) => `${String(value).slice(0, 4)}年${text}`
const first = () => 0

/** Day, hour and minute of a ride. The entries are made whenever they are asked for, so none lies in the past. */
export const useTimeColumns = (cutDays?: number): RollerColumn[] => [
  { name: '日期', entries: () => getDayOptions().slice(0, cutDays).map(label => ({ ...asEntry(label), text: label.slice(5) })) },
  { name: '小时', entries: day => getHourOptions(labelOf(day)).map(asEntry), place: first },
  { name: '分钟', entries: (day, hour) => getMinuteOptions(labelOf(day), hour.text).map(asEntry), place: first },
]

/** The wheels' values for "YYYY-MM-DD HH:mm". */
export const wheelsAt = (timeVal: string) => timeVal ? timeVal.split(/[ :]/).map(numberIn) : []

export const leavesNow = () => ({ timeVal: '', timeValFormat: '现在出发' })

/** For a page on which the time is chosen. */
export function followUseTime() {
  const store = useIndexCarStore()
  dropPastTime(() => store.carUseTimeInfo.timeVal, () => (store.carUseTimeInfo = leavesNow()))
}

export function pickedTime([day, hour, minute]: RollerEntry[]) {
  if (!day || !hour || !minute) return leavesNow()
  return {
    timeVal: `${String(day.value).replace(/(\d\d)(\d\d)$/, '-$1-$2')} ${hour.text.slice(0, 2)}:${minute.text.slice(0, 2)}`,
    timeValFormat: formatPickedTime(`${labelOf(day)} ${hour.text}${minute.text}`),
  }
}
