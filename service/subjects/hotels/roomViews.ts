/*
 * Turns quotes into the fields that the app shows for rooms and rates. `roomInfoOf` is the entry
 * for the room lists: it joins the facts of the room, the price of its cheapest quote and a
 * description of each quote, by default from `rateInfoOf`. That one takes its cancellation fields
 * from `cancelTermsOf` and adds the member's extras last. Nothing is kept between calls; all
 * variation comes from the quote, its rate and the cases that `quote.has` switches on.
 */
import type { InsureInfo, PolicyProduct, RateInfo, RoomFacts, RoomInfo, RuleInfo } from '../../../src/common/endpoints/hotel/rooms'
import { isGroupBrand } from './brands'
import type { Hotel, Room } from './hotels'
import { cheapestOf, type Quote, roomNumberOf } from './quotes'
import { hotelGroupSupplier, pointsForYuan } from './search'

/** How rooms and their rates are told to the app. */

const beds = { 大床: '1张1.8米大床', 双床: '2张1.2米单人床', 多床: '3张1.2米单人床' }
/**
 * Replaces the supplier that follows from the brand as soon as a rate has a member coupon.
 */
const memberSupplier = 10
const usualSupplier = 2

/** A family room has not been photographed yet. */
export const roomPicturesOf = (hotel: Hotel, room: Room) => room.bed === '多床' || hotel.isUnseen
  ? []
  : [1, 2, 3].map(view => `/images/hotels/${hotel.id}/room${roomNumberOf({ hotel, room })}-${view}.svg`)

/**
 * The id joins hotel and room number: room 3 of hotel 12 becomes 123, which stays unique while
 * room numbers have one digit. The area grows with stars and price factor: four stars at factor 1
 * give 14 + 16 = 30㎡. Room 2 lies on floors 4 to 8.
 */
export function roomFactsOf({ hotel, room, bed, isBusiness }: Quote): RoomFacts {
  const number = roomNumberOf({ hotel, room })
  return {
    Id: hotel.id * 10 + number,
    Name: room.name,
    BedType: bed,
    ImageSrc: hotel.isUnseen ? '' : `/images/hotels/${hotel.id}/room${number}-1.svg`,
    RoomImageUrls: roomPicturesOf(hotel, room),
    BedAndAreaDesc: `${beds[room.bed]} ${Math.round((14 + hotel.stars * 4) * room.price)}㎡`,
    WindowAndFloorPeoplesDesc: `有窗 ${number * 2}-${number * 2 + 4}层 可住${room.people}人`,
    IsFilterRoom: isBusiness && !!room.isBarred,
  }
}

const insurance: InsureInfo = {
  InsureDesc: '因故取消订单，可减少90%退订损失',
  ProductDetails: [{ ProductName: '酒店取消险', ProductDesc: '入住前因故取消订单，赔付酒店扣除的房费', PayFor: '90%' }],
  InsureNotes: ['保险随订单赠送，酒店确认订单后生效。', '入住人须使用护照以外的有效证件。', '订单取消后，可在订单详情中申请理赔。'],
}

/**
 * Used twice by `rateInfoOf`: in full among the rules, and by `Head` alone as tags of the hotel.
 */
const memberRights: RuleInfo[] = [
  { IsSpecialRule: true, Head: '延迟退房', ruleInfoDetails: [{ Content: ['最晚可延迟至14:00退房。'] }], WarnInfo: '请在办理入住时告知前台' },
  { IsSpecialRule: true, Head: '欢迎水果', ruleInfoDetails: [{ Content: ['入住当天赠送时令水果一份。', '每间房限一份。'] }] },
]

/**
 * The texts are in plain quotes on purpose of their form: `${amount}` and the like stay in them
 * literally, and each needs a value of the same name beside `Temp`. As template literals they
 * would be filled in here instead.
 */
const refundOf = ({ price }: Quote): PolicyProduct => ({
  ProductTag: '退订无忧',
  ProductTagTips: {
    Title: '行程有变，房费全退',
    MaxSaveMoney: '最高可退￥',
    Content: [
      { Title: '随时退订', Content: { Temp: '入住前随时取消，每间每晚退还<b>房费</b>${amount}元', amount: price } },
      { Title: '提前离店', Content: { Temp: '未入住的间夜退还${share}，${days}个工作日内到账', share: '100%', days: 3 } },
    ],
  },
})

/**
 * The order of the checks decides. A rate with a refund comes first, whatever its deadline or
 * special cases, and is the only one with `CancelRule` 1. The check for a missing deadline must
 * precede the texts below it, which have `until` in them.
 */
function cancelTermsOf(quote: Quote): Partial<RateInfo> {
  const until = quote.freeCancelUntil?.format('M月D日HH:mm')
  if (quote.rate.refunds) return { CancelRule: 1, CancelDesc: '随时退订', PolicyProduct: refundOf(quote), IsHighlightCancelDescTag: true }
  // Leaves out `CancelDesc`, so the rule about cancellation in `rateInfoOf` falls back to an empty
  // text.
  if (quote.has('without cancellation terms')) return { CancelRule: 2 }
  if (!until) return { CancelRule: 2, CancelDesc: '不可取消', CancelRulePolicyDec: '订单确认后不可取消或变更，未入住将收取全部房费。' }
  if (quote.has('cancelled in steps')) {
    return {
      CancelRule: 2,
      CancelDesc: '阶梯取消',
      CancelRulePolicyDec: `${until}前取消免费；此后至入住当日24:00取消，收取首晚房费的50%；逾期取消或未入住，收取全部房费。`,
    }
  }
  return {
    CancelRule: 2,
    CancelDesc: `${until}前免费取消`,
    CancelRulePolicyDec: `${until}前可免费取消或变更，此后取消将收取全部房费。以酒店当地时间为准。`,
    IsHighlightCancelDescTag: true,
  }
}

