import type { CarRule, WaimaiRule } from '../../../src/common/endpoints/member/travelStandard'
import type { PermittedBook } from '../members/people'

export const permitted = (isPermitted?: boolean) => ({ PermittedBook: !!isPermitted, PermittedBookDesc: isPermitted ? '可预订' : '不可预订' })

const limits = (single: number, daily: number) =>
  ({ SingleExpendLimitDesc: `单次限额¥${single}`, DailyExpendLimitDesc: `每日限额¥${daily}`, MonthlyExpendLimitDesc: '每月不限' })

/** In the order in which the enterprise has set them up, not by `UseType`. */
export const carRules = (may: PermittedBook): CarRule[] => [
  {
    ...permitted(may.CarWork),
    ...limits(100, 100),
    UseType: 2,
    UseTypeDesc: '加班用车',
    CarTypeLimitDesc: '经济型',
    IntraCityLimitDesc: '不可跨城',
    CarTimePeriodList: [{ Desc: '工作日 21:00-次日06:00' }, { Desc: '节假日 全天' }],
    CarFixedPositionList: [{ Desc: '公司周边1公里' }],
  },
  {
    ...permitted(may.Car),
    ...limits(200, 400),
    UseType: 1,
    UseTypeDesc: '差旅用车',
    CarTypeLimitDesc: '经济型、舒适型',
    IntraCityLimitDesc: '可跨城',
    DistanceLimitDesc: '单程80公里以内',
    CarCityRoleList: [{
      GroupName: '一线城市',
      CityList: ['北京', '上海', '广州', '深圳'].map((Name, index) => ({ Id: index + 1, Name })),
      DailyExpendLimit: 1,
      DailyExpend: 500,
      MonthlyExpendLimit: 0,
      MonthlyExpend: 9999,
      SingleExpendLimitDesc: '单次限额¥260',
    }],
  },
  { ...permitted(may.CarTemp), ...limits(80, 160), UseType: 3, UseTypeDesc: '临时用车', CarTypeLimitDesc: '经济型', IntraCityLimitDesc: '不可跨城' },
]

export const mealRules = (may: PermittedBook): WaimaiRule[] => [
  {
    ...permitted(may.WaimaiWork),
    ...limits(35, 70),
    UseType: 2,
    UseTypeDesc: '加班用餐',
    WaimaiTimePeriodList: [{ Desc: '工作日 19:00-22:00' }],
    WaimaiFixedPositionList: [{ Desc: '公司前台' }],
  },
  { ...permitted(may.Waimai), ...limits(50, 120), UseType: 1, UseTypeDesc: '差旅用餐' },
  { ...permitted(may.WaimaiOther), ...limits(40, 40), UseType: 3, UseTypeDesc: '其他用餐' },
]
