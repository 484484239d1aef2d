import type { AddOn, CabinServices, SpecialTip } from '../../../src/common/endpoints/flight/cabins'

const tags = (...names: string[]) => names.map(TagName => ({ TagName }))

const Gifts = [
  { Name: '接送机券', WorthPrice: 50, TextList: ['预订接送机时立减'], Description: '出票后发放，30天内有效。' },
  { Name: '机场休息室券', WorthPrice: 88, TextList: ['起飞前3小时内可用'], Description: '限乘机人本人使用，退票后失效。' },
]

export const giftPack = {
  YouXiangServiceInfo: {
    ProductId: 501,
    Title: '超值礼包',
    Name: '商旅超值礼包',
    Description: '含接送机券与休息室券',
    RuleInfos: '礼包随机票一同购买，不可单独退订。',
    SalePrice: 48,
    PayType: 1,
  },
  SpecialTags: tags('赠￥50接送机券', '赠机场休息室券').map(tag => ({ ...tag, IconIndex: 1 })),
  Gifts,
} satisfies CabinServices

export const freeRefund = (Title: string, SalePrice: number): CabinServices => ({
  OtherServiceInfo: { Title, TitleName: Title, Name: Title, Description: `起飞前2小时可${Title}一次`, SalePrice, PayType: 1, FlightProductType: 1 },
})

export const guarantee: CabinServices = {
  OtherServiceInfo: {
    Title: '出行保障',
    TitleName: '出行保障',
    Name: '出行保障',
    Description: '该产品将在起飞前24小时内出票；若出票失败，将为您安排同时段航班并承担差价。',
    SalePrice: 0,
    PayType: 0,
    FlightProductType: 90,
  },
}

export const guaranteeTip: SpecialTip = {
  Content: [
    { title: '出票保障', content: { temp: '最晚起飞前${hours}出票，失败则承担差价', hours: '24小时' } },
    { title: '延误补偿', content: { temp: '延误${hours}以上，补偿${amount}', hours: '3小时', amount: '￥100' } },
  ],
  Note: '补偿将在行程结束后7个工作日内发放。',
}

export const milesTip: SpecialTip = {
  Title: '里程加享',
  Note: '每程额外赠送500里程',
  Contents: ['乘机后7天内计入常旅客账户', '退票或改签后不再赠送'],
}

const addOn = (ProductType: number, ProductName: string, SalePrice: number, excluded: number[], ...benefits: string[]): AddOn => ({
  ProductType,
  ProductName,
  SalePrice,
  SaleUnit: '人',
  SelectTxt: '<b>已保障</b>',
  UnSelectTxt: '未保障',
  SpecialTags: tags(...benefits),
  SelectRelations: { MutualExclusion: excluded },
  TxtDescription: `<p><b>${ProductName}</b></p><ul>${benefits.map(text => `<li>${text}</li>`).join('')}</ul>`,
})

export const addOns: AddOn[] = [
  addOn(401, '改期无忧', 29.9, [402], '免一次改期手续费'),
  addOn(402, '退改无忧', 59, [401], '免一次改期手续费', '退票手续费补偿80%'),
  { ...addOn(403, '出行礼包', 48, [], '接送机券与休息室券'), TipShowType: 1, Gifts },
]
