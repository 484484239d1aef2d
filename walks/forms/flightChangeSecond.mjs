import newest from './flightChange.mjs'

/** Tickets are changed from the second generation's page of their order. */
export default { ...newest, open: ['/pages/order2.0/flight/detail?orderNo=F20260401', ...newest.open.slice(1)] }
