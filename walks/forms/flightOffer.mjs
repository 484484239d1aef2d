import { same, stands } from '../compare.mjs'
import flight from './flightPrivate.mjs'

let ordered
/** An insurance that is offered with a private flight, once that has been ordered. */
export default {
  ...flight,
  opener: { page: flight.page, submit: flight.submit, onSubmit() {} },
  popup: /行程有保障/,
  submit: /^购买保险并下单$/,
  sends: 'Flight/AdditionalProductInfo',
  but: /狠心不买/,
  judge({ path, result }) {
    if (path.endsWith(flight.sends)) ordered = result.fields?.OrderSerialNo
    return []
  },
  compare(shown, sent, { subject }) {
    const { baggage } = subject('flightBooking/cases')
    return [
      same('order', ordered, sent.OrderSerialNo),
      same('insurance', [baggage.InsuranceId], sent.InsuranceIds),
      stands('insurance', shown, baggage.InsuranceName),
    ].flat()
  },
}
