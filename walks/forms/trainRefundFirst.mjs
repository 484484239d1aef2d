import newest from './trainRefund.mjs'

/** A ticket is given back from the first generation's page of its order. */
export default { ...newest, open: ['/pages/order/trainOrderDetail/trainOrderDetail?orderNo=T20260401', ...newest.open.slice(1)] }
