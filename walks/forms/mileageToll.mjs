import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

/** The toll of a way in one's own car is corrected. */
export default {
  member: ['traveller', 'marketer', 'clerk'],
  prepare: (subject, world, member) => subject('mileage/trips').tripsOf(world, member).forEach(trip => (trip.tollFees ??= 20)),
  open: ['/pages/scgy/list', /^\d{4}年\d+月/, /^修改/],
  page: 'pages/scgy/detail',
  popup: /过路费调整/,
  submit: /^确认$/,
  sends: 'mileage/updateTollFees',
  but: /删除途径点|生成费用|仅保存/,
  /** The toll that stands there already is no correction. */
  async look(hand, popup, random) {
    const [input] = inputsIn(popup)
    if (random.is(0.7)) await hand.type(input)
    return { amount: input.value }
  },
  compare: ({ form, amount }, sent) => [
    same('way', form.query.mileageId, sent.mileageId),
    same('toll', Number(amount), Number(sent.tollFees)),
  ].flat(),
}
