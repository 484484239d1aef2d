import type { Dayjs } from 'dayjs'
import type { ChangeReasons } from '../../../src/common/endpoints/orders/detail'
import type { Member } from '../members/members'
import type { Approval } from './approvals'
import type { PendingChange } from './changes'

/** What only one product knows of its orders. Each product adds its entry beside its own code: see `defineProduct`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface OrderDetails {}
export type Product = keyof OrderDetails

/**
 * approving → toPay → paid → confirmed → done. While it is `holding`, the supplier is still looking for the seat or the
 * car; while it is `cancelling`, he has been asked to let it go.
 */
export type LivingState = 'approving' | 'holding' | 'toPay' | 'paid' | 'confirmed' | 'cancelling' | 'done'
export type FailedState = 'rejected' | 'revoked' | 'expired' | 'cancelled' | 'failed'
export type OrderState = LivingState | FailedState

export interface OrderTraveller {
  name: string
  id?: number
  /** None for somebody from outside the enterprise. */
  customerId?: string
  identityName?: string
  identityNo?: string
  /** In a hotel, from 1. */
  room?: number
  ticketNo?: string
  /** "05车,12A号" */
  seat?: string
  /** His ticket can be neither changed nor returned until he undoes that. */
  isCheckedIn?: boolean
  isRefunded?: boolean
  /** Where the tickets of an order differ in price: which lines are his, besides those of all. */
  tier?: number
  /** His own reason for being over the standard. */
  overReason?: string
  /** The number of the order that a change has made for him. */
  movedTo?: string
  reasons?: ChangeReasons
}

/** The service's numbers for the kinds of price. */
export const priceTypes = {
  room: 100,
  fare: 120,
  airFare: 130,
  pack: 301,
  insurance: 310,
  change: 320,
  service: 330,
  refund: 350,
  coupon: 400,
  points: 500,
}

export interface PriceLine {
  kind: keyof typeof priceTypes
  name: string
  /** Yuan for one; below zero for what comes off. */
  price: number
  count: number
  nights?: number
  /** The points that pay for this line. */
  points?: number
  /** It is part of the tickets of this tier alone. */
  tier?: number
}

/** What the enterprise wants to know of a business trip. */
export interface Business {
  department: string
  reason?: string
  applicationIds?: string[]
  /** For each kind of attribution, what each traveller's costs are booked on. */
  costCenters?: { modelName: string, members: { passengerName: string, items: { selectName: string }[] }[] }[]
  /** An enterprise with a project accounting of its own. */
  ownProject?: { isCustomerPaid: boolean, subject: string, project: string }
  overStandard?: { reason: string, rules: { type: number, name: string, travellers: string[] }[] }
}

export interface OrderBase {
  no: string
  booker: Member
  createdAt: Dayjs
  state: OrderState
  /** When it came into its state. */
  since: Dayjs
  /** Until when it can be approved, held or paid. */
  deadline?: Dayjs
  /** The service is late in noticing that the deadline has passed. */
  outlivesDeadline?: boolean
  isInternational: boolean
  /** None on a private order. */
  business?: Business
  travellers: OrderTraveller[]
  contact: { name: string, phone: string, email?: string }
  lines: PriceLine[]
  /** Yuan of the total that the traveller pays himself, being over the standard. */
  selfPaid: number
  payment?: { type: number, at: Dayjs }
  /** The last payment was for a change: the order that holds the changed tickets. */
  paidChangeNo?: string
  earnedPoints: number
  /** Yuan that the travellers get for staying below the standard. */
  cashBack: number
  approval?: Approval
  /** For another change of the order, say. It decides nothing here. */
  otherApproval?: Approval
  change?: PendingChange
  /** How often the terms of a change or a refund were read. */
  termsRead?: number
  /** It has failed, and the booker has not seen that yet. */
  isNewFailure?: boolean
  /** Run once when it fails, so that stock, coupons and points come back. */
  giveBack: (() => void)[]
}

/** An order of any product, or of the one named. `product` tells them apart. */
export type Order<Of extends Product = Product> = { [Name in Of]: OrderBase & { product: Name, details: OrderDetails[Name] } }[Of]

const failedStates: OrderState[] = ['rejected', 'revoked', 'expired', 'cancelled', 'failed']
export const hasFailed = ({ state }: OrderBase) => failedStates.includes(state)

const inFen = ({ price, count, nights = 1 }: PriceLine) => Math.round(price * 100) * count * nights
/** Yuan. */
export const sumOf = (lines: PriceLine[]) => lines.reduce((sum, line) => sum + inFen(line), 0) / 100
export const totalOf = ({ lines }: OrderBase) => Math.max(0, sumOf(lines))
/** What the enterprise pays of it. */
export const companyShareOf = (order: OrderBase) =>
  order.business ? Math.max(0, Math.round((totalOf(order) - order.selfPaid) * 100)) / 100 : 0
