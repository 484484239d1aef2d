import { type Envelope, type NewReply, orderCommand, query, type Reply } from '../../endpoint'
import type { ApprovalerInfos } from '../approval/flow'
import type { Department } from '../enterprise/costCenters'
import type { OfferedAccount, PayingUnit } from './accounts'
import type { BillOption, Peer } from './details'

/** What the enterprise's forms offer and ask for. */
export interface BillCommonInfo {
  /** The member's own. */
  DepartmentList?: Department[]
  PayEnterpriseInfoList?: PayingUnit[]
  PurposeOptions?: BillOption[]
  UrgentOptions?: BillOption[]
  IsShowProject?: boolean
  // Only in the classic module.
  CollectionInfoList?: OfferedAccount[]
  IsSelfDriving?: boolean
  IsApplyBillApprovalProcess?: boolean
  IsShowEstimatedCost?: boolean
  IsShowBudgetDepartment?: boolean
  // Only in the new one.
  ReceiptAccountInfoList?: OfferedAccount[]
}

export interface ChargedCenter {
  CostCenterId?: number
  /** 1 a department, 2 a project */
  CostCenterType?: number
  CostCenterName?: string
}

export interface NewBill {
  Remark: string
  DepartmentId: number
  ApprovalerInfos?: ApprovalerInfos | null
}

export interface NewTrip {
  LeaveCity: string
  ArriveCity: string
  LeaveDate: string
  ArriveDate: string
  /** 1 plane, 2 train, 3 other, 4 one's own car */
  VehicleType: number
  VehicleOther: string
  /** 1 one way, 2 there and back */
  TripRoundType: number
  Depart: string
  Destination: string
  DepartPoint: string
  DestinationPoint: string
  DepartCityCode?: number | string
  ArriveCityCode?: number | string
  DepIsInternational?: number
  ArriveIsInternational?: number
}

export interface NewTravelBill extends NewBill {
  CostCenter: ChargedCenter
  ProjectId: number
  Trevals: NewTrip[]
  PeerList: Peer[]
  IsEstimatedCostIncludeHotel: boolean
  BudgetDepartmentId: number
  BudgetDepartmentName: string
  IsNeedCostCenter: boolean
  InvoiceTitle: string
}

export interface NewDailyBill extends NewBill {
  CostCenter: ChargedCenter
  TotalAmount: string | number
  DailyDetails: { FeeType: number, FeeAmount: string }[]
}

export interface NewLoan extends NewBill {
  LoanAmount: string
  LoanDate: string
  RepaymentDate: string
  CollectionInfoId: number
  PayEnterpriseTaxNumId: number
  ApplyBillSerialNo?: string
}

export interface NewPayment extends NewBill {
  PayAmount: string
  PayTime: string
  CollectionId: number
  PayEnterpriseId: number
  PaymentPurpose: number
  Urgency?: number
  OtherImages: string[]
}

export interface NewRepayment extends NewBill {
  RepaymentAmount: string
  RepaymentDate: string
  OtherImages: string[]
}

/** Money that the finance system has lent, and takes back as a whole. */
export interface LoanBatch {
  BatchNumber: string
  Amount: number | string
}

export interface EstimatedTrip {
  travelInfoIndex: number
  vehicleType: number
  travelToolValue: string
  isSupportBack: number
  depCityName: string
  depCityCode?: number | string
  depAddress?: string
  depGeoPoint?: string
  depDateTime: string
  depIsInternational?: number
  arrCityName: string
  arrCityCode?: number | string
  arrAddress?: string
  arrGeoPoint?: string
  arrDateTime: string
  arrIsInternational?: number
}

export interface EstimatedCost {
  productTypeDesc: string
  travelDepartureDateDesc: string
  productInfo: string
  travelAmount?: number
  /** In the place of the amount. */
  travelErrorDesc?: string
}

export interface TravellerBudget {
  passengerName: string
  estimatedTotalAmount: number
  travellerBudgetTags?: { tagDesc: string, travellerBudgetDetails?: EstimatedCost[] }[]
  budgetName?: string
  remainingAmount?: number
  /** In the place of the amount. */
  remainingDesc?: string
}

export type CreatedBill = Envelope & { Result: { BillSerialNo: string } }
export type CreatedExpense = Reply<{ SerialNo: string }>

export const GetEnterpriseBillCommonInfo = query<
  { BillType: number },
  Envelope & { Result: BillCommonInfo }
>('b2b', 'CustomerBill/GetEnterpriseBillCommonInfo')
export const GetExpenseCommonInfo = query<{ ExpenseType: number }, Reply<BillCommonInfo>>('expensecontrol', 'Expense/GetExpenseCommonInfo')

export interface TravellerCostCenters {
  CustomerId: string
  PassengerId?: number
  CostCenterList?: ChargedCenter[]
}

/** The cost centres that travellers are charged to unless they choose another. */
export const GetCostCenter = query<
  { PassengerList: { CustomerId: string, Id?: number, PassengerId?: number }[], ExternalIds: string[] },
  Envelope & { IsCanChange?: boolean, TravelerCostCenterList?: TravellerCostCenters[] }
>('b2b', 'Customer/GetCostCenter')

export const getBudgetForTravellers = query<{
  travelInfos: EstimatedTrip[]
  travelPassengers: { passengerName?: string, customerId?: string }[]
  includeHotel: boolean
  budgetDepartmentId: number | null
}, NewReply<{ travellerBudgetInfos?: TravellerBudget[] } | null>>('saas/budget', 'getBudgetForTravellers', 'POST')

export const GetLoanBatchList = query<
  { Page: { Index: number, Size: number } },
  Envelope & { Result: { LoanBatchList?: LoanBatch[], PageInfo?: { PageCount: number } } }
>('b2b', 'CustomerBill/GetLoanBatchList')

export const CreateTrevalApplyBill = orderCommand<NewTravelBill, CreatedBill>('b2b', 'CustomerBill/CreateTrevalApplyBill')
export const CreateDailyApplyBill = orderCommand<NewDailyBill, CreatedBill>('b2b', 'CustomerBill/CreateDailyApplyBill')
export const CreatePaymentBill = orderCommand<NewPayment, CreatedBill>('b2b', 'CustomerBill/CreatePaymentBill')
export const CreateLoanApplyBill = orderCommand<NewLoan, CreatedBill>('b2b', 'CustomerBill/CreateLoanApplyBill')
export const CreateLoanExpense = orderCommand<NewLoan, CreatedExpense>('expensecontrol', 'Expense/CreateLoanExpense')
export const CreateRepaymentBill = orderCommand<
  NewRepayment & { LoanBatchList: LoanBatch[] },
  CreatedBill
>('b2b', 'CustomerBill/CreateRepaymentBill')
export const CreateRepaymentExpense = orderCommand<
  NewRepayment & { RepaymentAccountId: number, VerificationRecordList: string[] },
  CreatedExpense
>('expensecontrol', 'Expense/CreateRepaymentExpense')
