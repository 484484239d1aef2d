import { query, type Reply } from '../../endpoint'

/** `ApprovalTypeConfig` of a level whose approver the submitter chooses. */
export const selfSelected = 4
/** Stands in the place of the first approver's name. */
export const noApproverFound = '未找到审批人，请联系客服代订'

export interface ApprovalLevel {
  /** 0: nobody approves here, it only carries those who get a copy. */
  AuditLevel: number
  AuditorId?: string
  AuditorName?: string
  AuditorMobile?: string
  /** Under which a waiting approver can be rung. */
  AuditorPhone?: string
  AuditTime?: string
  /** 0 waiting, 1 rejected, 2 approved, 3 not reached */
  AuditorStatus?: number
  AuditorStatusDesc?: string
  /** The kind of level, in words. */
  ApprovalType?: string
  ApprovalTypeConfig?: number
  /** Among whom the submitter chooses. */
  ApprovalerSelfSelectConfig?: { SelectExtents?: { CustomerId: string }[] }
  /** Groups of those who get a copy. */
  TravelNotifiers?: { Notifiers?: { AuditorName: string }[] }[]
  NotifierTime?: string
  NotifierStatus?: number
  NotifierStatusDesc?: string
  /** Added by the app: 1 an approver, 2 those who get a copy */
  AuditType?: number
}

/** Who will approve; it goes back to the service with the order or bill. */
export interface ApprovalerInfos {
  /** Below 0 nobody is set up, 0 no approval is needed, above 0 it is. */
  AuditType?: number
  TravelApprovalerNotifiers?: ApprovalLevel[]
}

export interface ApproversParams {
  /** 1 orders, 2 bills */
  ApprovalOrderType?: number | string
  ProductType?: number | string
  DepartmentId: number | string
  TotalAmount?: number | string
  PostId: number
  IsInternational?: boolean
}

export const GetMyApprovaler = query<ApproversParams, Reply<ApprovalerInfos>>('common', 'api/TravelApprovalManager/GetMyApprovaler')
export const GetApprovalAuditorList = query<
  { ApprovalOrderType?: number | string, OrderSerialNo: string, ShowAll: boolean },
  Reply<{ AuditorNotifierList?: ApprovalLevel[] }>
>('common', 'api/TravelApprovalManager/GetApprovalAuditorList')
