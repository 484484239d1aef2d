import dayjs from 'dayjs'
import { mustAcknowledge } from '../../../src/common/endpoints/orders/changes'
import {
  ChangeTrainOrder,
  type ChangeWish,
  GetTrainOrderChange,
  type PassengerId,
  TrainGetChangePassengerInfo,
  TrainValidateChangeable,
} from '../../../src/common/endpoints/train/changeAndRefund'
import { answer, okFields, refuse } from '../../machinery/answer'
import { route, svgReply } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { trainChangeRulesPicture } from '../../pictures/trainChangeRules'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import { overStandardOf } from '../orderForm/verdict'
import { requestChange } from '../orders/changes'
import { createOrder } from '../orders/orders'
import { type OrderTraveller, type PriceLine, sumOf } from '../orders/record'
import { merged, riseOf, splitTickets, termsRead } from '../orders/tickets'
import { bookedTrainOf } from '../trainBooking/create'
import { obstacleTo, trainGone } from '../trainBooking/info'
import { judgeTrains } from '../trainBooking/standard'
import { fareOf, findTicket, takeSeats } from '../trains/tickets'
import { cityWithCode, saleStartOf } from '../trains/trains'
import type { BookedTrain, TrainTrip } from './product'
import {
  cityOf, holderOf, ownReasonsOf, paidFareOf, releaseSeats, stillTravels, ticketedTrainOf, ticketsFor, type TrainOrder,
} from './tickets'

route('GET', '/images/app/train2.0/gaiqianguize.png', () => svgReply(trainChangeRulesPicture()))

const isSoon = (world: World, { departs }: BookedTrain) => departs.diff(world.clock.now(), 'hour') < 48

/** A change is approved in the department that has booked. */
const departmentIdOf = ({ booker, business }: TrainOrder) => business
  && (departmentsOf(booker.enterprise).find(own => own.DepartmentName === business.department) ?? booker.departments[0])?.DepartmentId

function objectionToWish(world: World, booked: BookedTrain, ArrCode: string, day: string) {
  if (cityWithCode(ArrCode) !== cityOf(booked.to) && isSoon(world, booked)) return '开车前48小时内不能变更到站'
  if (dayjs(day).isBefore(world.clock.now(), 'day')) return '改签日期不能早于今天'
  if (saleStartOf(day).isAfter(world.clock.now())) return '所选日期的车票尚未开售，暂不能改签'
}

answer(TrainGetChangePassengerInfo, ({ OrderSerialNo, PassengerIds }, { world, member }) => {
  const { order, travellers, refusal } = ticketsFor(world, member, OrderSerialNo, PassengerIds, '改签')
  if (!order) return refuse(refusal)
  const [train] = order.details.trains
  const [from, to] = [cityOf(train.from), cityOf(train.to)]
  return okFields({
    TrainNoInfo: {
      ...ticketedTrainOf(train),
      Title: `${from.name}-${to.name}`,
      DepartureCity: { Code: from.code },
      ArrivalCity: { Code: to.code },
    },
    PassengerList: travellers.map(traveller => holderOf(order, traveller)),
    ApiUpgradeVersion: 2,
  })
})

answer(TrainValidateChangeable, ({ OrderSerialNo, PassengerIds, ArrCode, DepartDateTime }, { world, member }) => {
  const { order, refusal } = ticketsFor(world, member, OrderSerialNo, PassengerIds, '改签')
  if (!order) return refuse(refusal)
  const objection = objectionToWish(world, order.details.trains[0], ArrCode, DepartDateTime)
  return okFields({ IsChangeable: !objection, ...objection && { Msg: objection } })
})

function quote(world: World, member: Member, wish: ChangeWish, ids: PassengerId[]) {
  const { order, travellers, refusal } = ticketsFor(world, member, wish.OrderSerialNo, ids, '改签')
  if (!order) return { refusal }
  const ticket = findTicket(world, wish)
  if (!ticket) return { refusal: trainGone }
  const [[booked], train, count] = [order.details.trains, bookedTrainOf(ticket), travellers.length]
  const isSame = (['trainNo', 'to', 'seatName'] as const).every(key => train[key] === booked[key])
    && train.departs.isSame(booked.departs, 'day')
  const objection = (isSame && '不能改签至原车票的车次和座席')
    || (cityOf(train.from) !== cityOf(booked.from) && '改签不能变更出发城市')
    || objectionToWish(world, booked, wish.ArrCode, wish.DepDate)
    || obstacleTo(ticket, false, count)
  if (objection) return { refusal: objection }

  const fare = fareOf(ticket.seat)
  const isCharged = isSoon(world, booked) && !train.departs.isSame(booked.departs, 'day')
  const charges = merged(travellers.flatMap((traveller): PriceLine[] => {
    const paid = paidFareOf(order, traveller)
    const fee = riseOf(world, order) + (isCharged ? Math.round(Math.min(paid, fare) * 0.05) : 0)
    return [
      { kind: 'fare', name: fare < paid ? '退还差价' : '改签差价', price: fare - paid, count: 1, tier: traveller.tier },
      { kind: 'change', name: '改签手续费', price: fee, count: 1 },
    ]
  }))
  // What comes back is paid out afterwards, not set off.
  const [lines, paidBack] = [charges.filter(({ price }) => price > 0), charges.filter(({ price }) => price < 0)]
  const leg = { SeatName: train.seatName, TrainNo: train.trainNo, DepartDate: wish.DepDate, DepCode: wish.DepCode, ArrCode: wish.ArrCode }
  const judged = judgeTrains(world, member, order.business ? [leg] : [], travellers.map(({ name }) => ({ Name: name })))
  const excess = Math.min(judged.excess, sumOf(lines))
  const { verdict } = judged
  const hasPayer = excess > 0 || world.has('train: an excess that costs nothing may be paid privately', order.no)
  return { quoted: { order, travellers, ticket, train, fare, lines, paidBack, excess, verdict, maySelfPay: judged.maySelfPay && hasPayer } }
}

