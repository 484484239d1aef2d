import type { Cabin, CabinServices } from '../../../src/common/endpoints/flight/cabins'
import { addOns, freeRefund, giftPack, guarantee, guaranteeTip, milesTip } from './products'
import { isConnecting, type Trip } from './timetable'

export interface Fare {
  /** Among the fares of its trip. */
  id: string
  code: string
  /** "经济舱" */
  name: string
  /** 1 economy, 2 business, 3 first */
  level: number
  /** Of the ticket, without taxes and services. */
  price: number
  /** In tenths of the full fare. */
  discount?: number
  seats: number
  /** "20KG" */
  luggage: string
  services?: CabinServices
  /** How the cabin list draws it. */
  shown?: Partial<Cabin>
  /** It is listed, but the airline turns it down. */
  obstacle?: { code: number, message: string }
  /** The airline does not answer for it. */
  isUnreachable?: boolean
}

const tags = (...names: string[]) => names.map((TagName, index) => ({ TagName, IconIndex: index + 1 }))

const withGift = {
  services: giftPack,
  shown: { IsRecommend: true, RecommendTitle: '商旅优选', FlightProductTag: 2, RecommendSpecialTags: giftPack.SpecialTags },
}

/** All that the oldest list can say of a cabin. */
const bargain: Partial<Cabin> = {
  SeatTagList: [{
    Name: '会员特价',
    ServiceItemList: [{ Message: '极速出票' }, { Message: '提供行程单' }],
    ServiceDescriptonList: [{ Message: '支付后10分钟内出票，行程单在起飞后寄出。' }],
  }],
  HasInsurance: true,
  CashBackPrice: 35,
  CouponAmount: 20,
}

/** Every way in which a cabin can be shown. */
function showcase(economy: (id: string, more: number, fields?: Partial<Fare>) => Fare): Fare[] {
  const fold = { ShowFormOfDisplay: 2, SeatGroupId: 'packs' }
  const tabs = { ShowFormOfDisplay: 4, SeatGroupId: 'refund', FlightProductTag: 1 }
  const others = { ShowFormOfDisplay: 5, SeatGroupId: 'others' }
  const tab = (id: string, SeatTabName: string, SalePrice: number) => economy(id, 120, {
    services: freeRefund(SeatTabName, SalePrice),
    shown: { ...tabs, IsFold: true, SeatTabName, BindSaleProductList: [{ ProductType: 400, SalePrice }], MinTGRuleDes: SeatTabName },
  })
  return [
    economy('V-gift', 0, withGift),
    economy('R-guarantee', 20, {
      services: guarantee,
      shown: {
        ShowFormOfDisplay: 7,
        FlightProductTag: 90,
        RecommendSpecialTags: tags('出票保障', '延误补偿'),
        ProductIntroduce: '提供全额电子发票',
        FlightSpecialTip: guaranteeTip,
      },
    }),
    economy('L-miles', 40, {
      shown: {
        ShowFormOfDisplay: 7,
        IsRecommend: true,
        RecommendTitle: '里程加倍',
        FlightProductTag: 3,
        RecommendSpecialTags: tags('里程加享', '额外赠送500里程'),
        FlightSpecialTip: milesTip,
      },
    }),
    economy('K-head', 60, { shown: fold }),
    economy('K', 60, { shown: { ...fold, IsFold: true, IsOrdinaryBook: 0, OrdinaryBook: '普通预订' } }),
    economy('K-gift', 60, {
      services: giftPack,
      shown: { ...fold, IsFold: true, IsOrdinaryBook: 1, PriceType: 2, ShowPrice: giftPack.YouXiangServiceInfo.SalePrice },
    }),
    economy('H-addOns', 90, { shown: { ShowFormOfDisplay: 6, BundledSaleProductList: addOns, ProductFeature: '可加购出行保障' } }),
    economy('E-head', 120, { shown: { ...tabs, ProductTitle: '行程有变也不怕' } }),
    tab('E-change', '免费改期', 30),
    tab('E-refund', '免费退改', 60),
    economy('B-head', 220, { shown: others }),
    economy('B', 260, { shown: { ...others, IsFold: true, IsIdentityCardLimit: true, IssueAirlineDesc: '由航空公司官方旗舰店出票' } }),
    economy('U', 220, { shown: { ...others, IsFold: true, ProductTip: '限18至60周岁旅客预订' } }),
    economy('W', 380, { name: '超级经济舱', luggage: '25KG', shown: { IsSuperCabin: true } }),
  ]
}

/** What is on sale on a trip. The full fare of a short flight is 1400. */
export function faresOf(trip: Trip): Fare[] {
  const full = Math.max(1400, trip.fare + 380)
  const fare = (id: string, name: string, level: number, price: number, fields?: Partial<Fare>): Fare =>
    ({ id, code: id[0]!, name, level, price, seats: 30, luggage: `${10 + 10 * level}KG`, ...fields })
  const economy = (id: string, more: number, fields?: Partial<Fare>) =>
    fare(id, '经济舱', 1, trip.fare + more, { discount: Math.round((trip.fare + more) / full * 100) / 10, ...fields })
  const turnedDown = (id: string, code: number, message: string) => economy(id, 10 * code, { obstacle: { code, message } })

  const plain = economy('V', 0, { shown: { NewLeftSeatTagList: [{ Text: '特惠' }], SeatTagList: [{ Name: '特价' }] } })
  const fullFare = economy('Y', full - trip.fare)
  const business = fare('C', '商务舱', 2, full * 2, { seats: 8 })
  if (isConnecting(trip)) return [plain, fullFare, business]

  switch (trip.flights[0].no) {
    case 'MU5101': return [{ ...plain, seats: 2 }, ...showcase(economy), fullFare, business, fare('F', '头等舱', 3, full * 3, { seats: 4 })]
    case 'MU5103': return [plain, fullFare]
    case 'NV2951': return [
      { ...plain, seats: 3, shown: { ...plain.shown, ...bargain } },
      economy('K-gift', 60, withGift),
      turnedDown('T', 3, '该舱位已售罄，请选择其他舱位'),
      fullFare,
      business,
      fare('F', '头等舱', 3, full * 3, { seats: 4 }),
    ]
    case 'NV2953': return [business]
    case 'CA1502': return [
      plain,
      turnedDown('Q', 1, '该航班已取消，请选择其他航班'),
      turnedDown('S', 2, '舱位价格已变动，请重新选择'),
      turnedDown('T', 3, '该舱位已售罄，请选择其他舱位'),
      economy('N', 40, { isUnreachable: true }),
      business,
    ]
    default: return [
      plain,
      economy('K-gift', 60, withGift),
      economy('M', 180, { shown: { NewMiddleSeatTagList: [{ Text: '企业协议价', Type: 1 }, { Text: '可累积里程', Type: 0 }] } }),
      fullFare,
      business,
    ]
  }
}
