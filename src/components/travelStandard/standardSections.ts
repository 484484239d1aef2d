import type {
  FlightStandard,
  HotelStandard,
  MyTravelStandard,
  ProductStandard,
  TrainStandard,
} from '@/common/endpoints/member/travelStandard'
import { productTypeConfig } from '@/common/products'

/** Each value stands on a line of its own. */
type Line = [label: string, ...values: (string | undefined)[]]

const when = (isShown: unknown, line: Line) => isShown ? [line] : []
export const descriptions = (list?: { Desc: string }[]) => list?.map(({ Desc }) => Desc) ?? []

function hotelLines({ HotelPeakTimeList, HotelCostNorm, HotelStarRateNorm, HotelCityInfos }: HotelStandard): Line[] {
  const usual = `${HotelPeakTimeList?.length ? '其它' : ''}￥${HotelCostNorm ?? ''}及以下/间夜 ${HotelStarRateNorm ?? ''}`.trim()
  return [
    ['全部城市：', ...descriptions(HotelPeakTimeList), usual],
    ...(HotelCityInfos ?? []).map(({ GroupName, HotelCityPeakTimeList, Desc }): Line =>
      [GroupName, ...descriptions(HotelCityPeakTimeList), ...Desc ? [`其它 ${Desc}`] : []]),
  ]
}

const flightLines = ({ PlaneBerthNormDesc, PlaneCostNormDesc, LimitDiscountDesc }: FlightStandard): Line[] =>
  [['舱位：', PlaneBerthNormDesc], ['价格：', PlaneCostNormDesc], ...when(LimitDiscountDesc, ['折扣率：', LimitDiscountDesc])]

/** When better seats than the usual ones are allowed, and which. */
export function betterSeats(train: TrainStandard) {
  const better = [
    ['高铁（G/C）', train.AdvancedGTrainBerthNorm],
    ['动车（D）', train.AdvancedDTrainBerthNorm],
    ['其他 ', train.AdvancedCTrainBerthNorm],
  ].map(([kind, seats]) => seats ? `${kind}${seats}；` : '')
  const occasion = `发车前${train.BeforeDepartureMin ?? 0}分钟，发车后${train.AfterDepartureMin ?? 0}分钟内基础坐席已售罄；可订：`
  return { occasion, seats: better.join('') }
}

function trainLines(train: TrainStandard): Line[] {
  const { occasion, seats } = betterSeats(train)
  return [
    ['高铁：', train.GTrainBerthNorm],
    ['动车：', train.DTrainBerthNorm],
    ['其他：', train.CTrainBerthNorm],
    ...when(train.AdvancedIsEnable, ['高级配置：', occasion + seats]),
  ]
}

function sections<Own extends ProductStandard>(standard: Own | undefined, linesOf: (standard: Own) => Line[], hasChanges = true) {
  const handling = (over?: string, within?: string): Line[] => [['超标：', over], ['未超标：', within]]
  const permission: Line = ['是否可用：', standard?.PermittedBookDesc]
  return [
    { heading: '差旅标准', lines: [permission, ...standard?.PermittedBook ? linesOf(standard) : []] },
    { heading: '审批标准', lines: handling(standard?.BookOverHandling, standard?.BookNotOverHandling) },
    ...hasChanges ? [{ heading: '改签标准', lines: handling(standard?.ChangeOverHandling, standard?.ChangeNotOverHandling) }] : [],
  ]
}

export function standardSections(mine: MyTravelStandard, productType: number, isInternational = false) {
  switch (productType) {
    case productTypeConfig.hotel: return sections(isInternational ? mine.MyInternationalHotelConfig : mine.MyHotelConfig, hotelLines, false)
    case productTypeConfig.flight: return sections(isInternational ? mine.MyInternationalFlightConfig : mine.MyFlightConfig, flightLines)
    case productTypeConfig.train: return sections(mine.MyTrainConfig, trainLines)
    default: return []
  }
}
