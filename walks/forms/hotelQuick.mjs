import newest from './hotelNewest.mjs'

/** The newest hotel form, opened for a hotel that he has noted as often used. */
export default {
  ...newest,
  member: ['traveller', 'sales'],
  open: ['/pages/index3.0/offenUsed/index', /^去上海$/, /^酒店$/, / 订$/],
}
