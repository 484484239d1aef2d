import dayjs from 'dayjs'
import type { HotelOrderPrice } from '../../../src/common/endpoints/hotel/order'
import type { Benefit, HotelOrderData, HotelOrderInfo } from '../../../src/common/endpoints/hotel/orderDetail'
import type { FeeItem } from '../../../src/common/endpoints/orders/costs'
import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { type Hotel, pictureOf, positionOf } from '../hotels/hotels'
import { companyShareOf, type Order, type PriceLine, sumOf, totalOf } from '../orders/record'
import { dataOf, fieldsOf, priceGroupsOf, timeText } from '../orders/views'
import { confirmationNosOf, lastDayOf, payNodeOf, type Stay } from './product'

type HotelOrder = Order<'hotel'>

const dayText = (day: string) => dayjs(day).format('MM月DD日')
const phoneOf = ({ id }: Hotel) => `400-820-${String(id).slice(-4)}`
const cancelRuleOf = ({ freeCancelUntil }: Stay) => freeCancelUntil ? `${freeCancelUntil.format('MM月DD日HH:mm')}前免费取消` : '不可取消'
const isInstant = ({ isOnRequest, mayTakeTime }: Stay) => !isOnRequest && !mayTakeTime
const waitingSince = ({ state, since }: HotelOrder) => state === 'paid' ? timeText(since) : undefined

const benefitsOf = ({ benefits = [] }: Stay) => benefits.map(({ name, text, isPrivilege, warning }): Benefit =>
  ({ Head: name, IsSpecialRule: !!isPrivilege, ruleInfoDetails: [{ Content: [text] }], WarnInfo: warning }))

const roomsOf = ({ details, travellers }: HotelOrder) => details.rooms.map(({ leavesOn }, index) => {
  const names = travellers.filter(({ room = 1 }) => room === index + 1).map(({ name }) => name)
  return { RoomIndex: index + 1, count: names.length, names: names.join('、') + (leavesOn ? `（${dayText(leavesOn)}提前离店）` : '') }
})

/** The fee lists of hotels know no refund of their own: it stands among the rooms. */
const withRefundsAsRooms = (order: HotelOrder) =>
  ({ ...order, lines: order.lines.map((line): PriceLine => line.kind === 'refund' ? { ...line, kind: 'room' } : line) })

function feeListOf(order: HotelOrder): FeeItem[] {
  const yuan = (lines: PriceLine[]) => `¥${sumOf(lines)}`
  const item = (Type: number, Name: string, kinds: PriceLine['kind'][], Description?: string) => {
    const lines = order.lines.filter(({ kind }) => kinds.includes(kind))
    const SubList = lines.map(line =>
      ({ Name: line.nights ? `${line.name} ${line.count}间${line.nights}晚` : line.name, Value: yuan([line]) }))
    return lines.length ? [{ Type, Name, Value: yuan(lines), Description, SubList }] : []
  }
  return [
    { Type: 10, Name: '总额', Value: `¥${totalOf(order)}` },
    ...item(20, '房费', ['room', 'refund']),
    ...item(40, '增值服务', ['pack', 'insurance'], '随订单一并支付'),
    ...item(80, '优惠', ['coupon', 'points'], '已从在线支付的金额中扣除'),
  ]
}

export function hotelPriceOf(order: HotelOrder): HotelOrderPrice {
  const [company, own] = [companyShareOf(order), order.selfPaid]
  return {
    PriceTypeList: priceGroupsOf(withRefundsAsRooms(order)).map(({ type, title, lines, sum }) => ({
      OrderPriceType: type,
      OrderPriceTypeName: title,
      Name: title,
      Price: ['￥', String(sum)],
      List: lines.map(line => ({
        Name: line.name,
        Rule: line.nights ? `${line.count}间${line.nights}晚` : undefined,
        Price: [line.points ? '' : '￥', String(sumOf([line]))],
        RoomAmount: line.count,
        RoomNight: line.nights ?? 1,
        RoomPrice: line.price,
        PointsUse: line.points,
      })),
    })),
    TotalPrice: ['订单金额', '￥', String(totalOf(order))],
    SharePayInfo: { CompanyPaidAmount: company, PersonalPaidAmount: own },
    SharePaymentInfos: own ? [`企业支付&yen;${company}`, `个人支付&yen;${own}`] : [],
    IsInternational: order.isInternational,
    FeeList: order.isInternational ? feeListOf(order) : [],
  }
}

const checkInNotices = [
  { Name: '入住与退房', Desc: '<p>入住时间 <b>14:00</b> 以后，退房时间 <b>12:00</b> 以前。</p>' },
  { Name: '证件与押金', Desc: '<p>请出示护照与酒店入住单。酒店可能收取押金及当地城市税。</p>' },
]

