import { asListed, same } from '../compare.mjs'
import newest from './trainNewest.mjs'

const rowOf = (text, name) => (new RegExp(`${name} (\\S+) 多选`).exec(text)?.[1] ?? '').replace('多选，建议添加', '').split(',').filter(Boolean)

/** The newest form for a train that is sold out, with the other days, trains and seats that may do. */
export default {
  ...newest,
  // The price is that of the dearest seat that he accepts on any of the trains.
  whole: ['TicketList', 'SeatItems'],
  open: ['/pages/product3.0/train/list', /^G(7|8|11|12)次$/, /抢票/, /^抢 可候补/],
  taps: [[2, /乘车人/], [6, /^备选|截止时间/], [1, /保险|险$/]],
  compare(shown, sent, context) {
    const { GrabbingId, GradDeadline, DepDates, TrainInfoList, SeatCodes } = sent.TrainGrabSubmitInfo
    const { text, chosen } = shown
    return [
      newest.compare(shown, sent, context),
      asListed(text, context, 'ProductId', GrabbingId, 'Title'),
      asListed(chosen.截止时间, context, 'GradDeadline', GradDeadline, 'Format'),
      same('other days', rowOf(text, '备选日期'), DepDates.map(day => `${day.slice(5, 7)}月${day.slice(8, 10)}日`)),
      same('other trains', rowOf(text, '备选车次'), [...new Set((TrainInfoList ?? []).map(({ TrainId }) => TrainId))]),
      same('number of other seats', rowOf(text, '备选座席').length, SeatCodes.length),
    ].flat(2)
  },
}
