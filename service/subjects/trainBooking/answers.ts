import {
  Check12306Passenger,
  CheckTrainStandard,
  CheckTrainTransferStandard,
  CreateTrainOrder,
  CreateTrainTransferOrder,
  GetLastTrainOrderCustomer,
  GetTrainOrderSubmit,
  GetTrainOrderSubmitForCommonlyUsed,
  GetTrainTransferOrderSubmit,
} from '../../../src/common/endpoints/train/booking'
import type { CheckedTrain, RailCheck, StandardTerms, TicketHolder } from '../../../src/common/endpoints/train/bookingTypes'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { cities } from '../cities/cities'
import type { Member } from '../members/members'
import { attributionInfoOf } from '../orderForm/firstGeneration'
import { ownOrder } from '../orders/orders'
import { railOf, sendRailCode } from '../railAccounts/accounts'
import { cityOf } from '../trainOrders/tickets'
import { findTicket, findTrain } from '../trains/tickets'
import { transferTicketsOf } from '../trains/transfers'
import { asPassenger, selfOf } from '../travellers/travellers'
import { unverifiedPassenger } from './cases'
import { createTrainOrder } from './create'
import { firstFormInfoOf, fromFirstForm } from './firstForm'
import { agencyMode, obstacleTo, orderTrainOf, ownAccountMode, quoteTerms, seatOfferOf, trainGone } from './info'
import { lastTravellersOf, lastTripOf } from './lastTrip'
import { judgeTrains } from './standard'

answer(GetLastTrainOrderCustomer, ({ IsTravelBussiness }, { world, member }) =>
  okFields({ LastOrderCustomers: lastTravellersOf(world, member, IsTravelBussiness !== 0) }))

answer(GetTrainOrderSubmit, (params, { world, member }) => {
  const ticket = findTicket(world, params)
  if (!ticket) return refuse(trainGone)
  const obstacle = obstacleTo(ticket, params.IsGrabOrder)
  if (obstacle) return refuse(obstacle)
  const firstLeg = ownOrder(world, member, params.RepairOrderSerialNo ?? '', 'train')?.details.trains[0]
  return okFields({
    ...quoteTerms(world, member, [ticket], params),
    ...seatOfferOf(ticket),
    ...firstFormInfoOf(member, ticket, params),
    TrainInfo: orderTrainOf(ticket, params.IsGrabOrder),
    TrainInfoList: [],
    FirstTripTrainInfo: firstLeg && { DepCityName: cities.find(({ name }) => firstLeg.from.startsWith(name))?.name },
  })
})

/** A quick booking takes the train's first class of seats, bought in the way of the member's last ticket. */
answer(GetTrainOrderSubmitForCommonlyUsed, (params, { world, member }) => {
  const train = findTrain(world, params)
  if (!train) return refuse(trainGone)
  const ticket = { train, seat: train.trainSeatList[0]! }
  const TicketModel = lastTripOf(world, member)?.isOwnAccount ? ownAccountMode : agencyMode
  return okFields({
    ...quoteTerms(world, member, [ticket], { ...params, TicketModel }),
    ...seatOfferOf(ticket),
    TrainInfo: orderTrainOf(ticket),
    TrainInfoList: [],
    CommonlyUsedErrorMsg: ticket.seat.Seats ? '' : `当日${ticket.seat.Name}已售罄`,
  })
})

answer(GetTrainTransferOrderSubmit, (params, { world, member }) => {
  const [first, second] = params.TrainTransferList.map(leg => findTicket(world, leg))
  if (!first || !second) return refuse(trainGone)
  const obstacle = obstacleTo(first) ?? obstacleTo(second)
  if (obstacle) return refuse(obstacle)
  return okFields({
    ...quoteTerms(world, member, [first, second], params),
    ...attributionInfoOf(member),
    TrainInfoList: [first, second].map(ticket => ({ ...orderTrainOf(ticket), ...seatOfferOf(ticket) })),
    TransferTrainTicket: transferTicketsOf(world, first.train, second.train),
  })
})

function judge(world: World, member: Member, legs: CheckedTrain[], { BookPassengerList, TrainGrabSubmitInfo }: StandardTerms) {
  const travellers = BookPassengerList ?? [asPassenger(selfOf(world, member))]
  const { verdict: { priceRule: _, ...verdict }, excess, maySelfPay } = judgeTrains(world, member, legs, travellers, TrainGrabSubmitInfo)
  return okFields({
    ...verdict,
    ExceedPrice: excess,
    IsCanSelfPay: maySelfPay,
    BookOverIsNeedApprovalFlow: verdict.PassengerList.some(passenger => passenger.BookOverIsNeedApprovalFlow),
    BookNotOverIsNeedApprovalFlow: verdict.PassengerList.some(passenger => passenger.BookNotOverIsNeedApprovalFlow),
  })
}

answer(CheckTrainStandard, ({ RepairOrderSerialNo = '', ...params }, { world, member }) => {
  // Who books the missing leg of a trip names the station from which the whole trip sets out.
  const missingNo = ownOrder(world, member, RepairOrderSerialNo, 'train')?.details.otherTrip ?? ''
  const missing = ownOrder(world, member, missingNo, 'train')?.details.trains[0]
  return judge(world, member, [{ ...params, ...missing && { DepCode: cityOf(missing.from).code } }], params)
})
answer(CheckTrainTransferStandard, (params, { world, member }) => judge(world, member, params.TrainTransferList, params))

function railCheckOf(world: World, member: Member, { Id, Name }: TicketHolder): RailCheck {
  if (Name !== unverifiedPassenger || railOf(world, member).verifications) return { Id, CheckLevel: 0 }
  sendRailCode(world, member)
  return {
    Id,
    CheckLevel: 1,
    NewCheckResult: '手机号待核验',
    FormartDesc: `${Name}的手机号未通过12306核验，暂不能购票`,
    CheckCode: '482913',
    CheckCodeShowMessage: `请${Name}用本人手机发送短信482913至12306，完成后刷新乘客状态。`,
    IsNeedVerify: true,
  }
}

answer(Check12306Passenger, ({ SelectPassengers }, { world, member }) =>
  okFields({ PassengerListResp: { PassengerList: SelectPassengers.map(passenger => railCheckOf(world, member, passenger)) } }))

answer(CreateTrainOrder, (sent, { world, member }) => {
  const order = sent.InsuranceIds === null ? fromFirstForm(sent) : sent
  return createTrainOrder(world, member, order, [order])
})
answer(CreateTrainTransferOrder, (order, { world, member }) => createTrainOrder(world, member, order, order.TrainTransferList))
