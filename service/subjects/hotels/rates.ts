export interface Rate {
  /** The end of its `PolicyId`. */
  key: string
  name: string
  breakfasts: number
  isFreeCancel: boolean
  isAgreement?: boolean
  /** A factor on the room's price. */
  price: number
  /** The names of the rooms that have it; otherwise all do. */
  onlyIn?: string[]
  /** The key of the rate that it sells with a refund at any time. */
  refunds?: string
  isSoldOut?: boolean
  /** Why it is shown but cannot be booked. */
  closedBecause?: string
  fewestRooms?: number
  mostRooms?: number
  /** Comes with a cancellation insurance. */
  isInsured?: boolean
  /** For members of the supplier: comes with rights, and with a coupon of so many yuan a night. */
  memberCoupon?: number
}

export const publicRate: Rate = { key: 'plain', name: '标准价', breakfasts: 0, isFreeCancel: false, price: 1 }

export const rates: Rate[] = [
  publicRate,
  { key: 'breakfast', name: '含双早', breakfasts: 2, isFreeCancel: true, price: 1.12 },
  { key: 'agreement', name: '企业协议价', breakfasts: 1, isFreeCancel: true, isAgreement: true, price: 0.9 },
]

const special = (key: string, name: string, price: number, own: Partial<Rate>): Rate =>
  ({ ...publicRate, key, name, price, onlyIn: ['大床房'], ...own })

/** One for each interesting case. */
export const specialRates = [
  special('refund', '退订无忧', 1.06, { refunds: 'plain', isFreeCancel: true, onlyIn: ['大床房', '双床房'] }),
  special('insured', '安心住', 1.03, { isInsured: true }),
  special('member', '会员礼遇', 1.15, { breakfasts: 1, memberCoupon: 20 }),
  special('twoRooms', '两间起订', 1.01, { fewestRooms: 2 }),
  special('limited', '早鸟特惠', 1.02, { mostRooms: 2 }),
  special('closed', '连住特惠', 1.04, { closedBecause: '暂停预订' }),
  special('soldOut', '今夜特价', 1, { isSoldOut: true }),
]
