import { trainTransferEndpoints } from '../src/common/endpoints/trainTransfer'
import { answer, okFields } from './answer'
import { timetable } from './world/timetables'

answer(trainTransferEndpoints.GetStopStations, ({ TrainNo, DepartStationName, ArriveStationName }) =>
  okFields({ TimeTables: timetable(TrainNo, DepartStationName, ArriveStationName) }))
