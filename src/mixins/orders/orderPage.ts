import { computed, ref, shallowRef } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo, onBackPress, onPullDownRefresh, onShow, pages, reLaunch, usePage } from '@/kit/page'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { Toast } from '@/common/feedback'
import { isUnknownUser } from '@/common/members/lender'
import { failureText, tellRefusal } from '@/common/refusals'
import { useTrip } from '@/common/trip'
import { submitMixin } from '@/mixins/common/pageRequests'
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

/** A link may have turned the "+" of a member's id into a blank. */
export const readMemberId = (id = '') => id.replace(/\s/g, '+')

/** What every page of one order does: its details of all generations, and its approver's view. */
export function orderPageMixin<Order>(host: OrderPageHost<Order>) {
  const page = usePage()
  const { query } = page
  const { submit } = submitMixin()
  const trip = useTrip()

  const orderNo = ref(query.orderNo ?? '')
  /** The last reply; it stays when a later one fails. */
  const resData = shallowRef<Order>()
  /** Why the last load failed. */
  const failure = ref<string>()
  /** A status without a title leaves the one before it standing. */
  const statusEntity = computed<StatusEntity>((before = noStatus) => {
    const status = resData.value && host.statusOf(resData.value)
    return status?.title ? status : before
  })
  let isNeedReload = true
  let loading: Promise<void> | undefined

  async function load() {
    isNeedReload = false
    failure.value = undefined
    try {
      const order = await host.fetchOrder(orderNo.value)
      if (!pages.includes(page)) return
      resData.value = order
      const { isTravelBussiness } = host.statusOf(order)
      if (isTravelBussiness !== undefined) trip.bookingMethod = Number(isTravelBussiness) ? 1 : 0
      Promise.resolve(host.onLoaded?.(order)).catch(tellRefusal)
    }
    catch (error) {
      isNeedReload = true
      failure.value = failureText(error)
      if (pages.includes(page)) tellRefusal(error)
    }
  }

  /** Whoever asks while the order is loading gets that load. */
  function getOrderDetail() {
    if (!pages.includes(page)) return Promise.resolve()
    return loading ??= load().finally(() => (loading = undefined))
  }

  async function init() {
    if (orderNo.value) return void await Promise.all([getOrderDetail(), host.onRefresh?.()])
    failure.value = '请提供订单号'
    Toast(failure.value)
  }
  // Whoever comes back from the login page without having signed in would be sent there again.
  onShow(() => isNeedReload && !(failure.value && isUnknownUser()) && init())
  onPullDownRefresh(init)
  onEvent('orderChanged', loadAfterChange)

  /** A load that is under way may still tell how things stood before. */
  async function loadAfterChange() {
    await loading
    await getOrderDetail()
  }

  // Behind an order that was just booked or paid lie its form and the cashier, which are done with.
  onBackPress(() => {
    if (query.pageFrom === 'feedback' || ['1', '2'].includes(query.isList ?? '') || host.goesPlainlyBack?.()) return false
    reLaunch('/pages/order3.0/triplist')
    return true
  })

  /** Opens a page from which the order may come back changed. */
  function leaveFor(...address: Parameters<typeof navigateTo>) {
    isNeedReload = true
    navigateTo(...address)
  }

  /** For its requests. */
  function purpose() {
    const { isTravelBussiness } = statusEntity.value
    return isTravelBussiness === undefined ? {} : { IsTravelBussiness: Number(isTravelBussiness) ? 1 : 0 }
  }

  /** Sends something about the order, once, tells how it went and loads the order again. Gives whether it was done. */
  async function act(send: () => Promise<unknown>, doneText = '', loadingText?: string) {
    let isDone = false
    try {
      await submit(async () => {
        await send()
        isDone = true
      }, loadingText)
      if (isDone) Toast(doneText)
    }
    catch (error) {
      tellRefusal(error)
    }
    await loadAfterChange()
    return isDone
  }

  /** Turns to the order that a button names; the page keeps its own when that one cannot be loaded. */
  async function showOrder({ Link }: OrderButton) {
    if (loading) return
    const shown = orderNo.value
    orderNo.value = Link
    await getOrderDetail()
    if (failure.value !== undefined) orderNo.value = shown
  }

  function pay({ Link }: OrderButton) {
    const payNode = resData.value && host.payNodeOf?.(resData.value)
    openPayment({ serialNo: Link, productType: host.productType, payNode }, {}, leaveFor)
  }

  const revoke = (button: OrderButton) => revokeOrder(button, act, purpose())

  return {
    productType: host.productType,
    orderNo,
    resData,
    failure,
    isLoaded: computed(() => !!resData.value),
    statusEntity,
    init,
    getOrderDetail,
    headerBtnClick: (button: OrderButton) => host.buttons()[Number(button.Type)]?.(button),
    leaveFor,
    purpose,
    act,
    showOrder,
    pay,
    revoke,
  }
}
