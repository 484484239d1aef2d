import { same, stands } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

/** A passenger's name or number is corrected on his ticket. */
export default {
  member: ['owner'],
  open: ['/pages/order3.0/flight/detail?orderNo=F20260401', /^改签$/, /姓名/],
  page: 'pages/order3.0/flight/rebook/modifyName',
  submit: /^提交申请$/,
  patience: 2,
  sends: 'FlightPassengersModify',
  // A name and a number for each who can be corrected.
  look: (_, page) => ({ typed: inputsIn(page).map(({ value }) => value.trim()) }),
  compare({ typed, text }, { SerialNo, PassengerList: [passenger] }) {
    const [name, number] = typed.slice((passenger.PassengerId - 1) * 2)
    return [
      same('order', 'F20260401', SerialNo),
      name ? same('name', name, passenger.Name) : stands('name', { text }, passenger.Name),
      number ? same('number', number, passenger.IdentityNo) : stands('number', { text }, passenger.IdentityNo),
    ].flat()
  },
}
