import { expect, test } from 'vitest'
import { standardSections } from './standardSections'

const PermittedBook = true
const mine = {
  MyHotelConfig: {
    PermittedBook,
    HotelCostNorm: 400,
    HotelPeakTimeList: [{ Desc: '旺季￥500' }],
    HotelCityInfos: [{ GroupName: '一线', Desc: '￥600' }],
  },
  MyInternationalHotelConfig: { PermittedBookDesc: '否', HotelCostNorm: 900 },
  MyFlightConfig: { PermittedBook, PlaneBerthNormDesc: '经济舱' },
  MyTrainConfig: { PermittedBook, AdvancedIsEnable: true, BeforeDepartureMin: 30, AfterDepartureMin: 60, AdvancedDTrainBerthNorm: '一等座' },
}

test.each([
  [1, false, 2, '是否可用：全部城市：旺季￥500其它￥400及以下/间夜一线其它 ￥600'],
  [1, true, 2, '是否可用：否'],
  [5, false, 3, '是否可用：舱位：经济舱价格：'],
  [6, true, 3, '是否可用：高铁：动车：其他：高级配置：发车前30分钟，发车后60分钟内基础坐席已售罄；可订：动车（D）一等座；'],
])('product %i, abroad %s', (productType, isInternational, count, text) => {
  const sections = standardSections(mine, productType, isInternational)
  expect([sections.length, sections[0]!.lines.flat().join('')]).toEqual([count, text])
})
