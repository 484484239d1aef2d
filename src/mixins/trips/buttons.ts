import { computed } from 'vue'
import { goWith } from '@/kit/cover'
import { emitEvent } from '@/kit/events'
import { isEdition } from '@/common/addresses'
import { callPhone } from '@/common/app'
import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import type { Trip } from '@/common/endpoints/orders/trips'
import { agrees, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { beginTrip } from '@/common/trip'
import { rideTo } from '@/mixins/car/rideTo'
import { submitMixin } from '@/mixins/common/pageRequests'
import { openPayment } from '@/mixins/hotel/guarantee/openPayment'
import { revokeOrder } from '@/mixins/orders/revoke'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { answerSeat } from '@/mixins/orders/seatPoll'
import { asksForRailAccount } from './footer'

declare module '@/kit/events' {
  interface PageEvents {
    DiDiToOrderDetail: Trip
    waimaiToOrderDetail: Trip
    openLogin12306: OrderButton
  }
}

const carToHotel = 707
const didi = 3

/** Only the order itself says how it is paid. */
const payNodeOf = async (SerialNo: string) =>
  (await $request({ apiName: GetHotelOrderInfo, params: { SerialNo }, config: { notNeedAbort: true } })).PayNode

const unlessInactive = (action: (button: OrderButton) => unknown) => (button: OrderButton) => button.UIStyle !== 0 && action(button)

/** What the buttons on a trip's card do. */
export function tripButtons(trip: () => Trip) {
  const { submit } = submitMixin()

  async function change(send: () => Promise<unknown>, doneText?: string) {
    let isDone = false
    await submit(async () => {
      await send()
      isDone = true
    })
    if (isDone) Toast(doneText)
  }

  async function pay({ Link }: OrderButton) {
    const { ProductType: productType, ProductInfos, IsTravelBussiness } = trip()
    if (productType === productTypeConfig.car && ProductInfos?.[0]?.CarSupplierType === didi) return emitEvent('DiDiToOrderDetail', trip())
    if (productType === productTypeConfig.takeout) return emitEvent('waimaiToOrderDetail', trip())
    if (!Link) return
    // The cashier asks for the order's purpose, whatever the list was opened for.
    const open = (payNode?: number) =>
      beginTrip({ bookingMethod: Number(!!IsTravelBussiness) }, () => openPayment({ serialNo: Link, productType, payNode }, { appPay: 1 }))
    if (productType === productTypeConfig.hotel) await goWith(() => payNodeOf(Link), open)
    else open()
  }

  const revoke = (button: OrderButton) => revokeOrder(button, {
    confirm: (_, question, answers) => agrees(question, ...answers),
    act: change,
  })

  async function cancelSeat({ Link, DescText }: OrderButton) {
    const confirm = await agrees(DescText || '确认取消订单?')
    if (confirm) await change(() => answerSeat(Link, 0), '取消成功')
  }

  function bookCar({ Link }: OrderButton) {
    const { ProductInfo: Name = '', Address, ArrivalCity: CityName, Location } = trip().ProductInfos?.[0] ?? {}
    const [Longitude, Latitude] = Location ? Location.split(',').map(Number) : []
    rideTo({ Type: 2, Name, Address, IsAdsorb: 0, CityName, CityCode: Link, Longitude, Latitude, BelongToAOIType: 0 })
  }

  const actions: ButtonTable = {
    100: unlessInactive(pay),
    706: unlessInactive(({ Link }) => Link && callPhone(Link)),
    613: unlessInactive(revoke),
    [carToHotel]: bookCar,
    108: ({ Link }) => change(() => answerSeat(Link, 1)),
    115: cancelSeat,
  }

  return {
    buttons: computed(() => (trip().TripBtns ?? []).filter(({ Type }) => Number(Type) !== carToHotel || !isEdition('pellix'))),
    press: (button: OrderButton) =>
      asksForRailAccount(button) ? emitEvent('openLogin12306', button) : actions[Number(button.Type)]?.(button),
  }
}