/** For the older details, the voucher and the approver. */
export function hotelOrderInfoOf(world: World, order: HotelOrder, buttons: OrderButton[]): HotelOrderInfo {
  const { details, isInternational, no } = order
  const { hotel, checkIn, insurance } = details
  const checkOut = lastDayOf(details)
  return {
    ...fieldsOf(world, order, buttons),
    HotelId: hotel.id,
    Price: ['订单金额', '￥', String(totalOf(order))],
    BasicInfo: {
      HotelId: hotel.id,
      HotelName: hotel.name,
      HotelNameEn: hotel.englishName,
      HotelAddress: hotel.address,
      HotelPhone: phoneOf(hotel),
      Geo: positionOf(world, hotel).Geo,
      IsInternational: isInternational,
      CheckInDate: checkIn,
      CheckOutDate: checkOut,
      CheckinDateDesc: weekday(checkIn),
      CheckoutDateDesc: weekday(checkOut),
      Check: `${dayText(checkIn)}入住 ${dayText(checkOut)}离店 共${dayjs(checkOut).diff(checkIn, 'day')}晚`,
      PriceList: [{ Name: details.roomName, Amount: details.rooms.length, Desc: `${details.breakfast} ${cancelRuleOf(details)}` }],
      WindowAndFloorPeoplesDesc: ` ${details.bed} 有窗 ${details.breakfast} `,
    },
    hotelOrderRooms: roomsOf(order).map(({ RoomIndex, names, count }) =>
      ({ RoomIndex, ResidentName: names, ResidentCount: count, OverReason: order.business?.overStandard?.reason })),
    ResidentList: order.travellers.map(({ name }) => name),
    BookInfo: [order.booker.person.name, order.contact.phone],
    OtherInfo: [no, timeText(order.createdAt)],
    PayNode: payNodeOf(order),
    RuleInfos: benefitsOf(details),
    BedGroupName: details.bedWish,
    FlightInfo: details.ticket,
    HotelConfirmInfo: confirmationNosOf(order).join(','),
    InstantConfirmationDesc: isInstant(details) ? '' : '30分钟内确认',
    BeginTimeOfWaitingToConfirm: waitingSince(order),
    CancelRuleDec: cancelRuleOf(details),
    CancelRulePolicyDec: details.freeCancelUntil ? '逾期取消需酒店同意，否则将收取房费。' : '订单确认后不可取消或变更，未入住将收取全部房费。',
    InstantConfirmationDec: isInstant(details) ? '立即确认' : '30分钟内确认',
    InstantConfirmationPolicyDec: isInstant(details) ? '支付后即可入住，无需等待。' : '支付后由酒店确认，结果将以短信告知。',
    IsShowInvoiceDetail: !isInternational,
    InvoiceDetailInfo: details.invoice && { InvoiceTitle: details.invoice.title, InvoiceTaxNum: details.invoice.taxNo },
    HotelInsuranceInfo: insurance && { Name: '酒店取消险', Number: 1 },
    ...isInternational && {
      FeeList: feeListOf(order),
      DisplayCheckinVoucher: ['paid', 'confirmed', 'done'].includes(order.state),
      CheckinDateNote: '均为酒店当地时间',
      CheckInDesList: checkInNotices,
    },
  }
}

export function hotelOrderDataOf(world: World, order: HotelOrder, buttons: OrderButton[], IsUsuallyUsed: boolean): HotelOrderData {
  const { details } = order
  const { hotel, checkIn } = details
  const checkOut = lastDayOf(details)
  const { Geo, AMapGeo } = positionOf(world, hotel)
  return {
    ...dataOf(order, buttons),
    IsShowCutdownTimer: order.state === 'toPay',
    CurrentSysteTime: timeText(world.clock.now()),
    IsTravelBusinessOrder: !!order.business,
    OrderPayNodeType: payNodeOf(order),
    HotelInfo: {
      HotelId: hotel.id,
      HotelName: hotel.name,
      IsInternational: order.isInternational,
      Address: hotel.address,
      HotelPhoneNum: phoneOf(hotel),
      Geo,
      AMapGeo: AMapGeo && { ...AMapGeo, Name: hotel.name },
      CityId: String(hotel.town.id),
      CityCode: String(hotel.town.id),
      CityName: hotel.town.name,
      Logo: pictureOf(hotel),
      IsUsuallyUsed,
    },
    RoomCount: details.rooms.length,
    CheckinDate: checkIn,
    CheckoutDate: checkOut,
    CheckinWeekDay: weekday(checkIn),
    CheckoutWeekDay: weekday(checkOut),
    RoomPolicyInfo: {
      RoomTypeName: details.roomName,
      BedType: details.bed,
      Window: '有窗',
      Breakfast: details.breakfast,
      CancelRuleDesc: cancelRuleOf(details),
      ConfirmDesc: isInstant(details) ? '立即确认' : '30分钟内确认',
      BenefitsList: benefitsOf(details),
    },
    CustomerInfoList: roomsOf(order).map(({ RoomIndex, names }) => ({ RoomIndex, Name: names })),
    BookDatetime: timeText(order.createdAt),
    HotelConfirmNo: confirmationNosOf(order).join(','),
    HotelCancellationNo: order.state === 'cancelled' && order.payment ? `CX${order.no.slice(-6)}` : '',
    BeginTimeOfWaitingToConfirm: waitingSince(order),
  }
}
