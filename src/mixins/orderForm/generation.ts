import type { Coupon } from '@/common/endpoints/coupons/coupons'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { bestCoupon } from './couponRules'

/** Where the forms of one generation differ from those of another. */
export interface Generation {
  /** A traveller can book on an application of his own, and the requests say on which. */
  bindsApplications: boolean
  /** The reason for breaking the standard is typed on the form, instead of chosen on its own page. */
  typesReason: boolean
  /** The coupon that the form holds as soon as the list has come. */
  firstCoupon?(coupons: Coupon[]): Coupon | undefined
  bestCoupon(coupons: Coupon[], amount: number, memberOrPactType?: number): Coupon | undefined
  /** A ticket for which the enterprise wants a typed reason has no row for the department. */
  hidesDepartment: boolean
  /** A stay has the enterprise's cost fields even beside its finance system. */
  staysKeepCostFields: boolean
  needsApproval(traveller: CheckedTraveller, isOver: boolean): boolean | undefined
  /** Once approvers have been asked for, a later verdict does not take them away. */
  keepsApproval: boolean
  approvalLook: 'approvalProcess' | 'ApprovalProcess'
  /** In place of the id that a guest from outside lacks, in the check of a stay. */
  outsiderId: '' | null
}

export const newest: Generation = {
  bindsApplications: true,
  typesReason: false,
  bestCoupon,
  hidesDepartment: true,
  staysKeepCostFields: true,
  needsApproval: (traveller, isOver) => isOver ? traveller.BookOverIsNeedApprovalFlow : traveller.BookNotOverIsNeedApprovalFlow,
  keepsApproval: false,
  approvalLook: 'approvalProcess',
  outsiderId: null,
}
