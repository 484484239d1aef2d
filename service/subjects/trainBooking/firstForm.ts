import type { DirectRequest, TrainOrderTerms } from '../../../src/common/endpoints/train/bookingTypes'
import { type FirstFormInfo, type FirstOrderTerms, perPassenger } from '../../../src/common/endpoints/train/firstForm'
import type { Member } from '../members/members'
import { attributionInfoOf, hasFinanceSystem } from '../orderForm/firstGeneration'
import type { PriceLine } from '../orders/record'
import { type FoundTicket, grabPackages } from '../trains/tickets'
import { topspeedTicket } from './cases'

/** An order of the first generation, in the words of the later ones. */
export type Submitted = TrainOrderTerms & { isFirstForm?: boolean }

/** The packages that the first generation sells, as its levels 1 to 3. */
const grabSpeeds = grabPackages.slice(0, 3)

/** Only the first generation's form can show a fee on top of the fare, so only it is charged one. */
const feeOf = (member: Member, { train }: FoundTicket) =>
  hasFinanceSystem(member) ? { ServiceModel: train.TrainNo.startsWith('G') ? perPassenger : 1, ServicePrice: 5 } : null

export function serviceLinesOf(member: Member, ticket: FoundTicket, request: Submitted): PriceLine[] {
  const fee = request.isFirstForm && !request.TrainGrabSubmitInfo && feeOf(member, ticket)
  if (!fee) return []
  const count = fee.ServiceModel === perPassenger ? request.BookPassengerList.length : 1
  return [{ kind: 'service', name: '预订服务费', price: fee.ServicePrice, count }]
}

const GrabSpeedLevelInfo = grabSpeeds.map(({ Title, Price }, place) => ({
  GrabSpeedLevel: place + 1,
  GrabSpeedLevelDesc: Title.slice(0, 2),
  FrequencyMsg: `${4 - place}秒/次`,
  UnitFee: Price,
  UnitFeeMsg: `${Price}/人`,
  Label: place === 1 ? '推荐' : '',
  IsSelected: place === 1,
}))

export const firstFormInfoOf = (member: Member, ticket: FoundTicket, { IsGrabOrder }: DirectRequest): FirstFormInfo => ({
  ...attributionInfoOf(member),
  Department: member.departments[0]?.DepartmentName,
  NeedTravelForm: member.customer.PermittedBook.NeedTravelForm,
  BookTypes: [{ Code: '0', Description: '正常预订' }],
  Tips: '卧铺的铺位由铁路随机分配，暂收下铺票价，出票后退还差价。',
  ...IsGrabOrder ? { GrabTicketInfo: { GrabSpeedLevelInfo } } : { ServicePriceModel: feeOf(member, ticket) },
})

/** On the slow trains the speed ticket comes without a description of its services. */
export const topspeedOfferOf = ({ train }: FoundTicket) => ({
  ...topspeedTicket,
  ProductDesc: `${topspeedTicket.ProductDesc}$高峰时段也无需排队$出票失败全额退还`,
  ...train.TrainNo.startsWith('K') && { TopspeedTicketDesc: [] },
})

/** These forms call every trip a business trip; a private one is known by being charged to nothing. */
export function fromFirstForm(order: DirectRequest & FirstOrderTerms): DirectRequest & Submitted {
  const { CostCenter: center, GrabSpeedLevel = 0, IsGrabOrder } = order
  const isCharged = center || order.CostCenterList || order.ExternalBusinessOrderIds.length
  const GrabbingId = grabSpeeds[GrabSpeedLevel - 1]?.ProductId ?? 0
  const noOthers = { DepDates: [], TrainIds: [], SeatCodes: [] }
  return {
    ...order,
    isFirstForm: true,
    IsTravelBussiness: isCharged ? order.IsTravelBussiness : 0,
    InsuranceIds: [],
    UsedCoupons: [],
    IsUseBonusPointsPay: false,
    ApprovalerInfos: null,
    SubjectName: order.SubjectName ?? '',
    IsCustomerPaid: !!order.IsCustomerPaid,
    CostCenter: center && { ...center, CostCenterId: Number(center.CostCenterId), CostCenterType: Number(center.CostCenterType) },
    BreakRuleMsg: order.BookPassengerList.find(({ OverReason }) => OverReason)?.OverReason || order.Reson,
    ChooseSeats: order.ChooseSeats?.map(({ line, type }) => ({ Line: line, Type: type })),
    IsAcceptNoSeat: !!order.IsAcceptNoSeat,
    TopspeedTicketId: order.TopspeedTicketId || undefined,
    TrainGrabSubmitInfo: IsGrabOrder ? { IsGrabOrder, GrabbingId, IsGrabbingSelfPay: false, GradDeadline: 2, ...noOthers } : undefined,
  }
}
