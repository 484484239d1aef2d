import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { ActionhronizeOrderStatus } from '@/common/endpoints/hotel/order'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { Confirm, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import { hotelOrderLoading } from '@/mixins/orders/v1/hotelOrder1'

/** A hotel order for who processes it: each button sends one step. */
export function HotelConfirmationPage() {
  const { toUser = '' } = usePage().query
  const { submit } = submitMixin()
  const base = orderDetail2Mixin({
    ...hotelOrderLoading(toUser),
    goesPlainlyBack: () => true,
    buttons: () => ({ 700: step(2), 701: askedStep(4), 702: step(5), 703: askedStep(51), 704: step(3), 705: step(6) }),
  })

  const step = (OrderProcessAction: number) => async ({ DescText }: OrderButton): Promise<void> => {
    const params = { OrderSerialNo: base.orderNo.value, OrderProcessAction, toUser }
    let outcome: string | undefined
    const isThere = await submit(async () => {
      const { Data } = await $request({ apiName: ActionhronizeOrderStatus, params })
      outcome = Data.IsOperationSuccess ? `${DescText}成功` : Data.ErrorMsg
    })
    if (!isThere) return
    Toast(outcome)
    await base.getOrderDetail()
  }

  const askedStep = (action: number) => async (button: OrderButton): Promise<void> => {
    if ((await Confirm('提示', `是否${button.DescText}？`, '确认', '取消', true)).confirm) await step(action)(button)
  }

  return reactive(base)
}
