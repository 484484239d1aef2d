import {
  abroadHotelGetAvailHotelBooking,
  couponRefused,
  GetAvailHotelBooking,
  GetBookingPageInfos,
  GetHotelLastOrderCustomerInfo,
  GetUpRoomInfo,
  SubmitHotelOrder,
  ValidateTravelStandard,
} from '../../../src/common/endpoints/hotel/booking'
import {
  type Availability,
  type AvailabilityParams,
  type BookingInfo,
  displayControl,
} from '../../../src/common/endpoints/hotel/bookingTypes'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { hotelWithId, nightsOf } from '../hotels/hotels'
import { cheapestOf, isOpen, objectionToRooms, type Quote, quotesOf, quoteWithId, roomNumberOf } from '../hotels/quotes'
import { rateInfoOf, roomFactsOf } from '../hotels/roomViews'
import type { Member } from '../members/members'
import { bonusPointsOf, pointsRateOf } from '../points/points'
import { selfOf } from '../travellers/travellers'
import { isAbroad, policyOf, termsOf, termsOfHotel } from './cases'
import { firstFormInfoOf, roomVerdictsOf } from './firstForm'
import {
  arrivalTimesOf,
  asLastGuest,
  couponOff,
  expiry,
  firmQuote,
  isRefusal,
  lastStaysOf,
  mostRoomsOf,
  stayAsked,
  supplierCouponsOf,
} from './offers'
import { bookingTermsOf, feeListOf, particularsOf } from './particulars'
import { judgeStay } from './standard'
import { submitOrder } from './submit'

/** Before his first stay it is the member himself. Whether he may still book for them is another question. */
const lastGuestsOf = (world: World, member: Member, isBusiness: boolean) =>
  (lastStaysOf(world, member).get(isBusiness)?.guests ?? [selfOf(world, member, isBusiness)]).map(asLastGuest)

answer(GetHotelLastOrderCustomerInfo, (params, { world, member }) =>
  ok({ LastOrderCustomers: lastGuestsOf(world, member, stayAsked(params).IsTravelBussiness !== 0) }))

function bookingInfoOf(world: World, member: Member, quote: Quote): BookingInfo {
  const { hotel, nights, isBusiness } = quote
  const { needsEmail, beds, gift, needsFlight } = termsOf(quote)
  const last = lastStaysOf(world, member).get(isBusiness)
  return {
    HotelName: hotel.name,
    City: { Id: hotel.town.id, Name: hotel.town.name },
    CityName: hotel.town.name,
    IsInternational: isAbroad(quote),
    CheckAmount: nights.length,
    LastBookContactName: member.person.name,
    LastBookContactPhone: last?.phone ?? member.person.phone,
    LastBookEmail: last?.email,
    LastOrderCustomers: lastGuestsOf(world, member, isBusiness),
    DisplayControl: [
      ...isAbroad(quote) ? [displayControl.latinNames] : [],
      ...needsEmail ? [displayControl.email] : [],
      ...beds ? [displayControl.bedChoice] : [],
    ],
    ...particularsOf(quote),
    ...firstFormInfoOf(member, quote),
    InsuranceInfo: { InsureInfos: rateInfoOf(quote).InsureInfos },
    HotelGiftPackageInfo: gift,
    ...needsFlight && { IsTieInSaleOfFlight: true, PackageOfPlaneNote: '本价格仅与机票一同销售，入住时请出示登机牌。' },
    IsCanUseCoupon: !isAbroad(quote),
    Coupons: supplierCouponsOf(quote),
    CanUseBonusPoint: bonusPointsOf(world, member),
    BonusPointCalculationRate: pointsRateOf(member),
    ...isBusiness && { IsCanSelfPaid: true, IsCanChangeTravel: false, ...policyOf(member) },
  }
}

