import { same } from '../compare.mjs'

/** A way in one's own car is over, and its allowance is worked out. */
export default {
  member: ['approver'],
  open: ['/pages/scgy/record', /^结束行程$/],
  page: 'pages/scgy/record',
  popup: /行程确认/,
  submit: /^计算补贴$/,
  sends: 'mileage/computeMileage',
  but: /^重置$|我的里程|使用协议/,
  taps: [[3, /删除途径点/]],
  compare({ text }, sent, { subject, world, member }) {
    const trip = subject('mileage/trips').tripsOf(world, member).find(({ id }) => id === Number(sent.mileageId))
    return same('number of places', text.match(/\d{4}-\d\d-\d\d \d\d:\d\d/g)?.length, trip?.stops.length)
  },
}
