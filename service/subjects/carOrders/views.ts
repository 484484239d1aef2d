import type { CarOrderInfo } from '../../../src/common/endpoints/car/order'
import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import type { World } from '../../machinery/world'
import { type Order, totalOf } from '../orders/record'
import { passengersOf } from '../orders/tickets'
import { fieldsOf } from '../orders/views'

export function carOrderInfoOf(world: World, order: Order<'car'>, buttons: OrderButton[]): CarOrderInfo {
  const { from, to, departs, arrives, driver } = order.details
  return {
    ...fieldsOf(world, order, buttons),
    TotalPrice: ['订单金额', '￥', String(totalOf(order))],
    CarList: [{
      CarInfo: {
        startName: from,
        endName: to,
        departureTime: departs.format('MM月DD日 HH:mm'),
        finishTime: arrives.isBefore(world.clock.now()) ? arrives.format('MM月DD日 HH:mm') : undefined,
      },
      DriverDetail: driver && {
        driverName: driver.name,
        driverLevel: driver.level,
        driverCarPlateNumber: driver.plate,
        driverCarColor: driver.colour,
        driverCarBrand: driver.brand,
      },
      PassengerList: passengersOf(order),
    }],
  }
}
