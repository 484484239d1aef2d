/** What a flight or train order costs, as its detail tells. */
export interface CostDetail {
  ProductCostList: {
    Title: string
    /** `Nums` counts the persons of a price for one. */
    ProductCostDetailList: { Name: string, Price: string, Nums?: number }[]
  }[]
  TotalPrice: string
}
