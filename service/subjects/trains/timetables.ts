import dayjs from 'dayjs'
import type { StopStation } from '../../../src/common/endpoints/train/search'
import type { World } from '../../machinery/world'
import { stopsOf, trains } from './trains'

/** Every stop of a train that calls at both stations in this order; none where there is no such train. */
export function timetable(world: World, TrainNo: string, from: string, to: string): StopStation[] {
  const train = trains.find(train => train.TrainNo === TrainNo)
  const stops = train ? stopsOf(world, train) : []
  const [on, off] = [from, to].map(name => stops.findIndex(({ station }) => station === name)) as [number, number]
  if (on < 0 || on >= off) return []
  const clock = (minutes: number) => dayjs('2000-01-01').add(minutes, 'minute').format('HH:mm')
  return stops.map(({ station, arrives, leaves }, place) => ({
    StationName: station,
    ArrTime: place ? clock(arrives) : '--',
    DepTime: place < stops.length - 1 ? clock(leaves) : '--',
    DurationTime: leaves - arrives,
    StationTypeForUser: place === on ? 1 : place === off ? 3 : place > on && place < off ? 2 : 0,
  }))
}
