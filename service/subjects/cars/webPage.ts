import {
  type CarInsurance,
  type CarPriceParams,
  type CarPrices,
  QueryTripChangeReason,
} from '../../../src/common/endpoints/car/prices'
import { answer, ok } from '../../machinery/answer'
import { cameAsForm } from '../../machinery/forms'
import { cities } from '../cities/cities'

type Payer = Pick<CarPriceParams, 'PayerType' | 'TravelStandardType'> & { IsTravelBussiness?: number }

/** The older forms have no use type for a private ride, and the points page sends the payer of whatever ride came before. */
export const isPrivateOnWebPage = (ride: Payer) => cameAsForm(ride) && (ride.PayerType === 1 || ride.IsTravelBussiness === 0)
export const useTypeOf = (ride: Payer) => ({ TravelStandardType: isPrivateOnWebPage(ride) ? 100 : ride.TravelStandardType })

export const pointsOfYuan = (yuan: number) => Math.round(yuan * 10)
const cityWithoutCars = '西安'

export const insurance: Required<CarInsurance> = {
  InsuranceShowType: 2,
  ProductName: '乘车意外险',
  Price: 2,
  BonusPointsUseAmount: pointsOfYuan(2),
  Description: '<p><b>保障期间</b>：自上车起，至下车止。</p><ul><li>意外身故及伤残 50万元</li><li>意外医疗 2万元</li></ul>',
}
/** By the destination's name; anywhere else it is offered and not chosen. */
const showTypes = { 长风: 1, 会展: 3, 世博: 4, 五角场: 5 }
export const insuranceShowTypeTo = (name: string) => Object.entries(showTypes).find(([word]) => name.includes(word))?.[1] ?? 2

/** The enterprise pays no more than this for overtime, and the rider may not add to it. */
const overtimeLimit = 40

/** The web page reads a range for each offer, and -1 for "no limit". */
export function pricesForWebPage({ PriceList = [], ...quote }: CarPrices, ride: CarPriceParams): CarPrices {
  if (cities.some(({ id, name }) => `${id}` === ride.StartCityCode && name === cityWithoutCars)) return { PriceList: [] }
  const fixedLimit = quote.IsCanSelfPay ? undefined : quote.ExpendPrice || undefined
  const limit = ride.TravelStandardType === 2 && !isPrivateOnWebPage(ride) ? overtimeLimit : fixedLimit
  const types = PriceList.map((type) => {
    const CarPriceList = (type.CarPriceList ?? []).map(({ ShortName: Name, ...offer }) => {
      const CarMaxPrice = offer.ChargeType ? +(offer.CarPrice * 1.1).toFixed(1) : offer.CarPrice
      const IsCanSelected = offer.IsCanSelected && CarMaxPrice <= (limit ?? Infinity)
      const points = { BonusPointsUseAmount: pointsOfYuan(offer.CarPrice), MaxBonusPointsUseAmount: pointsOfYuan(CarMaxPrice) }
      return { ...offer, ...points, ShortName: '', Name, CarMaxPrice, IsCanSelected, IsSelected: offer.IsSelected && IsCanSelected }
    })
    const [low, high] = [Math.min(...CarPriceList.map(one => one.CarPrice)), Math.max(...CarPriceList.map(one => one.CarMaxPrice))]
    return { ...type, CarPriceList, IsLimit: type.IsCanSelected, PriceIntervalDesc: `${Math.floor(low)}~${Math.ceil(high)}` }
  })
  return {
    ...quote,
    PriceList: types.filter(type => type.CarPriceList.length),
    ExpendPrice: limit ?? (quote.ExpendPrice || -1),
    PriceUnenoughTips: limit ? '*预估价高于企业账户余额车型的品牌不能勾选' : undefined,
    CarInsurance: { ...insurance, InsuranceShowType: insuranceShowTypeTo(ride.EndAddress) },
  }
}

export const ChangeReasonList = [
  ...['客户临时变更行程', '航班或车次变动', '会议改期'].map((Reason, index) => ({ ReasonId: index + 1, Reason })),
  { ReasonId: 132, Reason: '其他原因', ReasonKey: 'OtherReason' },
]

answer(QueryTripChangeReason, () => ok({ ChangeReasonList }))
