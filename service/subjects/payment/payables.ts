import type { Dayjs } from 'dayjs'
import type { PayableKey } from '../../../src/common/endpoints/payment/pay'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'

export interface Payer {
  world: World
  member: Member
}

export interface Payment {
  type: number
  /** Yuan that came off for paying this way. */
  reduction: number
}

/** All that the cashier knows of what it takes money for. */
export interface Payable {
  serialNo: string
  productType: number
  title: string
  returnTitle?: string
  /** Yuan that the member is asked for. */
  amount: number
  /** Yuan that the enterprise's account adds once he has paid. */
  companyShare?: number
  deadline?: Dayjs
  /** The enterprise's account may pay it. */
  isBusiness?: boolean
  /** Points and the payment services' offers count for it. */
  takesOffers?: boolean
  /** It is paid on the web pay page, unless the member chooses another way. */
  prefersWebPay?: boolean
  isInternational?: boolean
  isChange?: boolean
  earnedPoints?: number
  /** Why it cannot be paid any more, or not yet. */
  objection?: string
  /** Takes the payment, or gives the reason why not. `giveBack` returns the money, should the purchase fail later. */
  settle: (payment: Payment, giveBack: () => void) => string | undefined
}

type Finder = (key: PayableKey, payer: Payer) => Payable | undefined
const finders = new Map<string, Finder>()

/** Lets the cashier take a subject's payables. `find` gives nothing for a key that is not its own. */
export function acceptPayables(subject: string, find: Finder) {
  finders.set(subject, find)
}

export function payableWith(key: PayableKey, payer: Payer): Payable | undefined {
  for (const find of finders.values()) {
    const payable = find(key, payer)
    if (payable) return payable
  }
}
