import { same } from '../compare.mjs'

let owners = {}

/** A partner's link signs its visitor in, whoever was there before, and offers him coupons. */
export default {
  member: ['traveller', 'approver', 'pointsSaver'],
  onStart: () => (owners = {}),
  prepare(subject, world) {
    if (Object.keys(owners).length) return
    for (const phone of ['13800000002', '13800000008', '13800000001']) {
      owners[subject('signIn/signOnCodes').signOnCodesOf(world).issue(phone)] = phone
    }
  },
  open: [random => `/pages/coupon/hotelCoupon?TmpAuthCode=${random.of(Object.keys(owners))}&CompanyLevle=2&PlatId=1020`],
  page: 'pages/coupon/hotelCoupon',
  submit: /^领取$/,
  // The button is a picture.
  look: (_, page) => ({ button: page.querySelector('button.w-52') ?? undefined }),
  orders: 2,
  sends: 'ReceiveManJianCoupons',
  // A spent code leaves the page's address. Whom it no longer lets in, the service refuses.
  compare({ form: { query } }, _, { member }) {
    return query.TmpAuthCode && member ? same('whose coupons', owners[query.TmpAuthCode], member.person.phone) : []
  },
}
