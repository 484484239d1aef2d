import type { CabinServices } from '../../../src/common/endpoints/flight/cabins'
import { addOnPayTypes, type FlightInsurance } from '../../../src/common/endpoints/flight/orderFormTypes'
import { addOnsOf, type Offer } from '../flights/offers'

const insurance = (InsuranceId: number, InsuranceName: string, SalsePrice: number, ...rights: string[]): FlightInsurance => ({
  InsuranceId,
  InsuranceName,
  SalsePrice,
  InsuranceType: 2,
  PayType: addOnPayTypes.withTicket,
  RightsInfo: rights.join('\\n'),
  Description: `<p><b>保障内容</b></p><ul>${rights.map(right => `<li>${right}</li>`).join('')}</ul><p>退票时保险一并退保。</p>`,
})

/** A gift pack brings it along. */
export const accident = { ...insurance(61, '航空意外险', 30, '意外保障300万', '意外医疗2万'), InsuranceType: 1, InsuranceTag: '推荐' }
const delay = { ...insurance(62, '航班延误险', 19.9, '延误3小时赔200元', '备降赔100元'), PayType: addOnPayTypes.personal }
export const compulsory = { ...insurance(63, '航司综合险', 15, '意外保障50万'), IsMustBuy: true, MustBuyMsg: '该舱位须与航司综合险一同购买' }
const gift = { ...insurance(64, '出行赠险', 0, '意外保障10万'), Worth: 10, PayType: addOnPayTypes.free }
/** Offered once a private order has been created. */
export const baggage = insurance(65, '行李无忧险', 12, '行李丢失赔2000元', '延误赔300元')

const flightNoOf = ({ trip }: Offer) => trip.flights[0].no

export const insurancesOf = ([first]: Offer[]) => [accident, delay, ...first && flightNoOf(first) === 'CA1558' ? [compulsory, gift] : []]

/** On evening flights the airline gives another cabin in place of M, at the same price. */
export const substituteOf = ({ trip, cabin }: Offer) =>
  cabin.code === 'M' && trip.flights[0].departs.hour() >= 20 ? { code: 'Z', name: '经济舱(Z舱)' } : undefined

/** Yuan off for each traveller who flies there and back with one airline. */
export const discountOf = ([out, back]: Offer[]) => back && back.trip.flights[0].airline === out?.trip.flights[0].airline ? 20 : 0

/** What the cabin brings along; the add-ons chosen with it are sold as one service. */
export function servicesOf(offer: Offer, types?: number[]): CabinServices | undefined {
  const addOns = addOnsOf(offer, types)
  if (!addOns.length) return offer.cabin.services
  const Title = addOns.map(({ ProductName }) => ProductName).join('+')
  const TitleName = addOns.flatMap(({ SpecialTags = [] }) => SpecialTags.map(({ TagName }) => TagName)).join('\\n')
  const SalePrice = addOns.reduce((fen, addOn) => fen + Math.round(addOn.SalePrice * 100), 0) / 100
  return { ...offer.cabin.services, OtherServiceInfo: { Title, TitleName, Name: Title, SalePrice, PayType: addOnPayTypes.withTicket } }
}
