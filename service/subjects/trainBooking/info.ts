import {
  bookingProcess,
  type ModeCharge,
  type OrderTrain,
  type SeatOffer,
  type TrainBookingInfo,
} from '../../../src/common/endpoints/train/bookingTypes'
import type { World } from '../../machinery/world'
import { policyOf } from '../hotelBooking/cases'
import { type Member, memberPart } from '../members/members'
import { bonusPointsOf, pointsRateOf } from '../points/points'
import { fareOf, type FoundTicket, grabPackages, mayGrab, ticketModes, trainNoInfoOf } from '../trains/tickets'
import { cityWithCode, quanPinOf } from '../trains/trains'
import { grabDeadlines, insurancesOf, mostTravellers, seatMapOf } from './cases'
import { topspeedOfferOf } from './firstForm'
import { lastTravellersOf, lastTripOf } from './lastTrip'

export const ownAccountMode = 1
export const agencyMode = 3

export const trainGone = '该车次已停止售票，请重新选择'

/** Why these tickets cannot be had. */
export function obstacleTo(ticket: FoundTicket, isGrab = false, count = 1) {
  const { train, seat } = ticket
  if (isGrab) return mayGrab(seat) ? undefined : `根据公司政策，${seat.Name}不可抢票`
  if (seat.Seats < count) return seat.Seats ? `${train.TrainNo}次${seat.Name}仅剩${seat.Seats}张` : `${train.TrainNo}次${seat.Name}已售罄，请重新选择`
}

/** Who is passed on from his own account to the agency pays what his form has shown. */
const quotedModesOf = memberPart(() => new Map<string, number>())
const keyOf = (tickets: FoundTicket[]) => tickets.map(({ train, seat }) => [train.TrainSign, train.DepartTime, seat.Code]).join()
export const quotedMode = (world: World, member: Member, tickets: FoundTicket[]) => quotedModesOf(world, member).get(keyOf(tickets))

export function chargeOf(world: World, mode?: number): ModeCharge | null {
  const { Title, ExtPrice } = ticketModes.find(({ Type }) => Type === mode) ?? {}
  const IsSelfPay = world.has('train: a fee that the traveller pays himself', ExtPrice ?? 0)
  return ExtPrice ? { Name: `${Title}服务费`, Price: ExtPrice, IsSelfPay } : null
}

const isBerth = ({ seat }: FoundTicket) => seat.Name.includes('卧')

/** An own account holds its seats before they are paid; berths and grabs are always paid in advance. */
export const holdsFirst = (tickets: FoundTicket[], mode?: number, isGrab = false) =>
  mode === ownAccountMode && !isGrab && !tickets.some(isBerth)

export const seatOfferOf = (ticket: FoundTicket): SeatOffer => ({
  SeatInfoList: seatMapOf(ticket),
  TrainConfirmInfo: {
    TrainConfirmTitle: `优先按${ticket.seat.Name}出票，若无票将转购其他坐席`,
    TrainConfirmInfoList: [
      { ConfirmStage: 0, Tips: '推荐！出票更快，成功率更高' },
      { ConfirmStage: 1, Tips: '占座后10分钟内未确认，订单将自动取消' },
    ],
  },
})

export function orderTrainOf(ticket: FoundTicket, isGrab = false): OrderTrain {
  const { train, seat } = ticket
  const { TrainNo, LastTime, DepartTime, ArriveTime, DepartDate, ArriveDate } = trainNoInfoOf(train)
  return {
    ...{ TrainNo, LastTime, DepartTime, ArriveTime, DepartDate, ArriveDate },
    DepStation: train.DepartStationName,
    ArrStation: train.ArriveStationName,
    DepCity: train.DepCityName,
    ArrCity: train.ArrCityName,
    DepStationQuanPin: quanPinOf(cityWithCode(train.DepartStationCode)!),
    ArrStationQuanPin: quanPinOf(cityWithCode(train.ArriveStationCode)!),
    SeatMsg: seat.Name,
    SeatCode: seat.Code,
    SalesPrice: isGrab ? seat.MaxPrice : fareOf(seat),
    MaxBookCount: mostTravellers(ticket),
    TicketsLeft: seat.Seats,
    IsSleeper: isBerth(ticket),
  }
}

interface Asked {
  IsTravelBussiness?: number
  TicketModel?: number
  IsGrabOrder?: boolean
}

/** What the form is told whatever it books. */
export function quoteTerms(world: World, member: Member, tickets: FoundTicket[], asked: Asked): TrainBookingInfo {
  const { TicketModel = agencyMode, IsGrabOrder } = asked
  const isBusiness = asked.IsTravelBussiness !== 0
  const { IsNeedBookReason, IsDiyProject, SubjectList } = policyOf(member)
  quotedModesOf(world, member).set(keyOf(tickets), TicketModel)
  return {
    ContactName: member.person.name,
    ContactPhone: lastTripOf(world, member, isBusiness)?.phone ?? member.person.phone,
    LastPassengerList: lastTravellersOf(world, member, isBusiness),
    BookingProcessType: holdsFirst(tickets, TicketModel, IsGrabOrder) ? bookingProcess.holdFirst : bookingProcess.payFirst,
    PriceTips: '卧铺的铺位由铁路随机分配，如有差价将在出票后多退少补',
    FreeCheckPriceInfo: chargeOf(world, TicketModel),
    CanUseBonusPoint: bonusPointsOf(world, member),
    BonusPointsCalculationRate: pointsRateOf(member),
    ...IsGrabOrder
      ? { IncrementInfos: grabPackages, GradDeadlines: grabDeadlines }
      : { InsuranceInfoList: insurancesOf(world, tickets), TopspeedTicketInfo: topspeedOfferOf(tickets[0]!), IsCanUseCoupon: true },
    ...isBusiness && { IsCanChangeTravel: false, IsNeedBookReason, IsDiyProject, SubjectList },
  }
}
