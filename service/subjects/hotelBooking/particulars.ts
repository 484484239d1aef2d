/*
 * Turns a quote into what booking forms show: the room's particulars, the terms of changing and
 * paying, and the itemised bill of a stay abroad. Each function works from the quote alone and
 * changes nothing, so they can be called in any order. Which texts and amounts appear hangs on
 * `termsOf`, `isAbroad` and the supplier's coupons. Loading the module also registers the page to
 * which the notes for stays abroad link.
 */
import { type Availability, type BookingInfo, cardGuarantee, PriceDetailType } from '../../../src/common/endpoints/hotel/bookingTypes'
import type { FeeItem } from '../../../src/common/endpoints/orders/costs'
import { route } from '../../machinery/routes'
import { averagePriceOf } from '../hotels/abroadRates'
import type { Quote } from '../hotels/quotes'
import { rateInfoOf, roomFactsOf } from '../hotels/roomViews'
import { isAbroad, termsOf } from './cases'
import { paperOf } from './insurancePapers'
import { mostRoomsOf, supplierCouponsOf } from './offers'

/** What only the older forms show of a booking. */

const termsAbroad = '/agreement/hotel/abroad'
route('GET', termsAbroad, ({ html }) => html(paperOf('国际酒店预订条款', ['订单以酒店的确认为准。', '入住、离店及取消时间均为酒店当地时间。'])))

/**
 * One object for all quotes abroad. `particularsOf` spreads it without copying the lists inside,
 * so they must not be changed in place.
 */
const notesAbroad: BookingInfo = {
  IsNeedToSetCheckinCustomer: true,
  BookingNote: '入住人姓名须与护照上的英文姓名一致，每间房至少填写一位。',
  CheckInDesList: [
    { Name: '入住和离店', Desc: '<p>入住时间：<b>15:00</b>以后</p><p>离店时间：<b>12:00</b>以前</p>' },
    { Name: '入住证件', Desc: '<p>请出示护照和入住凭证，酒店可能收取押金。</p>' },
  ],
  ServiceTermsUrl: [{ Name: '《国际酒店预订条款》', URL: termsAbroad }],
}

/**
 * Fills the single room entry from the rate and the room's facts. Abroad, the confirmation text
 * gives way to a fixed half hour, and the notes are spread in last; a domestic quote spreads
 * `false`, which adds no field.
 */
export function particularsOf(quote: Quote): BookingInfo {
  const rate = rateInfoOf(quote)
  const { Name, BedType, WindowAndFloorPeoplesDesc } = roomFactsOf(quote)
  const { PolicyId, Person, IsInstantConfirmationDesc, IsCanUseSupplierCoupon, RuleInfos, ExtraBonusPointsAmount } = rate
  return {
    RoomPriceList: [{
      PolicyId,
      Person,
      RoomName: Name,
      Name,
      WindowAndFloorPeoplesDesc,
      Desc: [BedType, rate.BreakfastrDesc, rate.CancelDesc].join(' '),
      BreakTypeDesc: rate.BreakfastrDesc,
      IsInstantConfirmationDesc: isAbroad(quote) ? '30分钟内确认' : IsInstantConfirmationDesc,
      IsCanUseSupplierCoupon,
      MinCount: rate.MinAmount ?? 0,
      MaxCount: mostRoomsOf(quote),
    }],
    RuleInfos,
    ExtraBonusPointsAmount,
    ServicePrice: termsOf(quote).serviceFee ?? 0,
    ...isAbroad(quote) && notesAbroad,
  }
}

/**
 * A card guarantee outranks the other ways to pay: only without it does `isPaidThere` choose
 * between 2, at the hotel, and 1, online.
 */
export function bookingTermsOf(quote: Quote): Partial<Availability> {
  const { needsCard, isPaidThere } = termsOf(quote)
  const { CancelDesc, CancelRulePolicyDec, InstantConfirmationDec, IsInstantConfirmationDesc } = rateInfoOf(quote)
  return {
    ExpectedStoreDesc: '房间整晚保留',
    ChangeRule: CancelDesc,
    ChangeRuleDesc: CancelRulePolicyDec,
    InstantConfirmationDec: InstantConfirmationDec ?? IsInstantConfirmationDesc,
    InstantConfirmationPolicyDec: '订单以酒店的确认为准，结果将以短信通知。',
    ...needsCard
      ? { PayNode: cardGuarantee, PayTypeDec: '信用卡担保', PayTypePolicyDec: '房费到店支付；未入住时，酒店将从担保卡中扣款。' }
      : { PayNode: isPaidThere ? 2 : 1, PayTypeDec: isPaidThere ? '到店付款' : '在线付款', PayTypePolicyDec: '请在订单的支付时限内完成确认。' },
  }
}

/**
 * The sign stands before the currency mark: -30 gives "-¥30.00" and 1234.5 gives "¥1,234.50".
 */
const yuan = (amount: number) => `${amount < 0 ? '-' : ''}¥${Math.abs(amount).toLocaleString('en-US', { minimumFractionDigits: 2 })}`

/** The bill of a stay abroad. */
export function feeListOf(quote: Quote, rooms: number): FeeItem[] {
  const { price, nights, rate, has } = quote
  const roomNights = nights.length * rooms
  const coupons = supplierCouponsOf(quote, rooms)
  // Coupons come off one after another and the rest stops at zero: 100 less coupons of 80 and 50
  // goes to 20, then to 0.
  const total = coupons.reduce((rest, { Amount }) => Math.max(0, rest - Amount), price * roomNights)
  // Counted for each room and night, and kept out of `total`, since the guest pays it at the
  // hotel. At zero the whole entry is left out.
  const atHotel = (averagePriceOf(quote).propertyCollectFee ?? 0) * roomNights
  const lines = [
    { Name: `${nights.length}晚 × ${rooms}间（含税费）`, Value: yuan(price * roomNights) },
    ...coupons.map(({ Name, Amount }) => ({ Name, Value: yuan(-Amount) })),
  ]
  const levy = { Name: '当地税费', Value: yuan(atHotel), Description: '由酒店以当地货币收取，金额随汇率变动。' }
  // With one sum, the amount still shows but isn't broken down.
  const SubList = has('fees in one sum') ? [] : [levy]
  const breakfast = { Name: rateInfoOf(quote).BreakfastrDesc, Value: yuan(0), Description: '已含在房费中。' }
  return [
    { Type: PriceDetailType.total, Name: '总额', Value: yuan(total) },
    { Type: PriceDetailType.room, Name: '房费', Value: yuan(total), SubList: lines },
    ...rate.breakfasts ? [{ Type: PriceDetailType.pack, Name: '套餐', SubList: [breakfast] }] : [],
    ...atHotel ? [{ Type: PriceDetailType.additional, Name: '到店另付', Value: levy.Value, SubList }] : [],
  ]
}
