import { computed, reactive } from 'vue'
import { reLaunch } from '@/kit/page'
import { openHome } from '@/common/app'
import { inChannel } from '@/common/channels'
import { openCustomerService } from '@/common/customerService'
import type { TrainOrderInfo } from '@/common/endpoints/train/order'
import { productTypeConfig } from '@/common/products'
import { fetchTrainOrder } from '@/mixins/orders/olderOrders'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { trainOrderMixin } from '@/mixins/orders/trainOrder'

export function TrainOrderDetail2Page() {
  const base = orderDetail2Mixin<TrainOrderInfo>({
    productType: productTypeConfig.train,
    fetchOrder: fetchTrainOrder,
    buttons: (): ButtonTable => train.buttons,
    goesPlainlyBack: () => inChannel('plainWayBack'),
  })
  const { productType, orderNo, resData, statusEntity } = base
  const train = trainOrderMixin(base, {
    openHelp: () => openCustomerService({ productType, orderNo: orderNo.value, orderStatus: statusEntity.value.title }),
    bookAgain: isPrivate => openHome(home => reLaunch(home, { isPrivate })),
    blanksForLinkedOrder: true,
  })

  return reactive({
    ...base,
    ...train.shown,
    totalPrice: computed(() => Number(resData.value?.Price?.[2]) || 0),
  })
}
