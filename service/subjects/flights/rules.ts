import { type FlightFee, GetBaggageruleAndRefundModifyStipulate } from '../../../src/common/endpoints/flight/rules'
import { answer, okFields, refuse } from '../../machinery/answer'
import { rulesByLegOf, transferRulesOf } from '../flightOrders/rules'
import { feeSharesAbroad, findOfferAbroad } from '../flightsAbroad/offers'
import { bookedFlightsOf, findOffer, type Offer } from './offers'

/** Fees as shares of the ticket's price, by the time before departure. */
export const fees: [time: string, refund: number, change: number][] = [
  ['起飞前7天（含）以上', 0.1, 0.05],
  ['起飞前7天至48小时（含）', 0.2, 0.1],
  ['起飞前48小时至4小时（含）', 0.4, 0.3],
  ['起飞前4小时以内及起飞后', 0.6, 0.5],
]

export function feesOf(isInternational?: boolean): typeof fees {
  const { refund, change } = feeSharesAbroad
  return isInternational ? [['起飞前', refund, change], ['起飞后', 2 * refund, 2 * change]] : fees
}

/** Abroad, each airline has rules of its own. */
const askAirline: FlightFee[] = [{ Content: '', PriceDesc: '' }]

function rulesOfOffer(offer: Offer) {
  const { YouXiangServiceInfo, OtherServiceInfo } = offer.cabin.services ?? {}
  const product = OtherServiceInfo ?? YouXiangServiceInfo
  return {
    ProductTip: product && { ProductName: product.Title, ProductDetail: product.Description },
    ProducInformation: transferRulesOf(bookedFlightsOf(offer), offer.cabin.price),
  }
}

const closingNote = '退改费用以航空公司最终核算为准'

answer(GetBaggageruleAndRefundModifyStipulate, ({ MRQueryKey, IsInternational, ...named }, { world }) => {
  if (!MRQueryKey) return refuse('航班信息已失效，请重新查询')
  if (IsInternational) {
    return okFields({
      RefundAndModifyStipulate: { RefundInfoList: askAirline, ChangeInfoList: askAirline },
      SpecialRules: ['免费托运行李2件，每件不超过23公斤', '手提行李1件，不超过7公斤'],
      Tips: closingNote,
    })
  }
  const offer = findOffer(world, { PolicyId: MRQueryKey })
  const abroad = findOfferAbroad(world, { PolicyId: MRQueryKey })
  const cabin = offer?.cabin ?? (abroad && { price: abroad.fare, luggage: abroad.luggage })
  const { SeatPrice = 0, Luggage } = cabin ? { SeatPrice: cabin.price, Luggage: cabin.luggage } : named
  const price = (part: number) => `￥${Math.round(SeatPrice * part)}/人`
  const BaggageAllowanceList = [
    { DescText: `免费托运行李${Luggage || '20KG'}` },
    { DescText: '手提行李1件，不超过5公斤', SizeImgUrl: './static/hand-luggage.svg' },
  ]
  return okFields({
    RefundAndModifyStipulate: {
      RefundInfoList: feesOf(!!abroad).map(([Content, refund]) => ({ Content, PriceDesc: price(refund) })),
      ChangeInfoList: feesOf(!!abroad).map(([Content, , change]) => ({ Content, PriceDesc: price(change) })),
      Tips: closingNote,
      BaggageAllowanceList,
      ...offer ? rulesOfOffer(offer) : rulesByLegOf(world, MRQueryKey),
    },
    BaggageAllowanceList,
  })
})
