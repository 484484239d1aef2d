import { GetMyTravelStandard } from '../../../src/common/endpoints/member/travelStandard'
import { answer, ok } from '../../machinery/answer'
import { fareLimit } from '../flights/standard'
import { standards } from '../hotels/hotels'
import { carRules, mealRules, permitted } from './scenes'

const permission = (isPermitted?: boolean) => ({
  ...permitted(isPermitted),
  BookOverHandling: '需填写原因并审批',
  BookNotOverHandling: '无需审批',
  ChangeOverHandling: '需填写原因并审批',
  ChangeNotOverHandling: '无需审批',
  PermissionTypes: isPermitted ? [2] : [],
  PermissionTypeConfigInfos: ['无', '紧急预订', '代他人预订'].map((PermissionTypeDesc, PermissionType) => ({ PermissionType, PermissionTypeDesc })),
})

answer(GetMyTravelStandard, (_, { member }) => {
  const may = member.customer.PermittedBook
  const HotelCityInfos = Object.entries(standards.byCity)
    .map(([city, price], index) => ({ GroupName: city, CityList: [{ Id: index + 1, Name: city }], Desc: `￥${price}及以下/间夜` }))
  return ok({
    MyTravelStandardInfo: {
      MyHotelConfig: { ...permission(may.Hotel), HotelCostNorm: standards.atHome, HotelStarRateNorm: '不限星级', HotelCityInfos },
      MyInternationalHotelConfig: { ...permission(may.InternationalHotel), HotelCostNorm: standards.abroad, HotelStarRateNorm: '不限星级' },
      MyFlightConfig: { ...permission(may.Flight), PlaneBerthNormDesc: '经济舱', PlaneCostNormDesc: `￥${fareLimit}及以下` },
      MyInternationalFlightConfig: { ...permission(may.InternationalFlight), PlaneBerthNormDesc: '经济舱', PlaneCostNormDesc: '不限' },
      MyTrainConfig: { ...permission(may.Train), GTrainBerthNorm: '二等座', DTrainBerthNorm: '二等座', CTrainBerthNorm: '硬座、硬卧' },
      MyCarConfig: { ...permission(may.Car), LimitExpendDesc: '每月用车总额不超过¥3000', MyCarRuleConfigs: carRules(may) },
      MyWaimaiConfig: { ...permission(may.Waimai), MyWaimaiRuleConfigs: mealRules(may) },
    },
  })
})
