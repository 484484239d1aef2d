import { endpoint, type Envelope } from '../../endpoint'
import type { Account } from '../../settings'

/** With a code that was sent to the phone, or one that a partner platform handed over. */
export interface LoginParams {
  type: number
  phone?: string
  /** Always empty: nobody signs in with a password here. */
  password?: ''
  code?: string
  MemberId?: string
  TmpAuthCode?: string
  CorpId?: string
  EnterpriseId?: number
}

/** What makes a client of somebody, with the code that was sent to his phone. */
export interface RegisterParams {
  phone: string
  code: string
  CustomerName: string
  CompanyName: string
}

export interface RegisterEnterpriseParams extends RegisterParams {
  password: string
  /** The same again. */
  passwordA: string
  CompanyNature: ''
  InviterPhone: string
  AgentPlatId: string | number
}
export interface FirstMember {
  MemberId: string
  Token: string
  IsApprover: boolean
  IsTripManage: boolean
}

/** The buyer whom an invoice names. */
export interface InvoiceTitle {
  /** 0 a person, 1 a company, 2 a company that also gets special VAT invoices */
  Type: number
  Title: string
  /** Tax number. */
  No?: string
  RegisterAddress?: string
  CompanyTel?: string
  RegisterBank?: string
  BankNum?: string
}

/** `Type`: 1 departments, 2 projects */
export interface CostCenterSearch {
  Type: number
  KeyWord?: string
  CustomerId?: string
  Page: { Index: number, Size: number }
}
export interface Department {
  DepartmentId: number
  DepartmentName: string
}

export const customerEndpoints = {
  GetCustomerIndexInfo: endpoint('b2b', 'Customer/GetCustomerIndexInfo'),
  QueryMyTravelStandard: endpoint('b2b', 'Customer/QueryMyTravelStandard'),
  AddHotelPassenger: endpoint('b2b', 'Customer/AddHotelPassenger'),
  GetApproverOrderNum: endpoint('b2b', 'Customer/GetApproverOrderNum'),
  RegisterCustomerInfo: endpoint('b2b', 'Customer/RegisterCustomerInfo'),
  ForgetPasswordCheck: endpoint<{ phone: string, code: string }, Envelope>('b2b', 'Customer/ForgetPasswordCheck'),
  ForgetPasswordSetPassword: endpoint<{ phone: string, code: string, Password: string, PasswordA: string }, Envelope>('b2b', 'Customer/ForgetPasswordSetPassword'),
  /** "0000" somebody has the number, "0001" nobody */
  CheckPhoneIsRegister: endpoint<{ phone: string }, Envelope>('b2b', 'Customer/CheckPhoneIsRegister'),
  VerificationCodeCheck: endpoint('b2b', 'Customer/VerificationCodeCheck'),
  HouseKeeperRegister: endpoint<RegisterEnterpriseParams, Envelope & FirstMember>('b2b', 'Customer/HouseKeeperRegister'),
  GetInvoiceOrderList: endpoint('b2b', 'Customer/GetInvoiceOrderList'),
  GetCollectionHotelList: endpoint('b2b', 'Customer/GetCollectionHotelList'),
  GetHistoryInvoiceList: endpoint('b2b', 'Customer/GetHistoryInvoiceList'),
  GetCustomerInfo: endpoint('b2b', 'Customer/GetCustomerInfo'),
  GetCustomerInvoiceDetail: endpoint('b2b', 'Customer/GetCustomerInvoiceDetail'),
  EditPassword: endpoint('b2b', 'Customer/EditPassword'),
  GetInvoiceDetialOrders: endpoint('b2b', 'Customer/GetInvoiceDetialOrders'),
  GetInvoiceSubmitInfo: endpoint('b2b', 'Customer/GetInvoiceSubmitInfo'),
  GetInvoiceTitleList: endpoint('b2b', 'Customer/GetInvoiceTitleList'),
  GetMailList: endpoint('b2b', 'Customer/GetMailList'),
  AddCustomerInvoice: endpoint('b2b', 'Customer/AddCustomerInvoice'),
  SubmitInvoiceTitleInfo: endpoint<InvoiceTitle & { Tid?: string }, Envelope>('b2b', 'Customer/SubmitInvoiceTitleInfo'),
  GetInvoiceTitleInfo: endpoint<{ Tid: string }, Envelope & { TitleInfo: InvoiceTitle }>('b2b', 'Customer/GetInvoiceTitleInfo'),
  DelInvoiceTitleInfo: endpoint('b2b', 'Customer/DelInvoiceTitleInfo'),
  SubmitMailInfo: endpoint('b2b', 'Customer/SubmitMailInfo'),
  DelMailInfo: endpoint('b2b', 'Customer/DelMailInfo'),
  GetMailInfo: endpoint('b2b', 'Customer/GetMailInfo'),
  DeletePassenger: endpoint('b2b', 'Customer/DeletePassenger'),
  GetMyCostCenter: endpoint('b2b', 'Customer/GetMyCostCenter'),
  GetRechargeTips: endpoint('b2b', 'Customer/GetRechargeTips'),
  RechargeOffline: endpoint('b2b', 'Customer/RechargeOffline'),
  SearchStuffAndDepartment: endpoint('b2b', 'Customer/SearchStuffAndDepartment'),
  HouseKeeperRegisterH5: endpoint<RegisterParams & { ExtensionCode: string }, Envelope>('b2b', 'Customer/HouseKeeperRegisterH5'),
  LoginOut: endpoint('b2b', 'Customer/LoginOut'),
  GetCostCenter: endpoint('b2b', 'Customer/GetCostCenter'),
  SearchDepartmentOrProject: endpoint<CostCenterSearch, Envelope & { DepartmentList?: Department[] }>('b2b', 'Customer/SearchDepartmentOrProject'),
  SaveExtUserInfos: endpoint('b2b', 'Customer/SaveExtUserInfos'),
  DDGetLoginUrl: endpoint('b2b', 'Customer/GetLoginUrl'),
  Login: endpoint<LoginParams, Envelope & { Customers?: Account[] }>('b2b', 'Customer/LoginV2'),
  CancelAccount: endpoint('b2bb2b', 'cancel/account'),
}
