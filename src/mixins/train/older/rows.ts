import { asDay, dateHelper } from '@/common/calendar/date'
import type { Train } from '@/common/endpoints/train/search'

/** Calendar days from the departure to the arrival. */
export const daysOf = ({ DepartTime, ArriveTime }: Pick<Train, 'DepartTime' | 'ArriveTime'>) =>
  dateHelper.diffDate(asDay(DepartTime), asDay(ArriveTime))

/** How a detail page is told of a train. */
export const detailQueryOf = (train: Train) =>
  ({ trainid: train.TrainId, departId: train.DepartStationCode, arriveId: train.ArriveStationCode, departTime: train.DepartTime })
