import { dateHelper } from '@/common/calendar/date'
import { Toast } from '@/common/feedback'
import { changeSettings } from '@/common/settings'
import { routeOf } from '@/mixins/search/trainRoute'

/** Days on which a ticket is to be grabbed, as the train order form will choose them. */
export function DemoPage() {
  const today = dateHelper.getCurrentTime('YYYY-MM-DD')
  const chosenDay = '2024-07-05'
  // The popup looks for trains on the way that was searched last.
  changeSettings(settings => void Object.assign(settings, routeOf({ dSzm: 'SHA', aSzm: 'BJS' })))

  return {
    customConfig: [
      {
        date: Array.from({ length: 30 }, (_, index) => dateHelper.add(today, index)),
        data: { mark: { text: '抢', styles: { color: '#FA8C16' } } },
      },
      { date: [chosenDay], data: { mark: { text: '已选' } } },
    ],
    selectedMark: Array<string>(30).fill('多选'),
    defaultSelectedDate: ['2024-07-08', '2024-07-10'],
    disabledDate: (date: string) => date < today || date === chosenDay,
    preValidation(date: string, selected: string[]) {
      const isNear = selected.every(other => Math.abs(dateHelper.diffDate(other, date)) <= 5)
      if (!isNear) Toast('所选日期间隔大于5天')
      return isNear
    },
    log: (dates: string[]) => console.log(...dates),
  }
}
