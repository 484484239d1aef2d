import { type NoParams, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'

export const GetToDoApproveListSummary = query<
  NoParams,
  Reply<{ DataCount: number }>
>('common', 'api/TravelApprovalManager/GetToDoApproveListSummary')

/** An order or a bill in an approver's inbox. */
export interface ApprovalItem {
  /** 1 order, 2 bill */
  ApprovalOrderType: number
  /** The product type of an order, the bill type of a bill. */
  ProductType: number
  OrderSerialNo: string
  /** The title of an order, the type's name of a bill. */
  ProductName: string
  SecondProductName?: string
  CreateTime: string
  BookUserName: string
  BookMemberId: string
  EnterpriseId: number
  TravelBusinessId: string
  TotalPrice?: number
  OrderStatusDesc: string

  TravelDateStart?: string
  TravelDateEnd?: string
  Nights?: number
  IsGrabOrder?: boolean

  ProductDesc?: string
  DepartmentName?: string
  ReportMonth?: string
  TravelDays?: number
  ConsumptionAmount?: number
  /** Also the amount of a payment bill. */
  LoanAmount?: number
  ReimbursementAmount?: number
  RepaymentAmount?: number
}

export interface ApprovalListParams {
  EliminateBillTypeList?: number[]
  /** 0 all, 1 orders, 2 bills */
  ApprovalOrderType: number
  /** 0, or a bill type */
  ProductType: number
  /** 0 waiting for me, 1 decided by me, 2 copied to me */
  IsApproved: number
  FilterStr: string
  Page: { Index: number, Size: number }
  IsNewExpense?: boolean
}

export const GetApproveOrderList = query<
  ApprovalListParams,
  Reply<{ OrderList?: ApprovalItem[], PageInfo?: { RowNums: number, Index: number, Size: number } }>
>('common', 'api/TravelApprovalManager/GetApproveOrderList')

export const GetApproverOrderNum = query<Untold, UntoldReply>('b2b', 'Customer/GetApproverOrderNum')
