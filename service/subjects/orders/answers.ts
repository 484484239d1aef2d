import { FetchTicekt } from '../../../src/common/endpoints/car/didi'
import { WaimaiGetDetailUrl } from '../../../src/common/endpoints/meals/takeout'
import { GetOrderList } from '../../../src/common/endpoints/orders/list'
import { getReadFlagApi } from '../../../src/common/endpoints/orders/trips'
import { answer, ok } from '../../machinery/answer'
import { entryOf } from './entries'
import { isOrderOf, ordersOf } from './orders'

answer(GetOrderList, ({ ProductType, Page }, { world, member }) => {
  const orders = ordersOf(world).filter(isOrderOf(member)).map(entryOf).filter(order => !ProductType || order.ProductType === ProductType)
  return ok({ OrderList: orders.slice((Page.Index - 1) * Page.Size, Page.Index * Page.Size) })
})

answer(getReadFlagApi, (_, { world, member }) =>
  ok(ordersOf(world).filter(isOrderOf(member)).filter(({ isNewFailure }) => isNewFailure).length))

answer(FetchTicekt, ({ OrderSerialNo }) => ok({ WebAppEntryUrl: `https://car.example/orders/${OrderSerialNo}` }))
answer(WaimaiGetDetailUrl, ({ OrderSerialNo }) => ok(`https://takeout.example/orders/${OrderSerialNo}`))
