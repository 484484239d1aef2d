import newest from './flightNewest.mjs'

const place = (cityId, cityName, airCode, international) => ({ cityId, cityName, airName: cityName, airCode, international })

/** The form for flights abroad, one way. */
export default {
  ...newest,
  whole: ['IdentityInfos'],
  // A flight abroad takes no other certificate, and few have one.
  prepare(subject, world, account) {
    for (const { Id, IdentityInfos } of subject('travellers/travellers').travellersOf(world, account)) {
      const passport = { IdentityId: 10 * Id + 2, IdentityType: 2, IdentityName: '护照', IdentityNo: `E${41_000_000 + Id}` }
      if (IdentityInfos.length === 1) IdentityInfos.push({ ...IdentityInfos[0], ...passport })
    }
  },
  settings: () => ({
    ...newest.settings(),
    depAddressDataInternational: place(321, '上海', 'SHA', 0), arrAddressDataInternational: place(3124, '东京', 'TYO', 1),
  }),
  open: ['/pages/product2.0/national_flight/list/list', /\d\d:\d\d .*￥/, /^(预订|订)/],
  page: 'pages/product2.0/flight/writeOrder/writeOrder',
  sends: 'FICreateFlightOrder',
}
