import dayjs from 'dayjs'
import type { StopStation } from '../../src/common/endpoints/trainTransfer'

/** One made-up line, whose trains run both ways: stations with the minutes from the first. */
const line: [StationName: string, minutes: number][] = [
  ['北京南', 0],
  ['天津南', 34],
  ['济南西', 92],
  ['徐州东', 157],
  ['南京南', 231],
  ['苏州北', 286],
  ['上海虹桥', 318],
]

/** Every stop of a train that calls at both stations in this order; none where there is no such train. */
export function timetable(from: string, to: string): StopStation[] {
  for (const stations of [line, line.toReversed()]) {
    const [on, off] = [from, to].map(name => stations.findIndex(([station]) => station === name)) as [number, number]
    if (on < 0 || on >= off) continue
    return stations.map(([StationName, minutes], place) => {
      const arrival = dayjs('2000-01-01 07:00').add(Math.abs(minutes - stations[0]![1]), 'minute')
      return {
        StationName,
        ArrTime: arrival.format('HH:mm'),
        DepTime: arrival.add(2, 'minute').format('HH:mm'),
        DurationTime: 2,
        StationTypeForUser: place === on ? 1 : place === off ? 3 : place > on && place < off ? 2 : 0,
      }
    })
  }
  return []
}
