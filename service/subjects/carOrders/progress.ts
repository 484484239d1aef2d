import type { Dayjs } from 'dayjs'
import {
  CancelCarOrder,
  type CancelReasonGroup,
  carButtons,
  carOrderStatus,
  GetCancelConsume,
  GetCancelReasonDesc,
  QueryOrderExt,
  type RideState,
} from '../../../src/common/endpoints/car/order'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { noSuchOrder, ownOrder, visibleOrder } from '../orders/orders'
import { statusOf } from '../orders/products'
import { companyShareOf, hasFailed, type Order, totalOf } from '../orders/record'
import { cancellationFeeOf, cancelRide, cancelRule, mayCancel } from './calls'
import { driverPositionOf, isGivenBack, isReDispatched } from './ride'
import { rideForWebPage } from './webPage'

const timeOf = (time?: Dayjs) => time?.format('YYYY-MM-DD HH:mm:ss')

const CancelReasonTypes: CancelReasonGroup[] = Object.entries({
  我的原因: ['行程有变，暂时不需要用车', '上车点或目的地填错了', '已改乘其他交通工具'],
  司机的原因: ['司机离得太远', '联系不上司机', '司机要求我取消'],
}).map(([TypeInfo, reasons], group) => ({
  TypeInfo,
  CancelReasonDetails: reasons.map((CancelReasonDesc, index) => ({ CancelReasonId: group * 10 + index + 11, CancelReasonDesc })),
}))

/** A ride's own codes know only one way to wait for an approval, and one to end by it. */
function statusCodeOf(order: Order<'car'>) {
  if (order.state === 'approving') return carOrderStatus.approving
  return ['rejected', 'revoked', 'expired'].includes(order.state) ? carOrderStatus.ended : statusOf(order).code
}

function buttonsOf(order: Order<'car'>, isOwn: boolean) {
  const { callDriver, callService, cancel, pay, again } = carButtons
  const { state } = order
  return [
    state === 'confirmed' && callDriver,
    callService,
    isOwn && mayCancel(order) && cancel,
    isOwn && state === 'toPay' && pay,
    (state === 'done' || hasFailed(order)) && again,
  ].filter(code => code !== false)
}

function wholeOf(world: World, order: Order<'car'>, { orderDetail, driverDetail }: RideState): RideState {
  const { state, booker, lines, approval, earnedPoints } = order
  const { from, to, start, end, departs, arrives, carType, driver, call } = order.details
  const { title, intro } = statusOf(order)
  const points = lines[0]?.points
  const CompanyPaid = companyShareOf(order)
  const isSettled = state === 'done' || state === 'cancelled'
  const isWaitingForItsTime = state === 'confirmed' && !driverDetail?.dlng
  return {
    orderDetail: {
      ...orderDetail,
      type: Number(!!call?.isReserved),
      startName: from,
      endName: to,
      endAddress: end?.address,
      endCityId: end?.cityId,
      endCityName: end?.cityName,
      fLon: start?.longitude,
      fLat: start?.latitude,
      tLon: end?.longitude,
      tLat: end?.latitude,
      useTime: timeOf(departs),
      createTime: timeOf(order.createdAt),
      currentTime: timeOf(world.clock.now()),
      striveTime: driver && timeOf(call?.acceptsAt),
      departureTime: timeOf(departs),
      finishTime: state === 'toPay' || state === 'done' ? timeOf(arrives) : undefined,
      cancelTime: hasFailed(order) ? timeOf(order.since) : undefined,
      totalPrice: totalOf(order),
      CompanyPaid,
      PersonalPaid: Math.round((totalOf(order) - CompanyPaid) * 100) / 100,
      CompanyIsPayFinish: isSettled,
      PersonalIsPayFinish: isSettled,
      IsCommonlyUsed: frequentlyUsedOf(world).of(booker).used.some(({ productName }) => productName === to),
    },
    orderDesc: {
      orderStatusDesc: title,
      driverDesc: isWaitingForItsTime ? `司机将于${departs.format('MM月DD日 HH:mm')}前到达上车点` : intro,
      CarTypes: [...new Set(call?.cars.map(car => car.carType) ?? [carType])].join('、'),
      CarBrandList: [...new Set(call?.cars.flatMap(({ icon }) => icon ?? []))].map(BrandIconUrl => ({ BrandIconUrl })),
      ChargeType: call?.cars[0].isFixed ? 0 : 1,
      IsUseBonusPointsPay: !!points,
      TotalBonusPointsAmountDesc: earnedPoints && !hasFailed(order) ? `本单可得${earnedPoints}积分` : undefined,
      AuditDesc: approval && { waiting: '待审批', approved: '审批通过', rejected: '审批被拒', withdrawn: '已撤销' }[approval.state],
      cancelRuleDesc: mayCancel(order) ? cancelRule : undefined,
    },
    driverDetail: driver && {
      ...driverDetail,
      driverName: driver.name,
      driverPhone: driver.phone,
      driverLevel: driver.level,
      driverCarPlateNumber: driver.plate.replace('·', ''),
      driverCarColor: driver.colour,
      driverCarBrand: driver.brand,
      supplierName: call?.cars[0].supplier ?? carType,
    },
    billDetails: lines.map(({ name, price }) => ({ description: name, amount: price })),
  }
}

/** While the status is the one that the caller knows, only what moves is told. */
answer(QueryOrderExt, ({ OrderSerialNo, OrderStatus }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'car')
  if (!order) return refuse(noSuchOrder)
  const now = world.clock.now()
  const isOnTheWay = order.state === 'confirmed'
  const [dlng, dlat] = isOnTheWay && driverPositionOf(order.details, now) || []
  const orderStatus = statusCodeOf(order)
  const IsReDispatch = (isOnTheWay && isReDispatched(order.details, now)) || (order.state === 'holding' && isGivenBack(order.details, now))
  const short = { orderDetail: { orderStatus, IsReDispatch }, driverDetail: { dlng, dlat } }
  const ride = orderStatus === OrderStatus
    ? short
    : { ...wholeOf(world, order, short), carButtonControl: buttonsOf(order, order.booker === member) }
  return ok(rideForWebPage(world, order, ride))
})

answer(GetCancelConsume, ({ OrderSerialNo }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'car')
  if (!order || !mayCancel(order)) return refuse(order ? '当前状态无法取消订单' : noSuchOrder)
  const LostAmount = cancellationFeeOf(world, order)
  return ok(LostAmount
    ? { LostAmount, Title: `现在取消需支付${LostAmount}元`, SubTitle: '司机已在赶来的路上，取消费将用于补偿司机' }
    : { LostAmount, Title: '', SubTitle: '现在取消不收取任何费用' })
})

answer(GetCancelReasonDesc, () => ok({ CancelReasonTypes }))

answer(CancelCarOrder, ({ OrderSerialNo, CancelReasonId }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'car')
  if (!order) return refuse(noSuchOrder)
  const reason = CancelReasonTypes.flatMap(group => group.CancelReasonDetails ?? []).find(one => one.CancelReasonId === CancelReasonId)
  const isReasonMissing = !reason && mayCancel(order) && cancellationFeeOf(world, order) > 0
  const message = isReasonMissing ? '司机已接单，请选择取消原因' : cancelRide(world, order)
  return { ...ok({ Status: !message }), message }
})
