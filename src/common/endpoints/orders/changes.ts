import type { BrokenRule } from '../orderForm/types'

// What changing a ticket has in common, be it for a flight or a train.

/** When the enterprise wants to approve a change. */
export interface ApprovalFlags {
  IsUseZorvelApproval?: boolean
  BookOverIsNeedApprovalFlow?: boolean
  BookNotOverIsNeedApprovalFlow?: boolean
}

/** What every preview of a change tells. */
export interface ChangeTerms {
  DepartmentId?: number
  CashbackAccountBalance?: number
  IsCanSelfPay?: boolean
  /** Yuan above the travel standard. */
  ExceedPrice?: number
  BreakRuleList?: BrokenRule[]
}

export interface ChangeOutcome {
  IsBoss?: boolean
  /** 1: nobody has to approve it any more. */
  AuditStatus?: number
  CanPay?: boolean
  OrderSerialNo?: string
}

/** The code of a refusal that the user has to acknowledge. */
export const mustAcknowledge = '0009'