answer(GetTrainOrderChange, (params, { world, member }) => {
  termsRead(world, params.OrderSerialNo)
  const { quoted, refusal } = quote(world, member, params, params.PassengerList)
  if (!quoted) return refuse(refusal)
  const { order, travellers, train, fare, lines, paidBack, excess, verdict, maySelfPay } = quoted
  const { DepartStationName: DepStation, ArriveStationName: ArrStation, ...times } = ticketedTrainOf(train)
  return okFields({
    TrainInfo: { ...times, DepStation, ArrStation, DepartStationCode: params.DepCode, ArriveStationCode: params.ArrCode },
    PassengerList: travellers.map(traveller => ({ ...holderOf(order, traveller), SeatMsg: train.seatName, Price: fare })),
    DepartmentId: departmentIdOf(order),
    IsMandatoryReason: Number(!!order.business),
    ChangeReasonInfos: ownReasonsOf(order),
    ChangeTips: ['一张车票只可改签一次。', ...paidBack.map(line => `改签成功后将原路退还差价￥${-sumOf([line])}。`), '改签完成前，原车票仍然有效。'],
    TrainChangePriceDetail: { TotalPrice: sumOf(lines), Detail: lines.map(line => ({ Title: line.name, Price: sumOf([line]) })) },
    BreakRuleList: verdict.BreakRuleList,
    OverReasonInfos: verdict.BreakRuleReasonInfos,
    IsCanSelfPay: maySelfPay,
    ExceedPrice: excess,
  })
})

/** Those who change while others stay get an order of their own, and take the price of their tickets with them. */
function splitOff(world: World, order: TrainOrder, travellers: OrderTraveller[]) {
  const { booker, business, contact, payment, details } = order
  const child = createOrder(world, {
    ...{ booker, business, contact, payment },
    product: 'train',
    state: 'confirmed',
    lines: splitTickets(order, travellers),
    details: { ...details, parentNo: order.no },
    travellers: travellers.map(traveller => ({ ...traveller })),
  })
  for (const traveller of travellers) traveller.movedTo = child.no
  return child
}

answer(ChangeTrainOrder, (params, { world, member }) => {
  const { ChangePassengerOverReasonList: passengers, ChangeReason, ApprovalerInfos } = params
  const { quoted, refusal } = quote(world, member, params, passengers.map(({ ChangePassengerId }) => ChangePassengerId))
  if (!quoted) return refuse(refusal)
  const { order, travellers, ticket, train, lines, paidBack, excess, verdict, maySelfPay } = quoted
  if (order.business && !ChangeReason) return refuse('请选择改签原因', mustAcknowledge)
  const IsSelfPaid = params.IsSelfPaid && maySelfPay && excess > 0
  const overStandard = overStandardOf(verdict, { IsSelfPaid, BreakRuleMsg: passengers[0]!.OverReason || params.Reson })
  if (overStandard && !overStandard.reason) return refuse('改签超出差旅标准，请填写超规原因', mustAcknowledge)
  const needsApproval = order.business && verdict.IsUseZorvelApproval && (overStandard || ApprovalerInfos)
  const flow = needsApproval ? approvalLevelsFor(world, member, { ApprovalerInfos, DepartmentId: departmentIdOf(order) }) : { levels: [] }
  if ('refusal' in flow) return refuse(flow.refusal, mustAcknowledge)

  const oldTrain = world.has('train: the old train stands beside the new one', order.no) ? order.details.trains[0] : undefined
  const changed = { trains: [train], oldTrain, isChanged: true, isGrab: false, alternatives: undefined } satisfies Partial<TrainTrip>
  const business = order.business && { ...order.business, ...overStandard && { overStandard } }
  const selfPaid = IsSelfPaid ? excess : 0
  const giveBack = takeSeats(world, ticket, travellers.length)

  function apply() {
    for (const traveller of travellers) traveller.reasons = { ChangeReason }
    releaseSeats(world, order, travellers.length)
    const target = order.travellers.filter(stillTravels).length > travellers.length ? splitOff(world, order, travellers) : order
    Object.assign(target, { business, details: { ...target.details, ...changed }, selfPaid: target.selfPaid + selfPaid })
    target.lines.push(...lines, ...paidBack)
    target.giveBack.push(giveBack)
    return target.no
  }

  return okFields(requestChange(world, order, {
    summary: `${train.departs.format('MM月DD日 HH:mm')} ${train.trainNo}`,
    proposed: { ...order, business, travellers, lines, selfPaid, details: { ...order.details, ...changed } },
    ...{ lines, selfPaid, levels: flow.levels, apply, giveBack },
  }))
})
