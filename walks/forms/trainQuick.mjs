import newest from './trainNewest.mjs'

/** The newest train form, opened for a train that he has noted as often used. */
export default {
  ...newest,
  member: ['traveller', 'sales'],
  open: ['/pages/index3.0/offenUsed/index', /^去北京$/, /^高铁$/, / 订$/],
}
