import { same } from '../compare.mjs'
import { givenUp } from './flightCancel.mjs'

/** What he says to a seat that the railway holds for him: `type` is sent for `answer`. */
export function seatAnswer(answer, other, type) {
  const order = givenUp('train', ['T20260005'], answer, 'ProcessBookSeatConfirm')
  return {
    ...order,
    member: ['traveller'],
    but: other,
    compare: (shown, sent) => [order.compare(shown, sent), same('answer', type, sent.ConfirmType)].flat(),
  }
}

export default seatAnswer(/^确认出票$/, /^取消占座$/, 1)
