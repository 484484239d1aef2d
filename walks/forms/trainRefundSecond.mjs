import newest from './trainRefund.mjs'

/** A ticket is given back from the second generation's page of its order. */
export default { ...newest, open: ['/pages/order2.0/train/detail?orderNo=T20260401', ...newest.open.slice(1)] }
