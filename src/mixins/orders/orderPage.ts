import { computed, watch } from 'vue'
import { type navigateTo, onBackPress, onPullDownRefresh, onShow, reLaunch, usePage } from '@/kit/page'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { Toast } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { useTrip } from '@/common/trip'
import { currentRecordMixin, withoutState } from '@/mixins/common/currentRecord'
import { viewerMixin } from '@/mixins/common/viewer'
import { openPayment } from '@/mixins/hotel/guarantee/openPayment'
import { revokeOrder } from './revoke'
import { noStatus, type StatusEntity } from './status'

/** What a page does for each `Type` of button; for any other, nothing. */
export type ButtonTable<Button = OrderButton> = Partial<Record<number, (button: Button) => unknown>>

/** What the base asks of an order's page. */
export interface OrderPageHost<Order> {
  productType: number
  /** Rejects as `$request` does. */
  fetchOrder: (orderNo: string) => Promise<Order>
  statusOf: (order: Order) => StatusEntity
  buttons: () => ButtonTable
  /** How a hotel's order is paid. */
  payNodeOf?: (order: Order) => number | undefined
  /** After each reply, while the page is open. */
  onLoaded?: (order: Order) => unknown
  /** Runs beside the load when the page opens, is come back to or pulled down. */
  onRefresh?: () => unknown
  /** The way back is the usual one, wherever the user came from. */
  goesPlainlyBack?: () => boolean
}

const noNumber = '请提供订单号'

/** A link may have turned the "+" of a member's id into a blank. */
export const readMemberId = (id = '') => id.replace(/\s/g, '+')

/** What every page of one order does: its details of all generations, and its approver's view. */
export function orderPageMixin<Order>(host: OrderPageHost<Order>) {
  const { query } = usePage()
  const trip = useTrip()
  const viewer = viewerMixin()
  const record = currentRecordMixin(query.orderNo ?? '', host.fetchOrder)
  const orderNo = computed(() => record.number)
  /** To be drawn. What is decided by it hangs on `statusEntity`. */
  const resData = computed(() => record.value ?? (record.last && withoutState(record.last)))
  const statusEntity = computed((): StatusEntity => {
    if (record.value) return host.statusOf(record.value)
    // No change alters the purpose.
    const { isTravelBussiness } = record.last ? host.statusOf(record.last) : noStatus
    return { ...noStatus, isTravelBussiness, isOutdated: !!record.last, notice: record.notice }
  })
  watch(() => record.value, order => order && Promise.resolve(host.onLoaded?.(order)).catch(tellRefusal), { flush: 'sync' })
  // Its requests and what opens from it are for the same.
  watch(() => statusEntity.value.isTravelBussiness, (isBusiness) => {
    if (isBusiness !== undefined) trip.bookingMethod = Number(isBusiness) ? 1 : 0
  }, { flush: 'sync' })

  async function init() {
    if (orderNo.value) await Promise.all([record.refresh(), host.onRefresh?.()])
    else Toast(noNumber)
  }
  onShow(() => record.isWanted() && init())
  onPullDownRefresh(init)

  // Behind an order that was just booked or paid lie its form and the cashier, which are done with.
  onBackPress(() => {
    if (query.pageFrom === 'feedback' || ['1', '2'].includes(query.isList ?? '') || host.goesPlainlyBack?.()) return false
    reLaunch('/pages/order3.0/triplist')
    return true
  })

  /** Opens a page from which the order may come back changed. */
  function leaveFor(...address: Parameters<typeof navigateTo>) {
    record.outdate()
    viewer.openPage(...address)
  }

  /** Sends something about the order, once, tells how it went and loads the order again. Gives whether it was done. */
  async function act(send: () => Promise<unknown>, doneText = '', loadingText?: string) {
    let isDone = false
    await record.act(() => send().then(() => (isDone = true)), loadingText, doneText).catch(tellRefusal)
    return isDone
  }

  const offers = ({ Type, Link }: OrderButton) =>
    statusEntity.value.buttonList.some(button => Number(button.Type) === Number(Type) && button.Link === Link)

  /** Asks before what a button does. */
  const confirm = (button: OrderButton, question: string, [yes, no] = ['确定', '取消']) =>
    record.confirm(() => offers(button), '提示', question, yes, no, true)

  /** Turns to the order that a button names; the page keeps its own when that one cannot be loaded. */
  const showOrder = ({ Link }: OrderButton) => record.turnTo(Link)

  function pay({ Link }: OrderButton) {
    const payNode = record.value && host.payNodeOf?.(record.value)
    openPayment({ serialNo: Link, productType: host.productType, payNode }, {}, leaveFor)
  }

  const revoke = (button: OrderButton) => revokeOrder(button, { act, confirm })

  return {
    productType: host.productType,
    orderNo,
    resData,
    failure: computed(() => orderNo.value ? record.failure : noNumber),
    isLoaded: computed(() => !!record.last),
    /** Nothing has happened since it was read. */
    isCurrent: computed(() => !!record.value),
    statusEntity,
    init,
    /** Looks for changes. */
    refresh: record.refresh,
    /** For whoever knows of a change. */
    getOrderDetail: record.readAgain,
    headerBtnClick: (button: OrderButton) => host.buttons()[Number(button.Type)]?.(button),
    leaveFor,
    act,
    confirm,
    showOrder,
    pay,
    revoke,
  }
}
