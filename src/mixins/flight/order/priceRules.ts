import type { CabinServices } from '@/common/endpoints/flight/cabins'
import { addOnPayTypes, type FlightInsurance } from '@/common/endpoints/flight/orderFormTypes'
import type { FeeGroup } from '@/common/endpoints/orderForm/types'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { includedInsuranceType } from '@/components/orderForm/extras/offers'

/** `lineType` of what is sold: for the only leg, for one of a round trip's, or for both. */
export const ways = { only: 0, out: 1, back: 2, both: 12 }
export const wayNames: Record<number, string> = { [ways.out]: '去程', [ways.back]: '返程', [ways.both]: '往返' }

export type OtherService = NonNullable<CabinServices['OtherServiceInfo']> & { lineType: number }

export interface PricedLeg {
  lineType: number
  /** Of one traveller. */
  fare: number
  taxes: number
  /** The premium service that it brings along. */
  premium?: CabinServices['YouXiangServiceInfo']
}

export interface Purchase {
  legs: PricedLeg[]
  travellers: number
  otherServices?: OtherService[]
  insurances?: FlightInsurance[]
  /** Off for each traveller. */
  roundTripDiscount?: number
}

export interface PriceLine {
  kind: 'ticket' | 'premium' | 'otherService' | 'insurance' | 'discount'
  name: string
  lineType: number
  price: number
  count: number
  /** On a business trip the traveller pays it himself. */
  isPersonal?: boolean
}

/** A leg's premium service brings this insurance along. */
export const isIncluded = ({ InsuranceType }: FlightInsurance, { premium }: Pick<PricedLeg, 'premium'>) =>
  !!premium && InsuranceType === includedInsuranceType

/** What an order is made of before coupon and points; nothing without travellers. */
export function flightPriceLines(purchase: Purchase): PriceLine[] {
  const { legs, travellers: count, otherServices = [], insurances = [], roundTripDiscount = 0 } = purchase
  if (!count) return []
  const line = (kind: PriceLine['kind'], name = '', lineType: number, price = 0, payType?: number): PriceLine =>
    ({ kind, name, lineType, price, count, isPersonal: payType === addOnPayTypes.personal })

  function insuranceLines(insurance: FlightInsurance, leg: PricedLeg) {
    const { InsuranceName, IsSelect, SalsePrice, PayType } = insurance
    if (isIncluded(insurance, leg)) return legs.length > 1 ? [line('insurance', InsuranceName, leg.lineType)] : []
    return IsSelect ? [line('insurance', InsuranceName, leg.lineType, SalsePrice, PayType)] : []
  }

  return [
    ...legs.flatMap(({ lineType, fare, taxes }) => [line('ticket', '成人机票', lineType, fare), line('ticket', '机建+燃油', lineType, taxes)]),
    ...legs.flatMap(({ lineType, premium }) =>
      premium ? [line('premium', premium.Title, lineType, premium.SalePrice, premium.PayType)] : []),
    ...otherServices
      .filter(({ PayType, SalePrice }) => PayType !== addOnPayTypes.free && SalePrice)
      .map(({ Name, lineType, SalePrice }) => line('otherService', Name, lineType, SalePrice)),
    ...insurances.flatMap(insurance => legs.flatMap(leg => insuranceLines(insurance, leg))),
    ...legs.length > 1 && roundTripDiscount > 0 ? [line('discount', '往返优惠', ways.only, roundTripDiscount)] : [],
  ]
}

export const withWay = ({ name, lineType }: PriceLine) => `${name}${wayNames[lineType] ? `(${wayNames[lineType]})` : ''}`

/** A discount counts against the rest. */
export const totalOf = (lines: PriceLine[]) =>
  sumYuan(...lines.map(({ kind, price, count }) => timesYuan(price, kind === 'discount' ? -count : count)))

export const personalMark = ({ isPersonal }: PriceLine, isBusiness: boolean) => isBusiness && isPersonal ? '(个人支付)' : ''

/** The lines as the newest price detail groups them. */
export function feeGroupsOf(lines: PriceLine[], isBusiness: boolean, coupon?: { name: string, price: number }): FeeGroup[] {
  const of = (...kinds: PriceLine['kind'][]) => lines.filter(({ kind }) => kinds.includes(kind))
  const shown = (line: PriceLine) => ({
    Title: `${withWay(line)}${personalMark(line, isBusiness)}`,
    Quantity: line.kind === 'ticket' ? `${line.count}人` : line.count,
    UnitPrice: line.kind === 'discount' ? -line.price : line.price,
  })
  return [
    { Title: '机票费用', TotalAmount: totalOf(of('ticket')), SubFeeLDetailist: of('ticket').map(shown) },
    { Title: '优质服务', TotalAmount: 0, SubFeeLDetailist: of('premium', 'otherService').map(shown) },
    { Title: '保险费用', TotalAmount: 0, SubFeeLDetailist: of('insurance').map(shown) },
    {
      Title: '优惠',
      TotalAmount: sumYuan(totalOf(of('discount')), -(coupon?.price ?? 0)),
      SubFeeLDetailist: [...of('discount').map(shown), ...coupon ? [{ Title: coupon.name, UnitPrice: -coupon.price }] : []],
    },
  ]
}
