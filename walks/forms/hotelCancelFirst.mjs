import { same } from '../compare.mjs'
import { inputsIn, textOf } from '../page.mjs'
import newest, { reasons } from './hotelCancel.mjs'

/** The first generation's page to cancel a hotel's order. */
export default {
  ...newest,
  open: ['/pages/hotel/orderCancel/orderCancel?SerialNo=H20260001&isapply=0'],
  page: 'pages/hotel/orderCancel/orderCancel',
  submit: /^取消订单$/,
  look: (_, page) => ({ reason: textOf(page.querySelector('[aria-pressed=true]')), typed: inputsIn(page).map(({ value }) => value) }),
  compare: ({ reason, typed }, sent) => [
    same('order', 'H20260001', sent.SerialNo),
    same('reason', reason, reasons[sent.ReasonId]),
    same('further words', typed, [sent.ReasonStr, ...sent.ReasonId === 103 ? [sent.ContactName, sent.ContactPhone] : []].filter(Boolean)),
  ].flat(),
}
