import newest from './flightNewest.mjs'

/** The newest flight form, opened for a flight that he has noted as often used. */
export default {
  ...newest,
  member: ['traveller', 'sales'],
  open: ['/pages/index3.0/offenUsed/index', /^去北京$/, /^机票$/, / 订$/],
}
