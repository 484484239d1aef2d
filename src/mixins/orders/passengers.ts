import { dateHelper } from '@/common/calendar/date'
import type { ChangeReasons, OrderButton, OrderPassenger } from '@/common/endpoints/orders/detail'
import { Confirm } from '@/common/feedback'
import { removeFormatStr } from '@/common/utils/text'

export type PassengerButton = OrderButton & { passenger: OrderPassenger }
export type ReasonRecord = Required<ChangeReasons> & { Name: string }

const reasonLabels = {
  ChangeReasonCodeDescribe: '改签类型',
  ChangeReason: '改签原因',
  RefundReasonCodeDescribe: '退票类型',
  RefundReason: '退票原因',
}

/** The reasons that are given, each with its label. */
export const reasonFacts = (reasons: ChangeReasons) => Object.entries(reasonLabels).flatMap(([field, label]) => {
  const text = reasons[field as keyof ChangeReasons]
  return text ? [[label, text] as const] : []
})

/** One record for each passenger who has changed or returned his ticket. */
export const changeReasonsOf = (passengers: OrderPassenger[] = []) =>
  passengers.filter(passenger => reasonFacts(passenger).length).map((passenger): ReasonRecord => ({
    Name: passenger.Name,
    ChangeReason: passenger.ChangeReason ?? '',
    ChangeReasonCodeDescribe: passenger.ChangeReasonCodeDescribe ?? '',
    RefundReason: passenger.RefundReason ?? '',
    RefundReasonCodeDescribe: passenger.RefundReasonCodeDescribe ?? '',
  }))

export function showFailReason(reason?: string) {
  if (reason) void Confirm('失败原因', reason, '确定')
}

interface TrainLeg {
  TrainInfo: { DepartTime: string, ArriveTime: string }
  PassengerList?: OrderPassenger[]
}

/** A train order's legs as its pages show them. The passengers and their reasons are those of the last leg. */
export function setTrainItem<Leg extends TrainLeg>(legs: Leg[] = []) {
  const { formatDateTime, getWeek, getCurrentTime } = dateHelper
  const today = getCurrentTime()
  const trainList = legs.map((leg) => {
    const { DepartTime, ArriveTime } = leg.TrainInfo
    const TrainInfo = {
      ...leg.TrainInfo as Leg['TrainInfo'],
      leaveTime: formatDateTime(DepartTime, 'HH:mm'),
      arriveTime: formatDateTime(ArriveTime, 'HH:mm'),
      leaveDate: formatDateTime(DepartTime, 'MM月DD日'),
      arriveDate: formatDateTime(ArriveTime, 'MM月DD日'),
      leaveWeek: getWeek(DepartTime, today),
      arriveWeek: getWeek(ArriveTime, today),
    }
    const PassengerList = (leg.PassengerList ?? []).map(passenger => ({ ...passenger, OverReason: removeFormatStr(passenger.OverReason) }))
    return { ...leg, TrainInfo, PassengerList }
  })
  const passengers = trainList.at(-1)?.PassengerList ?? []
  return { trainList, passengers, changeReasons: changeReasonsOf(passengers) }
}
