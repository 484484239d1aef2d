import { costSourceTypes } from '../../../src/common/endpoints/bills/costs'

const ordinary = {
  办公用品: 'Other',
  业务招待: 'Entertainment',
  市内交通: 'Taxi',
  快递邮寄: 'Postage',
  培训费: 'Other',
  团队建设: 'Welfare',
  其他: 'Other',
  住宿费: 'Hotel',
  火车票: 'Train',
  机票: 'Flight',
  长途汽车: 'Car',
  过路费: 'Toll',
  地铁公交: 'Subway',
  加油费: 'GasolineCoupon',
  网约车: 'DiDi',
  固定资产: 'Asset',
  员工餐费: 'Welfare',
  通讯费: 'Other',
  会议费: 'Other',
  停车费: 'Other',
  图书资料: 'Other',
}

/** Both modules offer the same ones. */
export const costCategories = [
  ...Object.entries(ordinary).map(([Name, ExplicitypeName]) => ({ Name, ExplicitypeName, SourceType: costSourceTypes.ordinary })),
  { Name: '餐补费', SourceType: costSourceTypes.subsidy },
  { Name: '里程补贴', SourceType: costSourceTypes.mileage },
].map((category, index) => ({ ExplicitypeName: '', ...category, Id: 601 + index, Type: 2 }))

export type CostCategory = typeof costCategories[number]
export type CategoryName = keyof typeof ordinary | '餐补费' | '里程补贴'
