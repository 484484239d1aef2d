import { GetStopStations } from '../../../src/common/endpoints/train/search'
import { answer, okFields } from '../../machinery/answer'
import { timetable } from './timetables'

answer(GetStopStations, ({ TrainNo, DepartStationName, ArriveStationName }, { world }) =>
  okFields({ TimeTables: timetable(world, TrainNo, DepartStationName, ArriveStationName) }))
