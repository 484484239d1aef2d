import { carOrderStatus, type RideState } from '@/common/endpoints/car/order'
import { orderPoll } from './poll'
import { dispatchOf } from './rideTexts'

const { approving, calling, accepted, arrived, driving, timedOut, cancelledOnTheWay, unknown } = carOrderStatus

export const isUnderWay = (status?: number) => status !== undefined && [calling, accepted, arrived, driving].includes(status)
/** Once it is approved, a driver is sought at once. */
export const mayGoOn = (status: number) => status === approving || isUnderWay(status)
export const isCancelled = (status = 0) => status >= timedOut && status <= cancelledOnTheWay

export interface FollowerHost {
  /** Rejects with the refusal, or with null when no reply came. While the status is still this one, the answer may hold only what moves. */
  read(OrderStatus?: number): Promise<RideState>
  /** `isChange`: the status is new, or the whole order was asked for. */
  onAnswer(ride: RideState, isChange: boolean): void
  onFailure?(refusal: unknown): void
  /** Whether the order can still change. */
  goesOn?(status: number): boolean
  /** Whether the next answer must be whole again. */
  needsWhole?(ride: RideState): boolean
}

/** Polls an order while it can still change. No answer is taken after a newer one. */
export function orderFollower({ read, onAnswer, onFailure, goesOn = mayGoOn, needsWhole }: FollowerHost) {
  let lastOrderStatus = unknown
  let lastDispatch = ''
  const poll = orderPoll(
    () => read(lastOrderStatus || undefined).then(ride => ({ ride }), refusal => ({ refusal, ride: undefined })),
    (outcome) => {
      if (outcome.ride) take(outcome.ride)
      else {
        if (outcome.refusal === null) lastOrderStatus = unknown
        onFailure?.(outcome.refusal)
      }
      return !!outcome.ride
    },
  )

  /** Also starts afresh, with the whole order. */
  function start() {
    poll.stop()
    lastOrderStatus = unknown
    return poll.start()
  }

  function take(ride: RideState) {
    const { orderStatus, startName } = ride.orderDetail
    const dispatch = dispatchOf(ride.orderDetail)
    const isChange = orderStatus !== lastOrderStatus
    // A new driver may come without a new status, and only a whole answer names him.
    const lacksDetails = isChange ? !startName : dispatch !== lastDispatch
    lastOrderStatus = lacksDetails || needsWhole?.(ride) ? unknown : orderStatus
    lastDispatch = dispatch
    if (!goesOn(orderStatus)) poll.stop()
    onAnswer(ride, isChange)
  }

  return { start, resume: poll.start, stop: poll.stop }
}
