import { reactive, toRefs } from 'vue'
import { onShow } from '@/kit/page'
import { Confirm, inform } from '@/common/feedback'
import { toFen } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { HotelFormSteps, HotelOrder } from './hotelOrder'

export const changeType = { none: 0, newPrice: 1, expired: 2 }

/**
 * A price that is no longer the one the user chose: he takes it, or another room. Until then no order goes out. On a form left open
 * overnight, the night itself can't be had any more.
 */
export function priceChangeMixin(
  kit: Pick<OrderFormKit, 'isOpen'>,
  order: Pick<HotelOrder, 'unitPrice' | 'isNightOver'>,
  steps: HotelFormSteps,
  chooseElsewhere?: () => void,
) {
  const state = reactive({
    priceChangeObj: { changeType: changeType.none, newPrice: 0 },
    isChoosingRoom: false,
  })
  let isAsking = false

  const changeDateRoomType = chooseElsewhere ?? (() => void (state.isChoosingRoom = true))

  /** Another price needs another verdict. */
  function setUnitPrice(price: number) {
    const isOther = toFen(price) !== toFen(order.unitPrice)
    state.priceChangeObj = { changeType: changeType.none, newPrice: 0 }
    order.unitPrice = price
    if (isOther) steps.validataStandard()
  }

  function quoted(newPrice: number, isSilent: boolean) {
    if (isSilent) return setUnitPrice(newPrice)
    state.priceChangeObj = { changeType: changeType.newPrice, newPrice }
    void priceChangeTip()
  }

  function expired(message: string) {
    state.priceChangeObj = { changeType: changeType.expired, newPrice: 0 }
    void priceChangeTip(() => inform(message, '确定'))
  }

  function question() {
    const { changeType: type, newPrice } = state.priceChangeObj
    return type === changeType.expired
      ? inform(order.isNightOver() ? '入住日期已过，请重新选择' : '该房型价格已过期,请您重选房型', '重选房型')
      : Confirm('提示', `系统检测到该房型价格变更为【${newPrice}元】，是否继续预订？`, '重选房型', '继续预订', true)
  }

  async function priceChangeTip(ask = question): Promise<void> {
    if (isAsking) return
    const asked = state.priceChangeObj
    isAsking = true
    const { confirm, cancel } = await ask()
    isAsking = false
    if (!kit.isOpen()) return
    // A later reply may have changed the price again while the user was reading.
    if (asked.newPrice !== state.priceChangeObj.newPrice) return void isPriceSettled()
    if (confirm) changeDateRoomType()
    if (!cancel) return
    setUnitPrice(asked.newPrice)
    state.isChoosingRoom = false
  }

  /** Asks again when it is not. */
  function isPriceSettled() {
    if (order.isNightOver()) state.priceChangeObj = { changeType: changeType.expired, newPrice: 0 }
    const isSettled = state.priceChangeObj.changeType === changeType.none
    if (!isSettled) void priceChangeTip()
    return isSettled
  }

  // What it was opened with is for the service to refuse.
  let isOpened = false
  onShow(() => {
    if (isOpened && order.isNightOver()) isPriceSettled()
    isOpened = true
  })

  function roomTypeClose() {
    if (isPriceSettled()) state.isChoosingRoom = false
  }

  return reactive({ ...toRefs(state), changeDateRoomType, setUnitPrice, quoted, expired, isPriceSettled, roomTypeClose })
}