answer(GetBookingPageInfos, ({ HotelId = 0, PolicyPriceInfo, IsUsuallyUsed, ...params }, { world, member }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('没有找到该酒店')
  const stay = stayAsked(params)
  const usual = () => cheapestOf(quotesOf(world, member, hotel, stay).filter(quote => !objectionToRooms(quote, 1)))
  const PolicyId = PolicyPriceInfo?.PolicyId ?? (IsUsuallyUsed ? usual()?.PolicyId : undefined)
  if (IsUsuallyUsed && !PolicyId) return ok({ HotelName: hotel.name })

  const quote = firmQuote(world, member, PolicyId, stay)
  if (isRefusal(quote)) return quote
  const { Name, BedType, ImageSrc } = roomFactsOf(quote)
  return ok({
    ...bookingInfoOf(world, member, quote),
    ...IsUsuallyUsed && { RoomPolicyInfo: { ...rateInfoOf(quote), RoomName: Name, BedType, Logo: ImageSrc } },
  })
})

/** From the plainest room to the one with a view, on the same terms. */
answer(GetUpRoomInfo, ({ PolicyId = '', ...params }, { world, member }) => {
  const stay = stayAsked(params)
  const own = quoteWithId(world, member, PolicyId, stay)
  // The better room is never sold with a refund.
  const better = own && roomNumberOf(own) === 1 && quoteWithId(world, member, `${own.hotel.id}-3-${own.rate.refunds ?? own.rate.key}`, stay)
  if (!better || !isOpen(better)) return ok()
  const { Name, ImageSrc } = roomFactsOf(better)
  return ok({ PolicyId: better.PolicyId, SalesPrice: better.price, RoomName: Name, ImageSrc, UpRoomTags: ['面积更大', '高层景观'] })
})

function availability(params: AvailabilityParams, { world, member }: { world: World, member: Member }) {
  const stay = stayAsked(params)
  const quote = firmQuote(world, member, params.PolicyId, stay)
  if (isRefusal(quote)) return quote
  const MaxCount = mostRoomsOf(quote)
  // Too few rooms for the rate's minimum is told by the count.
  const objection = objectionToRooms({ ...quote, left: quote.left && Infinity }, quote.rate.fewestRooms ?? 1)
  const refusal = expiry(quote) ?? (objection ? refuse(objection) : undefined)
  if (refusal) return refusal

  const [coupon] = params.UsedCoupons ?? []
  // Whether the order reaches a coupon's minimum is known only when it is submitted.
  const off = coupon && couponOff(world, member, quote, coupon.CouponId, Number.MAX_SAFE_INTEGER)
  if (off && 'refusal' in off) return refuse(off.refusal, couponRefused)

  return ok<Availability>({
    MaxCount,
    RemainingRoomCount: quote.left,
    SalesPrice: String(quote.price),
    ...isAbroad(quote) && { Inclusive: quote.price, FeeList: feeListOf(quote, Math.min(params.Quantity, MaxCount)) },
    ...bookingTermsOf(quote),
    SpecialOptionList: termsOf(quote).beds ?? [],
    LastArrivalDateTimeList: arrivalTimesOf(world, stay.ArrivalDate, params.LateArrivalTime),
  })
}
answer(GetAvailHotelBooking, availability)
answer(abroadHotelGetAvailHotelBooking, availability)

answer(ValidateTravelStandard, ({ HotelId = 0, CheckInDate = '', CheckOutDate = '', ...params }, { world, member }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('没有找到该酒店')
  const { verdict, excess, cashBack } = judgeStay(world, member, {
    hotel,
    price: params.SingalRoomPrice,
    nights: CheckOutDate ? nightsOf(CheckInDate, CheckOutDate).length : params.Days ?? 1,
    giftPrice: (params.HotelGiftPackageId && termsOfHotel(hotel.id).gift?.SalsePrice) || 0,
    residents: params.RoomResidentList.flatMap(({ ResidentInfos }) => ResidentInfos),
  })
  return ok({
    BookingConfigList: verdict.PassengerList.filter(({ CustomerId }) => CustomerId),
    RoomResidentOverList: roomVerdictsOf(params.RoomResidentList, verdict.PassengerList),
    BreakRuleList: verdict.BreakRuleList,
    BreakRuleReasonInfos: verdict.BreakRuleReasonInfos,
    IsUseZorvelApproval: verdict.IsUseZorvelApproval,
    ExcessAmount: excess,
    IsOver: verdict.BreakRuleList.length > 0,
    IsSupportPayForExcessAmount: true,
    PayTypeOptionsForExcessAmount: excess ? [1, 0] : null,
    CashBackInfo: cashBack,
  })
})

answer(SubmitHotelOrder, (request, { world, member }) => submitOrder(world, member, request))
