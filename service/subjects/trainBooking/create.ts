import dayjs from 'dayjs'
import { orderRefusals } from '../../../src/common/endpoints/train/booking'
import {
  insuranceShowTypes,
  type SeatWish,
  type TrainOrderTerms,
  type TrainRequest,
} from '../../../src/common/endpoints/train/bookingTypes'
import { okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { spendCoupon } from '../coupons/coupons'
import { isRefusal } from '../hotelBooking/offers'
import type { Member } from '../members/members'
import { businessTermsOf } from '../orderForm/business'
import { createOrder } from '../orders/orders'
import { type OrderTraveller, sumOf } from '../orders/record'
import { pointsRateOf, refundPoints, spendPoints } from '../points/points'
import { railAccountOf } from '../railAccounts/accounts'
import { isPhoneVerified } from '../railAccounts/passengers'
import type { BookedTrain, TrainTrip } from '../trainOrders/product'
import { findTicket, findTrain, type FoundTicket, takeSeats } from '../trains/tickets'
import { findTraveller } from '../travellers/travellers'
import { billOf, type Booking, packageOf } from './bill'
import { insurancesOf, mostTravellers, refusalsByTraveller, seatMapOf } from './cases'
import { holdsFirst, obstacleTo, ownAccountMode, quotedMode, trainGone } from './info'
import { bookedTripsOf } from './lastTrip'
import { judgeTrains, seatNamesOf } from './standard'

type Leg = TrainRequest & SeatWish

/** Seconds until the railway has the seats. */
const secondsTo = { hold: 10, grab: 30 * 60 }

const travellersIn = ({ world, member, request }: Booking) =>
  request.BookPassengerList.map(({ Id, CustomerId }) => findTraveller(world, member, { Id, CustomerId }))

function objectionToTravellers(booking: Booking) {
  const { request: { BookPassengerList: passengers }, tickets, isBusiness } = booking
  const travellers = travellersIn(booking)
  const most = Math.min(...tickets.map(mostTravellers))
  if (!passengers.length) return '请添加乘车人'
  if (passengers.length > most) return `该车次每单最多${most}位乘车人`
  for (const [place, { Name, IdentityNo }] of passengers.entries()) {
    const traveller = travellers[place]
    if (!traveller) return `没有找到乘车人${Name}`
    if (!IdentityNo) return `请补充${Name}的证件信息`
    if (travellers.indexOf(traveller) < place) return `${Name}不能重复购票`
    if (isBusiness && (traveller.Message || traveller.Pop)) return `${Name}${traveller.Message || traveller.Pop}`
  }
}

function objectionToSeats(ticket: FoundTicket, { ChooseSeats = [] }: Leg, count: number) {
  const isOnMap = ChooseSeats.every(({ Type }) => seatMapOf(ticket).some(({ key, value }) => value && key === Type))
  return ChooseSeats.length && (ChooseSeats.length !== count || !isOnMap) && '所选座位无效，请重新选座'
}

function objectionToExtras({ world, tickets, grab, request: { InsuranceIds, isFirstForm } }: Booking) {
  const offered = grab || isFirstForm ? [] : insurancesOf(world, tickets)
  const missing = offered.find(one => one.InsuranceShowType === insuranceShowTypes.compulsory && !InsuranceIds?.includes(one.InsuranceId))
  return (InsuranceIds?.some(id => !offered.some(({ InsuranceId }) => InsuranceId === id)) && '所选保险已下架')
    || (missing && `请选择${missing.InsuranceName}`)
    || (grab && !packageOf(grab) && '请选择抢票速度')
}

function objectionToForm(booking: Booking, legs: Leg[]) {
  const { request, tickets } = booking
  return (!/^1\d{10}$/.test(request.ContactPhone) && '联系人手机号不正确')
    || objectionToTravellers(booking)
    || tickets.map((ticket, index) => objectionToSeats(ticket, legs[index]!, request.BookPassengerList.length)).find(Boolean)
    || objectionToExtras(booking)
}

function refusalByRailway({ world, member, request: { BookPassengerList: passengers, Is12306Account } }: Booking) {
  if (Is12306Account && !railAccountOf(world, member)) return refuse('12306账号未登录，请登录后重新预订')
  const unverified = passengers.find(({ IdentityNo }) => !isPhoneVerified(world, member, IdentityNo))
  if (unverified) return refuse(`乘车人${unverified.Name}的手机号未通过12306核验，请核验后再提交`, orderRefusals.unverifiedPhone)
  return passengers.map(({ Name }) => refusalsByTraveller[Name]).find(Boolean)
}

function businessTerms({ world, member, tickets, grab, request }: Booking) {
  const legs = tickets.map(({ train, seat }) => ({
    SeatName: seat.Name,
    TrainNo: train.TrainNo,
    DepartDate: train.DepartTime,
    DepCode: train.DepartStationCode,
    ArrCode: train.ArriveStationCode,
  }))
  const { verdict, excess, maySelfPay } = judgeTrains(world, member, legs, request.BookPassengerList, grab)
  const IsSelfPaid = !!request.IsSelfPaid && maySelfPay && excess > 0
  // The first generation's forms cannot choose approvers.
  const ApprovalerInfos = request.isFirstForm ? undefined : request.ApprovalerInfos
  const terms = businessTermsOf(world, member, verdict, { ...request, ApprovalerInfos, IsSelfPaid })
  return isRefusal(terms) ? refuse(terms.message, orderRefusals.correctable) : { ...terms, ownExcess: IsSelfPaid ? excess : 0 }
}

export const bookedTrainOf = ({ train, seat }: FoundTicket): BookedTrain => ({
  trainNo: train.TrainNo,
  from: train.DepartStationName,
  to: train.ArriveStationName,
  departs: dayjs(train.DepartTime),
  arrives: dayjs(train.ArriveTime),
  seatName: seat.Name,
  seatCode: seat.Code,
  gate: '12A',
})

function tripOf({ tickets, grab, request }: Booking, legs: Leg[], isHeld: boolean): TrainTrip {
  const [{ train, seat }] = tickets
  return {
    trains: tickets.map(bookedTrainOf) as TrainTrip['trains'],
    ticketModel: request.TicketModel,
    supplements: legs[0]?.RepairOrderSerialNo || undefined,
    ...isHeld && { holding: { seconds: secondsTo.hold, asksFirst: legs.some(({ ConfirmStage }) => ConfirmStage === 1) } },
    ...grab && {
      isGrab: true,
      grabPackageId: grab.GrabbingId,
      grabEnds: grab.GradDeadline,
      holding: { seconds: secondsTo.grab },
      alternatives: {
        days: [dayjs(train.DepartTime).format('YYYY-MM-DD'), ...grab.DepDates].sort(),
        trainNos: grab.trains.map(({ TrainNo }) => TrainNo),
        seatNames: seatNamesOf([seat.Code, ...grab.SeatCodes]),
      },
    },
  }
}

/** They get the seats that they have asked for on the first train. */
const ticketHolders = ({ world, request }: Booking, [leg]: Leg[]) => request.BookPassengerList.map((passenger, place): OrderTraveller => {
  const { Line, Type } = leg?.ChooseSeats?.[place] ?? { Line: 0, Type: 'ABCDF'[place] }
  return {
    name: passenger.Name,
    id: passenger.Id,
    customerId: passenger.CustomerId || undefined,
    identityName: passenger.IdentityName,
    identityNo: passenger.IdentityNo,
    seat: world.has('train: a ticket without a seat number', passenger.Name) ? '05车' : `05车,${12 + Line}${Type}号`,
    overReason: 'OverReason' in passenger ? String(passenger.OverReason) : undefined,
  }
})

/** The alternative trains are looked up on the latest day, as the form has listed them. */
function grabOf(world: World, { TrainGrabSubmitInfo: grab }: TrainOrderTerms, { train }: FoundTicket): Booking['grab'] {
  if (!grab?.IsGrabOrder) return undefined
  const DepDate = [train.DepartTime, ...grab.DepDates].sort().at(-1)
  const others = (grab.TrainInfoList ?? []).flatMap(({ TrainId, DepartStationSZM, ArriveStationSZM }) =>
    findTrain(world, { TrainId, DepCode: DepartStationSZM, ArrCode: ArriveStationSZM, DepDate }) ?? [])
  return { ...grab, trains: [train, ...others] }
}

/** Nothing is taken before everything has been checked. */
export function createTrainOrder(world: World, member: Member, request: TrainOrderTerms, legs: Leg[]) {
  const [first, ...others] = legs.flatMap(leg => findTicket(world, leg) ?? [])
  if (!first || others.length < legs.length - 1) return refuse(trainGone)
  const tickets: Booking['tickets'] = [first, ...others]
  const grab = grabOf(world, request, first)
  const count = request.BookPassengerList.length
  const soldMeanwhile = grab ? [] : tickets.filter(({ train, seat }) => world.has('train: sold meanwhile', train.TrainNo, seat.Code))
  for (const ticket of soldMeanwhile) takeSeats(world, ticket, ticket.seat.Seats)
  if (soldMeanwhile.some(({ seat }) => seat.Seats)) return refuse(`${soldMeanwhile[0]!.seat.Name}已售罄，请重新选择`)
  const obstacle = tickets.map(ticket => obstacleTo(ticket, !!grab, count)).find(Boolean)
  if (obstacle) return refuse(obstacle)

  const isBusiness = request.IsTravelBussiness !== 0
  const mode = quotedMode(world, member, tickets) === ownAccountMode ? ownAccountMode : request.TicketModel
  const booking: Booking = { world, member, isBusiness, tickets, mode, grab, request }
  const objection = objectionToForm(booking, legs)
  if (objection) return refuse(objection, orderRefusals.correctable)
  const railRefusal = refusalByRailway(booking)
  if (railRefusal) return railRefusal
  const judged = isBusiness ? businessTerms(booking) : { ownExcess: 0, levels: [] }
  if (isRefusal(judged)) return judged
  const { ownExcess, ...terms } = judged
  const bill = billOf(booking, ownExcess)
  if (isRefusal(bill)) return bill

  const { lines, selfPaid, couponId, couponPrice, points } = bill
  const isHeld = !terms.levels.length && holdsFirst(tickets, request.TicketModel, !!grab)
  const order = createOrder(world, {
    ...terms,
    ...isHeld && { state: 'holding' },
    product: 'train',
    booker: member,
    details: tripOf(booking, legs, isHeld),
    lines,
    selfPaid,
    travellers: ticketHolders(booking, legs),
    contact: { name: request.ContactName || member.person.name, phone: request.ContactPhone },
    earnedPoints: Math.round(pointsRateOf(member) * sumOf(lines) + 0.001),
    giveBack: grab ? [] : tickets.map(ticket => takeSeats(world, ticket, count)),
  })
  for (const traveller of order.travellers) traveller.ticketNo = `E${order.no.slice(1)}`
  if (couponId) order.giveBack.push(spendCoupon(world, member, couponId, couponPrice))
  spendPoints(world, member, { serialNo: order.no, productLine: 6, descriptions: `${first.train.TrainNo}次 积分抵扣`, points })
  order.giveBack.push(() => refundPoints(world, member, order.no))
  bookedTripsOf(world, member).unshift({
    isBusiness,
    isOwnAccount: request.TicketModel === ownAccountMode,
    travellers: travellersIn(booking).flatMap(traveller => traveller ?? []),
    phone: request.ContactPhone,
  })
  return okFields({ OrderSerialNo: order.no, CanPay: order.state === 'toPay' })
}