/**
 * Collects the fields for one quote. Prices come ready from the quote; the rate decides on texts,
 * tags and limits. `SaveMoneyPrice` stops at 0 when more is paid than the standard, and is 0
 * without one.
 */
export function rateInfoOf(quote: Quote): RateInfo {
  const { hotel, room, rate, PolicyId, price, saved, reduction, paid, standard } = quote
  const { memberCoupon = 0 } = rate
  // The number of breakfasts is the index here, so a rate with more than two needs a further text.
  const breakfast = quote.has('without a word of breakfast') ? '' : ['无早餐', '含单早', '含双早'][rate.breakfasts]!
  const terms = cancelTermsOf(quote)
  // Later spreads win, so the member's block must stay last to replace `SupplierType` and
  // `IsShowLogo`; with a coupon of 0 it adds nothing. The breakfast joins the name unless it is
  // the name: '标准价' becomes '标准价·无早餐', but '含双早' stays as it is. `OrginalPolicyId` swaps the
  // rate's key inside `PolicyId` for that of the rate it refunds, such as 'refund' for 'plain'.
  return {
    PolicyId,
    PolicyName: breakfast && rate.name !== breakfast ? `${rate.name}·${breakfast}` : rate.name,
    SalesPrice: price,
    DiscountsPrice: reduction + memberCoupon,
    MakeDiscountsPrice: 0,
    IsShowSpecialPrice: paid < price,
    CouponServiceDesc: reduction ? '企业立减' : '',
    BonusPointsUseAmount: paid * pointsForYuan,
    CheckInTag: '14:00后入住',
    FeelRefundTag: quote.freeCancelUntil ? '免费取消' : '',
    GroupCouponPrice: reduction,
    SaveMoney: saved ? `省￥${saved}` : '',
    SaveMoneyPrice: Math.max(0, (standard ?? 0) - paid),
    TravelStandardCashBackPrice: quote.bonus,
    RemainingRoomCount: quote.left,
    MinAmount: rate.fewestRooms,
    MaxAmount: rate.mostRooms,
    Person: room.people,
    IsCanBookable: !rate.closedBecause,
    NoBookableText: rate.closedBecause,
    OrginalPolicyId: rate.refunds && PolicyId.replace(rate.key, quote.has('refund for its breakfast') ? 'breakfast' : rate.refunds),
    ...terms,
    BreakfastrDesc: breakfast,
    InsureInfos: rate.isInsured ? [insurance] : [],
    RuleInfos: [{ Head: '取消规则', ruleInfoDetails: [{ Content: [terms.CancelDesc ?? ''] }] }, ...memberCoupon ? memberRights : []],
    PriceTag: rate.isAgreement ? '协议价' : memberCoupon ? '会员价' : '',
    ...rate.breakfasts ? { InstantConfirmationDec: '立即确认' } : { IsInstantConfirmationDesc: '30分钟内确认' },
    TicketType: rate.isAgreement ? '增值税专票' : '',
    AdvanceTag: rate.mostRooms ? rate.name : '',
    PolicyTags: rate.fewestRooms ? [`至少${rate.fewestRooms}间`] : [],
    SupplierType: isGroupBrand(hotel.brand) ? hotelGroupSupplier : usualSupplier,
    IsShowLogo: isGroupBrand(hotel.brand),
    ExtendInfo: `supplier:${PolicyId}`,
    ...memberCoupon && {
      SupplierType: memberSupplier,
      IsShowLogo: true,
      IsCanUseSupplierCoupon: true,
      NormalCoupons: [{ CouponDesc: '会员券', CouponAmount: memberCoupon, Remark: '预订时自动抵扣' }],
      HotelSpecialTags: memberRights.map(({ Head }) => Head),
      GiveCoupons: [{ CouponDesc: '用车券', Count: 1 }],
      BonusPointsAmount: 50,
      ExtraBonusPointsAmount: 20,
    },
  }
}

/** From the quotes of one room; there is at least one. */
export function roomInfoOf(quotes: Quote[], describe = rateInfoOf): RoomInfo {
  // The price on the room is that of its cheapest quote, or of the first if `cheapestOf` finds
  // none. It is read through `rateInfoOf` even when the list itself is described by another
  // function.
  const { PolicyId, SalesPrice, DiscountsPrice, IsShowSpecialPrice, BonusPointsUseAmount } = rateInfoOf(cheapestOf(quotes) ?? quotes[0]!)
  const price = { PolicyId, SalesPrice, DiscountsPrice, IsShowSpecialPrice, BonusPointsUseAmount }
  // The facts come from the first quote, which can stand for all as they share one room.
  return { ...roomFactsOf(quotes[0]!), ...price, ShowPolicyCount: 3, PolicyInfos: quotes.map(describe) }
}
