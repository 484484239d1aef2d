import { dayIn } from '../clock.mjs'
import { row } from '../compare.mjs'
import abroad from './flightAbroad.mjs'
import newest from './flightNewest.mjs'

function flight() {
  const RedisKey = `321_3124_${dayIn(3)}_`
  return { params: { IsInternational: true, RedisKey, FlightCode: `${RedisKey}:MU501`, DepartDate: dayIn(3) } }
}

/** The first generation's form for a ticket abroad. */
export default {
  ...newest,
  settings: undefined,
  // The form orders on the first certificate.
  prepare(subject, world, account) {
    abroad.prepare(subject, world, account)
    const isPassport = ({ IdentityType }) => Number(IdentityType === 2)
    for (const { IdentityInfos } of subject('travellers/travellers').travellersOf(world, account)) {
      IdentityInfos.sort((one, other) => isPassport(other) - isPassport(one))
    }
  },
  open: [{ to: '/pages/flight/detail/detail?lineType=3', gifts: () => ({ flight: flight() }) }, /^预订/],
  page: 'pages/flight/writeOrderInternational/writeOrder',
  submit: /^支付$/,
  sends: 'InternationalFlightResource/CreateFlightOrder',
  compare(shown, sent, world) {
    // It asks for a department, but orders none.
    const { 所属部门: _, 成本中心: centre, ...rows } = shown.rows
    return [...newest.compare({ ...shown, rows }, sent, world), row('cost centre', centre || undefined, sent.CostCenter.CostCenterName)]
  },
}
