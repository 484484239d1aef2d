import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onLoad } from '@/kit/page'
import { agrees, Toast } from '@/common/feedback'
import { type Envelope, GetResultState, messageOf } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { endApplication } from '@/common/trip'
import { orderPageOf } from '@/common/travel/orderPageOf'
import { checkPhone } from '@/common/utils/text'
import { type Commitment, promise } from '@/mixins/common/commitment'
import type { Booking } from './booking'
import { passes } from './passes'
import { type Doubt, isOrderUnderWay, offersOrderList, whileUnderWay } from './underWay'
import { tellTimeIsUp, waitingMixin } from './waiting'

/** The submit bar's overlay. */
export interface CheckingOverlay {
  loading(): void
  /** `animated`: with every step ticked. */
  done(options?: { animated?: boolean }): void
}

/** Every order names somebody to call, and his number may come only after the tap. */
export type OrderCommitment = Commitment & { 手机号: string | undefined }

/** A product's part in the submission. */
export interface OrderSteps<Answer extends Envelope> {
  /** What the tap commits the user to beyond the sums and the people. */
  commitment(): OrderCommitment
  /** Whether the form is whole, judged by what has come. When it gives false, it has told the user why. */
  check(): boolean
  /** The overlay has opened. */
  onChecking?(): void
  /** ms for which the ticked overlay stays in sight before the order leads on. */
  pause?: number
  /** Builds the request from the form as it is now, and sends it by `ask`. */
  send(): Promise<Answer | undefined>
  /** The form stays busy: it creates no second order. */
  onCreated(reply: Answer): unknown
  onRefused(reply: Answer): unknown
}

/** What an order has to wait for. */
export interface Pending {
  /** At the tap: asks again for what has failed. */
  retry(): void
  /** Asks again for sums that another order may have changed. */
  renew(): void
  haveEnded(): boolean
  sums(): Commitment
  /** Whether the rows of the business trip are drawn. */
  isTripShown(): boolean
  /** Asks again for the answers that an order can't go without. False once the user was told why. */
  demand(): Promise<boolean>
  commitment(): Commitment
  /** The user has been told. */
  hasFailed(): boolean
}

export interface CreatedOrder {
  serialNo?: string
  CanPay?: boolean
  /** What the cashier is told besides. */
  payQuery?: Record<string, string | number | boolean | undefined>
}

export const checkContactPhone = (phone = '') =>
  passes(phone, '请输入手机号', '手机号') && passes(checkPhone(phone), '请输入正确的手机号', '手机号')

/** From the tap on the submit button to the order's next page. */
export function submissionMixin(booking: Booking, pending: Pending) {
  const { productType } = booking
  /** The order that has come of the form. It makes no second one, also when the app was ended at the cashier. */
  let made: string | undefined
  made = draft('made', () => made)()
  const isClickCreateOrder = ref(!!made)
  const openOrdered = () => navigateTo(orderPageOf(productType, booking.isInternational)!, { orderNo: made })
  /** For a tap on a form that is busy. */
  const tellIfOrdered = () => made && tellOrdered(openOrdered)
  const waitUntil = waitingMixin(200)
  const underWay = underWayMixin(productType)

  /** Whether every check has come to a good end in time. */
  async function checkValidataInterface() {
    const isOver = await waitUntil(() => !booking.isOpen() || pending.hasFailed() || pending.haveEnded())
    if (!isOver) tellTimeIsUp()
    return isOver && booking.isOpen() && !pending.hasFailed()
  }

  /** Whether the order is still what it was at the tap. */
  function promiseOf(steps: Pick<OrderSteps<never>, 'commitment'>) {
    const commitment = (isTripShown = true): Commitment => ({
      ...pending.sums(),
      出行人: booking.travellersOf().map(({ Name }) => Name).join('、'),
      ...isTripShown && pending.commitment(),
      ...steps.commitment(),
    })
    return promise(() => commitment(), '预订', commitment(pending.isTripShown()))
  }

  async function submitOrder<Answer extends Envelope>(overlay: CheckingOverlay, steps: OrderSteps<Answer>) {
    if (isClickCreateOrder.value) return tellIfOrdered()
    const isPromised = promiseOf(steps)
    pending.retry()
    // What is still looked up may fill a row that is empty now.
    if (!booking.isRestored() || (pending.haveEnded() && !steps.check())) return
    pending.renew()

    isClickCreateOrder.value = true
    let reply: Answer | undefined
    try {
      overlay.loading()
      steps.onChecking?.()
      // An answer, or what he does while he reads what has changed, may begin another check.
      do {
        if (!await checkValidataInterface() || !await pending.demand() || !booking.isOpen()) return
        if (pending.haveEnded() && !(steps.check() && await isPromised())) return
      } while (!pending.haveEnded())
      reply = await underWay(steps.send())
    }
    finally {
      isClickCreateOrder.value = GetResultState(reply)
      overlay.done({ animated: GetResultState(reply) })
    }

    if (GetResultState(reply)) {
      booking.forgetEntries()
      endApplication()
      // No timer of the page: who leaves it meanwhile is told of his order too.
      if (steps.pause) await new Promise(resolve => setTimeout(resolve, steps.pause))
    }
    if (!reply) tellOrderMayExist(productType)
    else if (!booking.isOpen()) Toast(GetResultState(reply) ? '订单已提交，请在行程中查看' : messageOf(reply))
    else if (GetResultState(reply)) await steps.onCreated(reply)
    else await steps.onRefused(reply)
  }

  /** An order that exists always leads on: to the cashier, or else to its own page. */
  function openCreatedOrder({ serialNo, CanPay, payQuery }: CreatedOrder) {
    made = serialNo
    if (CanPay) navigateTo('/pages/payment/pay/pay', { serialNo, productType, ...payQuery })
    else openOrdered()
  }

  return reactive({
    isClickCreateOrder,
    pending,
    tellIfOrdered,
    checkContactPhone,
    checkValidataInterface,
    promiseOf,
    submitOrder,
    openCreatedOrder,
  })
}

/** Who is back on the form of an order may take what he changes there for a change of that one. */
export async function tellOrdered(openOrder: () => unknown) {
  const content = '该订单已提交，现在的修改不会生效。如需更改，请取消订单，再返回上一页重新预订。'
  if (await agrees(content, '查看订单', '留在本页')) openOrder()
}

/** After an order request without a reply. */
export function tellOrderMayExist(productType: number, doubt: Doubt = 'noReply') {
  // The end of a sign-in is told by the login page.
  if (!GetSettings().isLogin) return
  void offersOrderList(productType, doubt).then(isWanted => isWanted && navigateTo('/pages/order3.0/triplist', { productType }))
}

/** Warns a form that opens while the last order's outcome is unread. Its own request goes through the returned function. */
export function underWayMixin(productType: number) {
  onLoad(() => isOrderUnderWay(productType) && tellOrderMayExist(productType, 'leftBehind'))
  return <Answer>(sending: Promise<Answer>) => whileUnderWay(productType, sending)
}
