import type { Dayjs } from 'dayjs'
import { agreementExcludedCouponType, discountCouponType, huazhuCouponType } from '../../../src/common/endpoints/coupons/coupons'
import { memberPart } from '../members/members'
import { people } from '../members/people'

export interface HeldCoupon {
  id: number
  name: string
  /** Yuan; of a discount coupon a percentage. */
  amount: number
  kind: number
  isBusiness: boolean
  products: number[]
  from: Dayjs
  /** Absent: it never ends. */
  until?: Dayjs
  minimum?: number
  minNights?: number
  /** A discount coupon serves again and again, until it has taken off this much. */
  monthBalance?: number
  searchFilter?: string
  isUsed?: boolean
}

const plain = 1
export const hotels = [1, 11]
const flights = [5, 51]

export const walletOf = memberPart(({ clock }, { person }): HeldCoupon[] => {
  const day = (days: number) => clock.now().add(days, 'day').startOf('day')
  const last = (days: number) => day(days).endOf('day')
  const personal = (id: number, name: string, amount: number, products: number[], more: Partial<HeldCoupon> = {}): HeldCoupon =>
    ({ id, name, amount, products, kind: plain, isBusiness: false, from: day(-20), until: last(45), ...more })
  const business: typeof personal = (...coupon) => ({ ...personal(...coupon), isBusiness: true })

  return [
    personal(101, '酒店满减券', 50, hotels, { kind: 15, minimum: 300 }),
    personal(102, '酒店立减券', 30, hotels, { searchFilter: '12_1' }),
    personal(103, '门市价专享券', 25, hotels, { kind: agreementExcludedCouponType }),
    personal(104, '华住会员券', 15, hotels, { kind: huazhuCouponType }),
    personal(105, '连住礼遇券', 45, hotels, { minNights: 3 }),
    personal(106, '下月出游券', 60, hotels, { from: day(20), until: last(80) }),
    personal(107, '出行通用券', 10, [...hotels, ...flights], { until: undefined }),
    personal(108, '机票满减券', 40, flights, { kind: 22, minimum: 800 }),
    personal(109, '机票立减券', 20, flights),
    personal(110, '火车票立减券', 5, [6]),
    personal(111, '用车立减券', 8, [7]),
    personal(112, '接送机立减券', 12, [7]),
    personal(121, '新人酒店券', 30, hotels, { isUsed: true }),
    personal(122, '周末酒店券', 20, hotels, { until: last(-3) }),
    business(201, '差旅满减券', 40, hotels, { kind: 15, minimum: 300 }),
    business(202, '差旅立减券', 20, hotels),
    business(203, '差旅机票券', 30, flights, { kind: 22, minimum: 800 }),
    business(221, '首单差旅券', 30, hotels, { isUsed: true }),
    business(222, '季度差旅券', 50, flights, { until: last(-3) }),
    ...person === people.pointsSaver
      ? [
          personal(113, '机票尊享券', 50, flights, { kind: 15, minimum: 300 }),
          personal(114, '联名机票券', 80, flights, { kind: huazhuCouponType }),
          // Reached by a second-class seat to Beijing with an insurance.
          personal(115, '火车票满减券', 15, [6], { kind: 22, minimum: 600 }),
        ]
      : [],
    ...person === people.privileged ? [business(233, '机票折扣券', 5, flights, { kind: discountCouponType, monthBalance: 200 })] : [],
    ...person === people.privileged ? [business(232, '企业折扣券', 5, hotels, { kind: discountCouponType, monthBalance: 60 })] : [],
  ]
})
