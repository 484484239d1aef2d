import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import { type GrabTask, trainOrderActionTypes } from '../../../src/common/endpoints/train/order'
import { timeText } from '../orders/views'
import { grabPackages } from '../trains/tickets'
import type { TrainOrder } from './tickets'

const fastestLevel = 4
const changeDay = 800

/** The older pages cancel a grab as any order, and change a day only by the ticket's own button. */
export const olderButtonsOf = (buttons: OrderButton[]) => buttons
  .filter(({ Type }) => Type !== changeDay)
  .map(button => button.Type === trainOrderActionTypes.CancelTicketGrabbing ? { ...button, Type: 6 } : button)

/** It stands in the place of the trains until there are tickets. */
export function grabTaskOf({ state, travellers, details }: TrainOrder): GrabTask | undefined {
  const { isGrab, grabPackageId, grabEnds = 2, alternatives, trains: [train] } = details
  if (!isGrab) return undefined
  const place = Math.max(grabPackages.findIndex(({ ProductId }) => ProductId === grabPackageId), 0)
  return {
    IsShowGrabTask: !['confirmed', 'done'].includes(state),
    GrabSpeedLevel: Math.min(place + 1, fastestLevel),
    SpeedInfo: grabPackages[place]!.Title,
    Deadline: timeText(train.departs.subtract(grabEnds, 'hour')),
    DateList: alternatives?.days.join('、') ?? train.departs.format('YYYY-MM-DD'),
    TrainNoList: alternatives?.trainNos.join('、') ?? train.trainNo,
    SeatClassNameList: alternatives?.seatNames.join('、') ?? train.seatName,
    PassengerNameList: travellers.map(({ name }) => name).join('、'),
  }
}
