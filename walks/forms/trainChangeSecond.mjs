import newest from './trainChange.mjs'

/** A ticket is changed from the second generation's page of its order. */
export default { ...newest, open: ['/pages/order2.0/train/detail?orderNo=T20260401', ...newest.open.slice(1)] }
