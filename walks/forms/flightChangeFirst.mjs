import newest from './flightChange.mjs'

/** Tickets are changed from the first generation's page of their order. */
export default { ...newest, open: ['/pages/order/flightOrderDetail/flightOrderDetail?orderNo=F20260401', ...newest.open.slice(1)] }
