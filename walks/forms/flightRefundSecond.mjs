import newest from './flightRefund.mjs'

/** Tickets are given back from the second generation's page of their order. */
export default { ...newest, open: ['/pages/order2.0/flight/detail?orderNo=F20260401', ...newest.open.slice(1)] }
