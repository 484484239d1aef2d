import newest from './flightNewest.mjs'

const place = (cityId, cityName, airCode, international) => ({ cityId, cityName, airName: cityName, airCode, international })

/** The form for flights abroad, one way. */
export default {
  ...newest,
  // A flight abroad takes one kind of certificate.
  whole: ['IdentityInfos'],
  settings: () => ({
    ...newest.settings(),
    depAddressDataInternational: place(321, '上海', 'SHA', 0), arrAddressDataInternational: place(3124, '东京', 'TYO', 1),
  }),
  open: ['/pages/product2.0/national_flight/list/list', /\d\d:\d\d .*￥/, /^(预订|订)/],
  page: 'pages/product2.0/flight/writeOrder/writeOrder',
  sends: 'FICreateFlightOrder',
}
