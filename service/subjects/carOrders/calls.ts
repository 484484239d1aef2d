import dayjs from 'dayjs'
import type { DidiOrderParams } from '../../../src/common/endpoints/car/submit'
import { refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { applicationWithId, covers } from '../applications/applications'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { asOrderCosts, objectionToCosts } from '../costs/costFields'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import { cancelOrder } from '../orders/life'
import { createOrder, ordersOf } from '../orders/orders'
import type { Business, Order, PriceLine } from '../orders/record'
import { hasPoints } from '../points/points'
import { type Call, type CalledCar, excessOf, seconds, settingOffOf, type Spot } from './ride'

/** By the destination's name. */
const cases = { nobodyAccepts: '滴水湖', reDispatched: '张江' }
const startingFare = 14
const cancellationFee = 5

type Submitted = Pick<
  DidiOrderParams,
  'ContacterInfo' | 'DepartmentId' | 'Reason' | 'ExternalBusinessOrderIds' | 'CostCenterListV2' | 'UseTime'
>

export interface Terms {
  contact: Order['contact']
  business?: Business
  UseTime?: string
}

/** Who rides and on whose account; or why he may not. */
export function termsOf(world: World, member: Member, request: Submitted, isBusiness: boolean): Terms | ReturnType<typeof refuse> {
  const { ContacterInfo, DepartmentId, Reason, ExternalBusinessOrderIds: applicationIds = [], CostCenterListV2, UseTime } = request
  if (!/^1\d{10}$/.test(ContacterInfo?.Phone)) return refuse('请输入正确的手机号')
  if (UseTime && !dayjs(UseTime).isAfter(world.clock.now())) return refuse('用车时间已过，请重新选择')
  const contact = { name: ContacterInfo.Name || member.person.name, phone: ContacterInfo.Phone }
  if (!isBusiness) return applicationIds.length ? refuse('因私用车不能关联出差申请单') : { contact, UseTime }

  const department = departmentsOf(member.enterprise).find(one => one.DepartmentId === DepartmentId)?.DepartmentName
  if (!department) return refuse('请选择所属部门')
  const objection = objectionToCosts(CostCenterListV2) || (!areHis(world, member, applicationIds) && '出差申请单不可用，请重新选择')
  if (objection) return refuse(objection)
  const business = { department, reason: Reason || undefined, applicationIds, costCenters: asOrderCosts(CostCenterListV2) }
  return { contact, UseTime, business }
}

export const areHis = (world: World, member: Member, applicationIds: string[]) => applicationIds.every((id) => {
  const application = applicationWithId(world, id)
  return application?.state === 'approved' && covers(application, member.MemberId)
})

/** Nobody rides in two cars at once. */
export const isRiding = (world: World, member: Member) => ordersOf(world).some(order =>
  order.product === 'car' && order.booker === member && order.details.call?.isReserved === false
  && ['holding', 'confirmed'].includes(order.state))

function linesOf({ price, isFixed }: CalledCar): PriceLine[] {
  const line = (name: string, price: number): PriceLine => ({ kind: 'fare', name, price, count: 1 })
  if (isFixed || price <= startingFare) return [line(isFixed ? '一口价' : '起步价', price)]
  return [line('起步价', startingFare), line('里程及时长费', Math.round((price - startingFare) * 100) / 100)]
}

interface Wish extends Terms {
  start: Spot
  end: Spot
  cars: Call['cars']
  supplyType: number
  isPoints?: boolean
  /** A gift costs 0. */
  insurance?: PriceLine
}

/** Makes the order, with the times at which everything will happen to it. */
export function callCar(world: World, booker: Member, wish: Wish) {
  const { start, end, cars, supplyType, isPoints, insurance, contact, business, UseTime } = wish
  const [car] = cars.sort((one, other) => one.price - other.price)
  const now = world.clock.now()
  const has = (trait: string) => world.has(`ride: ${trait}`, start.name, end.name, now.valueOf())
  const flow = business && has('waits for approval') ? approvalLevelsFor(world, booker, { cannotChoose: true }) : undefined
  const levels = flow && 'levels' in flow ? flow.levels : []
  const approvedAt = levels.length ? now.add(seconds.approving, 'second') : undefined
  const soughtFrom = UseTime && has('driver found shortly before') ? dayjs(UseTime).subtract(25, 'minute') : approvedAt ?? now
  const acceptsAt = soughtFrom.add(seconds.calling, 'second')
  const findsDriver = !end.name.includes(cases.nobodyAccepts)
  const givenBackAt = findsDriver && has('given back by its driver') ? acceptsAt.add(seconds.firstDriver, 'second') : undefined
  const reDispatchesAt = givenBackAt?.add(seconds.seekingAnew, 'second')
    ?? (end.name.includes(cases.reDispatched) ? acceptsAt.add(seconds.firstDriver, 'second') : undefined)
  const departs = UseTime ? dayjs(UseTime) : (reDispatchesAt ?? acceptsAt).add(seconds.coming + seconds.waiting, 'second')
  const isBrokenOff = has('broken off and to be paid')
  const surcharge = has('dearer than told') ? 12.5 : 0
  const call: Call = {
    ...{ cars, isPoints, isInsured: !!insurance, approvedAt, givenBackAt, reDispatchesAt, isBrokenOff, surcharge },
    acceptsAt: findsDriver ? acceptsAt : undefined,
    ...{ isReserved: !!UseTime, stage: 'accepted' },
  }
  const selfPaid = business ? excessOf(car, car.price + (insurance?.price ?? 0)) : 0
  const arrives = departs.add(isBrokenOff ? seconds.driving / 2 : seconds.driving, 'second')
  const way = { from: start.name, to: end.name, start, end, departs, arrives }
  return createOrder(world, {
    product: 'car',
    booker,
    state: approvedAt ? 'approving' : 'holding',
    levels,
    contact,
    business,
    selfPaid,
    lines: linesOf(car).concat(insurance?.price ? insurance : []),
    earnedPoints: hasPoints(booker) && !isPoints ? Math.floor(car.price) : 0,
    details: { ...way, carType: car.carType, supplyType, payMode: Number(!business || selfPaid > 0), call },
  })
}

export const cancelRule = `司机出发前可免费取消，出发后取消需支付${cancellationFee}元`
export const mayCancel = ({ state, details }: Order<'car'>) =>
  state === 'holding' || (state === 'confirmed' && details.call?.stage !== 'driving')

/** Yuan: a driver who has set off is paid for his way. */
export const cancellationFeeOf = ({ clock }: World, { state, details }: Order<'car'>) =>
  state === 'confirmed' && !(details.call?.isReserved && clock.now().isBefore(settingOffOf(details))) ? cancellationFee : 0

/** Gives the reason when it is too late. The fee is debited at once. */
export function cancelRide(world: World, order: Order<'car'>) {
  if (!mayCancel(order)) return '当前状态无法取消订单'
  const price = cancellationFeeOf(world, order)
  order.lines = price ? [{ kind: 'fare', name: '取消费', price, count: 1 }] : []
  order.selfPaid = order.earnedPoints = 0
  return cancelOrder(world, order)
}
