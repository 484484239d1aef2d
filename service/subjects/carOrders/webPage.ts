import { carOrderStatus, type RideState } from '../../../src/common/endpoints/car/order'
import type { World } from '../../machinery/world'
import { insurance, pointsOfYuan } from '../cars/webPage'
import { type Order, totalOf } from '../orders/record'

/** On the way there the car does not report its position. */
const withoutSignal = '北外滩'
const reDispatchSeconds = 4

/** What the car-hailing page of the web view reads of an order beyond the app's pages. Every price is told in yuan. */
export function rideForWebPage(world: World, order: Order<'car'>, ride: RideState): RideState {
  const { start, to, driver, call } = order.details
  const { orderDetail, orderDesc, driverDetail } = ride
  const isSilent = orderDetail.orderStatus === carOrderStatus.driving && to.includes(withoutSignal)
  const isReDispatching = orderDetail.IsReDispatch && world.clock.now().diff(call?.reDispatchesAt, 'second') < reDispatchSeconds
  const moving: RideState = {
    ...ride,
    orderDetail: { ...orderDetail, ReDispatchStatus: isReDispatching ? 100 : 0, ReDispatchDesc: '原司机无法前来，已为您改派新司机' },
    driverDetail: { ...driverDetail, servicerLogo: call?.cars[0].icon, ...isSilent && { dlng: 0, dlat: 0 } },
    OrderInsurance: call?.isInsured
      ? {
          ProductName: insurance.ProductName,
          MemberName: order.contact.name,
          ...driver
            ? { InsuranceOrderStatus: 21, InsuranceOrderStatusStr: '已投保', InsuranceNo: `PA${order.no.slice(1)}` }
            : { InsuranceOrderStatus: 10, InsuranceOrderStatusStr: '未投保' },
        }
      : undefined,
  }
  if (!orderDesc) return moving

  const totalPrice = totalOf(order)
  const prices = call?.cars.map(({ price }) => price) ?? [totalPrice]
  const range = (unit: (yuan: number) => number) => [...new Set([Math.min(...prices), Math.max(...prices)].map(unit))].join('~')
  const corner = (side: number) => start && { lng: start.longitude + side * 0.004, lat: start.latitude + side * 0.004 }
  return {
    ...moving,
    SouthWest: corner(-1),
    NorthEast: corner(1),
    orderDetail: {
      ...moving.orderDetail,
      startCityId: start?.cityId,
      startCityName: start?.cityName,
      totalPrice,
      ...orderDesc.IsUseBonusPointsPay && { PersonalPaid: totalPrice },
      BonusPointsUseAmount: pointsOfYuan(totalPrice),
    },
    orderDesc: {
      ...orderDesc,
      IsUseBonusPointsPay: orderDesc.IsUseBonusPointsPay || (call?.isPoints && order.state !== 'toPay' && order.state !== 'done'),
      NewPriceDesc: range(Number),
      BonusPointsUseDesc: range(pointsOfYuan),
    },
  }
}
