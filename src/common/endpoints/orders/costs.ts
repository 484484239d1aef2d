export interface CostGroup {
  /** 120 a train's or car's fare, 130 a flight's, 301 gift pack, 310 insurance, 320 change, 350 refund, 400 coupon, 500 points */
  OrderPriceType?: number
  Title: string
  TotalPrice?: string
  /** `Nums` counts the persons of a price for one. */
  ProductCostDetailList?: { Name: string, Price: string, Nums?: number, Type?: string, PointsUse?: number }[]
}

/** What a flight, train or car order costs, as its detail tells. */
export interface CostDetail {
  ProductCostList?: CostGroup[]
  TotalPrice: string
}

/** The price of an international stay comes as a list of these. */
export interface FeeItem {
  /** 10 the total, 20 the rooms, 40 a gift pack, 80 what else there is */
  Type: number
  Name?: string
  /** "¥688" */
  Value?: string
  Description?: string
  SubList?: Omit<FeeItem, 'Type' | 'SubList'>[]
}
