import { reactive, toRefs } from 'vue'
import type { Endpoint, Envelope } from '@/common/endpoint'
import {
  CancelCarOrder,
  type CancelCost,
  type CancelReasonGroup,
  GetCancelConsume,
  GetCancelReasonDesc,
} from '@/common/endpoints/car/order'
import { settleRide } from '../rideRecord'
import { cancelCost } from './cancelCost'

/** The app and its web view each ask the service and the user in their own way. */
export interface CancellationHost {
  /** Of the order that shows; empty while none does. */
  orderNo(): string
  /** Rejects with the refusal, or with null when no reply came. */
  send<Params extends object, Answer extends Envelope>(endpoint: Endpoint<Params, Answer>, params: Params): Promise<Answer>
  /** Whether he agrees to lose this. */
  ask(question: { title: string, content: string, cost: CancelCost }): Promise<boolean>
  /** What the refusal says, else the text. */
  tell(text: string, refusal?: unknown): void
  lacksReason: string
  /** The order may have been cancelled. */
  readAgain(): unknown
  onCancelled(hasReason: boolean): unknown
}

/** Cancelling a ride: what it costs, why, and the request. */
export function cancellationMixin(host: CancellationHost) {
  const state = reactive({
    /** The order that he has tapped to cancel, until it is known what that costs and what he says to it. */
    asked: '',
    isCanceling: false,
    isChoosingReason: false,
    CancelReasonTypes: [] as CancelReasonGroup[],
    selectId: undefined as number | undefined,
  })
  let turn = 0
  /** What has been asked about the order means nothing any more: it is being cancelled in another way, or has given way to a new one. */
  function withdraw() {
    turn++
    state.asked = ''
  }
  const tellNotCancelled = (refusal: unknown) => host.tell('取消订单失败', refusal)

  /** Null when no reply came: it may be cancelled. */
  async function send(CancelReasonId?: number) {
    const OrderSerialNo = host.orderNo()
    try {
      const reply = await host.send(CancelCarOrder, { OrderSerialNo, CancelReasonId })
      if (!reply.Data?.Status) throw reply
      settleRide(OrderSerialNo)
      return true
    }
    catch (refusal) {
      if (refusal === null) host.tell('没有收到结果，订单可能已取消')
      else tellNotCancelled(refusal)
      return refusal === null ? null : false
    }
  }

  /** Resolves true when the order is cancelled. */
  async function handleCancelOrder(CancelReasonId?: number, followUp = host.onCancelled) {
    if (state.isCanceling) return false
    withdraw()
    state.isCanceling = true
    const isCancelled = await send(CancelReasonId)
    if (isCancelled !== false) state.isChoosingReason = false
    try {
      if (isCancelled) await followUp(CancelReasonId !== undefined)
      else if (isCancelled === null) await host.readAgain()
    }
    finally {
      state.isCanceling = false
    }
    return !!isCancelled
  }

  /** Of the last question. */
  let isStillThere = () => true
  const newCost = (agreed: number) => cancelCost(
    async () => (await host.send(GetCancelConsume, { OrderSerialNo: host.orderNo() })).Data,
    async cost => isStillThere() && host.ask({ title: cost.Title || '是否确定取消订单', content: cost.SubTitle ?? '', cost }),
    agreed,
  )
  let cost: ReturnType<typeof newCost>

  const askAndCancel = (agreed = -1) => async (isThere: () => boolean) => {
    cost = newCost(agreed)
    if (!await cost.agree() || !isThere()) return
    if (cost.isFree()) return void await handleCancelOrder()
    const { Data } = await host.send(GetCancelReasonDesc, { OrderSerialNo: host.orderNo() })
    if (isThere()) Object.assign(state, { CancelReasonTypes: Data.CancelReasonTypes ?? [], isChoosingReason: true })
  }

  async function cancelForReason() {
    if (state.selectId === undefined) return host.tell(host.lacksReason)
    if (await cost.agree()) await handleCancelOrder(state.selectId)
  }

  /** One question at a time. Its order may have given way to another before a reply comes, which then means nothing. */
  const alone = (run: (isThere: () => boolean) => Promise<unknown>) => async () => {
    const orderNo = host.orderNo()
    if (state.asked === orderNo || state.isCanceling) return
    state.asked = orderNo
    const own = ++turn
    const isThere = isStillThere = () => own === turn && host.orderNo() === orderNo
    await run(isThere).catch(refusal => isThere() && tellNotCancelled(refusal))
    if (own === turn) state.asked = ''
  }

  return {
    ...toRefs(state),
    withdraw,
    handleCancelOrder,
    cancelWithConfirmation: alone(askAndCancel()),
    /** For who still waits for a driver: one who has accepted meanwhile costs a fee. */
    cancelWaiting: alone(askAndCancel(0)),
    chooseReason: (id?: number) => void (state.selectId = id),
    closeReasons: () => void (state.isChoosingReason = false),
    cancelForReason: alone(cancelForReason),
  }
}
export type Cancellation = ReturnType<typeof cancellationMixin>
