import { pressForPaymentApi } from '../../../src/common/endpoints/car/reminder'
import { answer, ok } from '../../machinery/answer'
import { isOrderOf, ordersOf } from '../orders/orders'
import { companyShareOf, totalOf } from '../orders/record'

answer(pressForPaymentApi, (_, { world, member }) => {
  const ride = ordersOf(world).filter(isOrderOf(member)).find(({ product, state }) => product === 'car' && state === 'toPay')
  if (ride?.product !== 'car') return ok({ IsNeedShow: false })
  return ok({
    IsNeedShow: true,
    OrderSerialNo: ride.no,
    Title: '您有一笔用车订单待支付',
    Note: '请及时支付，以免影响下次用车',
    ProductName: `${ride.details.from}-${ride.details.to}`,
    OrderTime: ride.details.departs.format('YYYY-MM-DD HH:mm'),
    PayPrice: Math.round((totalOf(ride) - companyShareOf(ride)) * 100) / 100,
  })
})
