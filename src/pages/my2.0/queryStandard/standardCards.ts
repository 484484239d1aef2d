import type {
  CarCityRole,
  CarRule,
  FlightStandard,
  HotelStandard,
  MyTravelStandard,
  ProductStandard,
  SceneRule,
  TrainStandard,
  WaimaiRule,
} from '@/common/endpoints/member/travelStandard'
import { productTypeConfig } from '@/common/products'
import { betterSeats, descriptions } from '@/components/travelStandard/standardSections'

interface Row {
  label: string
  /** The cities for which the lines hold. */
  cities?: string
  lines: string[]
}

interface StandardCard {
  title: string
  text?: string
  sections: { heading: string, rows: Row[] }[]
}

const row = (label: string, ...lines: (string | undefined)[]): Row => ({ label, lines: lines.map(line => line ?? '') })
const rowIf = (label: string, value?: string) => value ? [row(label, value)] : []
const listRow = (label: string, list?: { Desc: string }[]) => list?.length ? row(label, ...descriptions(list)) : row(label, '无')
const spaced = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ')
const groupRow = ({ GroupName, CityList }: CarCityRole, lines: string[]): Row =>
  ({ label: GroupName, cities: CityList?.map(({ Name }) => Name).join('、'), lines })

function hotelRows({ HotelPeakTimeList, HotelCostNorm, HotelStarRateNorm, HotelCityInfos }: HotelStandard) {
  const peakTimes = descriptions(HotelPeakTimeList)
  return [
    row('全部城市', ...peakTimes, spaced(peakTimes.length ? '其它' : '', `￥${HotelCostNorm ?? ''}及以下/间夜`, HotelStarRateNorm)),
    ...(HotelCityInfos ?? []).map(group => groupRow(group, [...descriptions(group.HotelCityPeakTimeList), spaced('其它', group.Desc)])),
  ]
}

const flightRows = (flight: FlightStandard) => [row('舱位', flight.PlaneBerthNormDesc), row('价格', flight.PlaneCostNormDesc)]

function trainRows(train: TrainStandard) {
  const { occasion, seats } = betterSeats(train)
  return [
    ...rowIf('高铁\n(G/C/S)', train.GTrainBerthNorm),
    ...rowIf('动车(D)', train.DTrainBerthNorm),
    ...rowIf('其他', train.CTrainBerthNorm),
    ...train.AdvancedIsEnable ? [row('高级配置', spaced(occasion, seats))] : [],
  ]
}

const costRow = (rule: SceneRule) => row('费用标准', spaced(rule.SingleExpendLimitDesc, rule.DailyExpendLimitDesc, rule.MonthlyExpendLimitDesc))
const limit = (name: string, isLimited?: number | string, amount = 0) => Number(isLimited) === 1 ? `${name}¥${amount}及以下` : `${name}无限制`

const carRows = (rule: CarRule) => [
  row('车型', rule.CarTypeLimitDesc),
  costRow(rule),
  row('同城限制', rule.IntraCityLimitDesc),
  listRow('时段限额', rule.CarTimePeriodList),
  rule.UseType === 1 ? row('距离限制', rule.DistanceLimitDesc || '无') : listRow('上车位置', rule.CarFixedPositionList),
  ...(rule.CarCityRoleList ?? []).map(role => groupRow(role, [spaced(
    limit('每日限额', role.DailyExpendLimit, role.DailyExpend),
    limit('每月限额', role.MonthlyExpendLimit, role.MonthlyExpend),
    role.SingleExpendLimitDesc,
  )])),
]

const mealRows = (rule: WaimaiRule) => [
  costRow(rule),
  ...rule.UseType === 2 ? [listRow('用餐时段', rule.WaimaiTimePeriodList)] : [],
  ...rule.UseType === 1 ? [] : [listRow('送餐地址', rule.WaimaiFixedPositionList)],
]

const handling = (heading: string, over?: string, within?: string) => ({ heading, rows: [row('超标', over), row('未超标', within)] })

/** The limits, and how bookings are approved. */
const usualSections = (own: ProductStandard, rows: Row[], approval = own) => [
  { heading: '差旅标准', rows: [row('是否可用', own.PermittedBookDesc), ...own.PermittedBook ? rows : []] },
  handling('审批标准', approval.BookOverHandling, approval.BookNotOverHandling),
]

function authorisations({ PermissionTypes, PermissionTypeConfigInfos }: ProductStandard) {
  const all = PermissionTypeConfigInfos ?? []
  const isHeld = (type: number) => [1, 2].includes(type) && PermissionTypes?.map(Number).includes(type)
  const rows = all
    .filter(({ PermissionType }) => Number(PermissionType) !== 0)
    .map(({ PermissionType, PermissionTypeDesc = '' }) => row(PermissionTypeDesc, isHeld(Number(PermissionType)) ? '允许' : ''))
  return all.length > 1 ? [{ heading: '预订特殊授权', rows }] : []
}

function productCard<Own extends ProductStandard>(title: string, given: Own | undefined, rowsOf: (own: Own) => Row[], hasChanges = false) {
  const own = given ?? {} as Own
  const changes = hasChanges ? [handling('改签标准', own.ChangeOverHandling, own.ChangeNotOverHandling)] : []
  return { title, sections: [...usualSections(own, rowsOf(own)), ...changes, ...authorisations(own)] }
}

function sceneCards<Rule extends SceneRule>(config: ProductStandard | undefined, rules: Rule[] | undefined, rowsOf: (rule: Rule) => Row[]) {
  return [...rules ?? []]
    .sort((one, other) => one.UseType - other.UseType)
    .map(rule => ({ title: rule.UseTypeDesc ?? '', sections: usualSections(rule, rowsOf(rule), config) }))
}

export function standardCards(mine: MyTravelStandard, productType: number): StandardCard[] {
  const { MyCarConfig, MyWaimaiConfig } = mine
  switch (productType) {
    case productTypeConfig.hotel:
      return [productCard('国内酒店', mine.MyHotelConfig, hotelRows), productCard('国际酒店', mine.MyInternationalHotelConfig, hotelRows)]
    case productTypeConfig.flight:
      return [
        productCard('国内机票', mine.MyFlightConfig, flight => [...flightRows(flight), ...rowIf('折扣率', flight.LimitDiscountDesc)], true),
        productCard('国际机票', mine.MyInternationalFlightConfig, flightRows),
      ]
    case productTypeConfig.train:
      return [productCard('火车票', mine.MyTrainConfig, trainRows, true)]
    case productTypeConfig.car:
      return [
        { title: '每月总额限制', text: MyCarConfig?.LimitExpendDesc, sections: [] },
        ...sceneCards(MyCarConfig, MyCarConfig?.MyCarRuleConfigs, carRows),
      ]
    case productTypeConfig.takeout:
      return sceneCards(MyWaimaiConfig, MyWaimaiConfig?.MyWaimaiRuleConfigs, mealRows)
    default:
      return []
  }
}
