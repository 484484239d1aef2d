import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { ActionhronizeOrderStatus } from '@/common/endpoints/hotel/order'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { $request } from '@/common/request'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import { hotelOrderLoading } from '@/mixins/orders/v1/hotelOrder1'

/** A hotel order for who processes it: each button sends one step. */
export function HotelConfirmationPage() {
  const { toUser = '' } = usePage().query
  const base = orderDetail2Mixin({
    ...hotelOrderLoading(toUser),
    goesPlainlyBack: () => true,
    buttons: () => ({ 700: step(2), 701: askedStep(4), 702: step(5), 703: askedStep(51), 704: step(3), 705: step(6) }),
  })

  const step = (OrderProcessAction: number) => ({ DescText }: OrderButton): Promise<boolean> => base.act(async () => {
    const params = { OrderSerialNo: base.orderNo.value, OrderProcessAction, toUser }
    const { Data } = await $request({ apiName: ActionhronizeOrderStatus, params })
    if (!Data.IsOperationSuccess) throw { Msg: Data.ErrorMsg }
  }, `${DescText}成功`)

  const askedStep = (action: number) => async (button: OrderButton): Promise<unknown> =>
    await base.confirm(button, `是否${button.DescText}？`, ['确认', '取消']) && step(action)(button)

  return reactive(base)
}
