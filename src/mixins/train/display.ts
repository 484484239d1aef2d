import { dateHelper } from '@/common/calendar/date'
import type { Train } from '@/common/endpoints/train/search'
import { GetSettings } from '@/common/settings'
import { type Amount, priceText, sumYuan } from '@/common/utils/money'

export const clockOf = (time?: string) => dateHelper.formatDateTime(time, 'HH:mm')
export const monthDayOf = (time?: string) => dateHelper.formatDateTime(time, 'MM-DD')
export const weekOf = (time?: string) => dateHelper.getWeek(time, dateHelper.getCurrentTime())

/** "MM-DD" of a time that falls on another day than the journey's start; else empty. */
export const laterDayOf = (time: string, start: string) => monthDayOf(time) === monthDayOf(start) ? '' : monthDayOf(time)

export const displayTimes = ({ DepartTime, ArriveTime }: { DepartTime?: string, ArriveTime?: string }) => ({
  DepartTimeHM: clockOf(DepartTime),
  ArriveTimeHM: clockOf(ArriveTime),
  DepartTimeMD: dateHelper.formatDateTime(DepartTime, 'MM月DD日'),
  ArriveTimeMD: dateHelper.formatDateTime(ArriveTime, 'MM月DD日'),
  DepartTimeWeek: weekOf(DepartTime),
  ArriveTimeWeek: weekOf(ArriveTime),
})
export type DisplayTimes = ReturnType<typeof displayTimes>

/** A list has room for four classes of seats. */
export const rowOf = (train: Train): Train => ({ ...train, trainSeatList: train.trainSeatList?.slice(0, 4) })

export const ticketsLeftText = (count: number) => count >= 10 ? '有票' : count > 0 ? `${count}张` : '无票'

export const soldOutText = (legIndex: number) => `第${legIndex + 1}行程所有座位已售罄`

/** In place of the class that he has chosen, no other is taken for him. */
export const lostSeatText = (seatName: string, leg = '') => `${leg}暂无${seatName}，请重新选择座席`

/** A ticket mode's description in pieces; a name in braces becomes the sum of that field over the seats. */
export const descriptionOf = (Desc = '', seats: object[]) => Desc.split(/\{([^{}]*)\}/).map((text, index) => index % 2
  ? { text: priceText(sumYuan(...seats.map(seat => (seat as Record<string, Amount>)[text]))), isPrice: true }
  : { text, isPrice: false })

/** "上海-北京": of the train, else of the last search. */
export function searchedCities({ DepCityName, ArrCityName }: { DepCityName?: string, ArrCityName?: string } = {}) {
  const { tapDepat, tapArrive } = GetSettings()
  const cities = [DepCityName || tapDepat?.cityName, ArrCityName || tapArrive?.cityName]
  return cities.every(Boolean) ? cities.join('-') : ''
}
