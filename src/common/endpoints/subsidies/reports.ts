import { command, type Envelope, type NewReply, query } from '../../endpoint'

/** A monthly report's `auditStatus`; 4 and 5 are further stages of an approved one. */
export const reportStates = { open: 0, approving: 1, settled: 2, approved: 3, rejected: 6, revoked: 7 } as const
export const projectTypes = { report: 1, deduction: 2 } as const
export const dayOperations = { add: 1, edit: 2, delete: 3 } as const

export interface SubsidyMonthRecord {
  id: number
  /** "YYYY-MM" */
  subsidyMonth: string
  auditStatus: number
  auditStatusName: string
  travelSubsidyAmount?: number
  /** These two only in the approver's detail. */
  billSerialNo?: string
  memberName?: string
}

export interface SubsidyDayRecord {
  id: number
  subsidyDate: string
  subsidyCity: string
  reportProjectCode?: string
  reportProjectName: string
  /** Several are joined by ",". */
  deductTypeCode?: string
  deductTypeName: string
  cityAmount?: number
  subsidyAmount?: number
  /** 1: an approver has changed the amount. */
  isModify?: number
  /** 0: it cannot be deleted, and its date and report item are fixed. */
  canDelete?: number
}

export interface DayDetails {
  detailList?: { records?: SubsidyDayRecord[] }
  auditStatus?: number
  totalAmount?: number
  /** 0: the days cannot be changed. */
  canClick?: number
  /** 0: `submitNote` tells why not. */
  canSubmit?: number
  submitNote?: string
  notes?: string
  discountNote?: string
  rejectReason?: string
  discount?: number
}

export interface DayChange {
  /** Empty for a new day. */
  id: string | number
  operateType: number
  city?: string
  travelDate?: string
  reportProjectCode?: string
  reportProjectName?: string
  deductTypeCode?: string
  deductTypeName?: string
}

export interface SubsidyProject { id: string, projectName: string }
/** `date` is "MM-DD". */
export interface DateCell { date: string, canSelect: number }

interface Paging { pageIndex: number, pageSize: number }

export const queryTravelSubsidyMonthRecordApi = query<
  Paging & { queryType: 1 },
  NewReply<{ records?: SubsidyMonthRecord[] }>
>('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyMonthRecord', 'POST')
export const queryTravelSubsidyDayDetailsApi = query<
  Paging & { queryType: 1, id: string, subsidyMonth: string },
  NewReply<DayDetails>
>('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyDayDetails', 'POST')
export const getTravelSubsidyProjectConfigRelationApi = query<
  { projectType: number },
  NewReply<SubsidyProject[] | undefined>
>('travelsubsidy', 'projectrelation/getTravelSubsidyProjectConfigRelation', 'POST')
export const queryNoSelectDateListApi = query<
  { date: string },
  NewReply<DateCell[] | undefined>
>('travelsubsidy', 'newTravelSubsidy/queryNoSelectDateList', 'POST')
export const handleTravelSubsidyApi = command<DayChange, Envelope>('travelsubsidy', 'newTravelSubsidy/handleTravelSubsidy', 'POST')
export const submitTravelSubsidyAuditApi = command<
  { disCount?: number, subsidyMonth: string },
  Envelope
>('travelsubsidy', 'newTravelSubsidy/submitAudit', 'POST')
export const cancelTravelSubsidyAuditApi = command<
  { subsidyMonth: string },
  Envelope
>('travelsubsidy', 'newTravelSubsidy/cancelAudit', 'POST')
export const updateTravelSubsidyDayByApproverApi = command<
  { id: number, modifyReason: string, subsidyAmount: string, originSubsidyAmount?: number },
  Envelope
>('travelsubsidy', 'newTravelSubsidy/updateDayByApprover', 'POST')

export const GetReportSummaryBillDetail = query<
  Paging & { billType: 10, subsidyMonth: string, createMemberId: string, serialNo: string },
  Envelope & {
    Result: Pick<DayDetails, 'detailList' | 'auditStatus'> & { subsidyMonthRecord?: SubsidyMonthRecord }
    ButtonList?: { Type: number, Name: string }[]
  }
>('b2b', 'CustomerBill/GetReportSummaryBillDetail')
