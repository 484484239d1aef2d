import { same } from '../compare.mjs'
import claim from './insuranceClaim.mjs'

/** Further material for such a claim. */
export default {
  ...claim,
  open: ['/pages/order2.0/insurance/detail?orderNo=H20260013', /材料/],
  page: 'pages/order2.0/insurance/supply',
  sends: 'UpdateClaimInsurance',
  compare: ({ pictures }, sent) => [same('order', 'H20260013', sent.OrderSerialNo), same('pictures', pictures, sent.Stuffs)],
}
