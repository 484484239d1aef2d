import { ride } from '../compare.mjs'
import hailing, { begin } from './carHailing.mjs'
import line from './carLine.mjs'

/** The whole way of a ride: from the line index's form over the web page that calls the cars, and back again. */
export default {
  ...hailing,
  member: line.member,
  open: line.open,
  opener: { page: line.page, submit: line.submit, onSubmit: form => begin({ form }) },
  but: new RegExp(`${line.but.source}|${hailing.but.source}`),
  taps: [...line.taps, ...hailing.taps],

  compare(shown, sent, context) {
    // In what is sent as a form, empty lists vanish.
    const CostCenterListV2 = sent.CostCenterListV2?.map(({ members = [], ...group }) =>
      ({ ...group, members: members.map(({ items = [], ...line }) => ({ ...line, items })) }))
    const older = { ...sent, CostCenterListV2, CarUseType: sent.TravelStandardType, SupplierType: 2 }
    return [hailing.compareWay(shown, sent, context), ride(shown.handed.form, older, context)].flat()
  },
}
