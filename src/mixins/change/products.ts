import { productTypeConfig } from '@/common/products'
import { payer } from '@/mixins/orderForm/overStandard'

export type ChangeProduct = 'flight' | 'train'

interface Differences {
  productType: number
  /** `BreakRuleType` of a price above the standard. */
  priceRule: number
  firstPayer: number
  reasonMissing: string
  /** How the reason page asks for a missing text. */
  askToType: '请填写' | '请输入'
  /** Its title for a `type` that is neither a change nor a refund. */
  otherReasonTitle: string
}

export const changeProducts: Record<ChangeProduct, Differences> = {
  flight: {
    productType: productTypeConfig.flight,
    priceRule: 1,
    firstPayer: payer.company,
    reasonMissing: '请输入超规原因',
    askToType: '请填写',
    otherReasonTitle: '退票原因',
  },
  train: {
    productType: productTypeConfig.train,
    priceRule: 3,
    firstPayer: payer.traveller,
    reasonMissing: '请选择超规原因',
    askToType: '请输入',
    otherReasonTitle: '超规原因',
  },
}
