import { endpoint, type Reply } from '../endpoint'
import type { Account } from '../settings'

/** What the member may do, and how his enterprise pays. */
export type CustomerIndexReply = Reply<{
  Enterprise: {
    EnterpriseId: number
    EnterpriseName: string
    IsCanValidateBill: boolean
    AccountBalance: number
    DebitType?: number
    IsUserNewExpense: boolean
  }
  Customer: {
    CustomerName: string
    IsManage: boolean
    IsApprover: boolean
    IsFinancial: boolean
    IsHasPhone: boolean
    IsUploadTravelBusinessCertify?: boolean
    IsZorvelTravelStandard: boolean
    RoleInfoList?: { RoleName: string }[]
    PermittedBook: PermittedBook
  }
}>

interface PermittedBook {
  Car?: boolean
  CarTemp?: boolean
  CarWork?: boolean
  Hotel?: boolean
  InternationalHotel?: boolean
  Flight?: boolean
  InternationalFlight?: boolean
  Train?: boolean
  Waimai?: boolean
  WaimaiWork?: boolean
  WaimaiOther?: boolean
  FlightCanNotBookingMsg?: string
  CarCanNotBookingMsg?: string
  HotelCanNotBookingMsg?: string
  InternationalHotelCanNotBookingMsg?: string
  InternationalFlightCanNotBookingMsg?: string
  TrainCanNotBookingMsg?: string
  WaimaiCanNotBookingMsg?: string
  HotelDays?: number
  FlightDays?: number
  NeedTravelForm: number
  IsNeedTravelBusinessOrderBefore?: number
}

export interface PointsOpenStatus {
  IsOpenBonusPoints?: number
  BonusPointsEnterpriseStatus?: number
  BonusPointsUseCarLimited?: number
  IsOpenBounusMall?: boolean
}

/** One of the enterprise's switches; `ProductType` 0 asks for all products. */
export interface ConfigQuery {
  ConfigType: number
  ProductType?: number
}
export interface EnterpriseConfig extends ConfigQuery {
  /** "1", a comma list or JSON text */
  ConfigValue?: string
}

export const commonEndpoints = {
  GetCreditCardPageInfos: endpoint('common', 'api/credit/GetCreditCardPageInfos'),
  GetBlongBankInfos: endpoint('common', 'api/credit/GetBlongBankInfos'),
  SubmitCreditCard: endpoint('common', 'api/credit/SubmitCreditCard'),
  DeleteCreditCard: endpoint('common', 'api/credit/DeleteCreditCard'),
  GetExternalOrderInfos: endpoint('common', 'api/travelBusinessOrder/GetExternalOrderInfos'),
  GetExternalOrderInfosForIndex: endpoint('common', 'api/travelBusinessOrder/GetExternalOrderInfosForIndex'),
  GetMyTravelStandard: endpoint('common', 'api/TravelStandardManager/GetMyTravelStandard'),
  GetCustomerIndexInfo: endpoint<{ ExternalId?: string }, CustomerIndexReply>('common', 'api/customer/GetCustomerIndexInfo'),
  GetApproveOrderList: endpoint('common', 'api/TravelApprovalManager/GetApproveOrderList'),
  GetToDoApproveListSummary: endpoint<object, Reply<{ DataCount: number }>>('common', 'api/TravelApprovalManager/GetToDoApproveListSummary'),
  GetApprovalAuditorList: endpoint('common', 'api/TravelApprovalManager/GetApprovalAuditorList'),
  GetMyApprovaler: endpoint('common', 'api/TravelApprovalManager/GetMyApprovaler'),
  GetOrderList: endpoint('common', 'api/Order/GetOrderList'),
  GetMyCouponList: endpoint('common', 'api/coupon/GetMyCouponList'),
  GetCouponDetail: endpoint('common', 'api/coupon/GetCouponDetail'),
  GetPassengerList: endpoint('common', 'api/Customer/Passenger/GetPassengerList'),
  GetPassengerListV3: endpoint('common', 'api/Customer/Passenger/GetPassengerListV3'),
  GetPassengerListV4: endpoint('common', 'api/Customer/Passenger/GetPassengerListV4'),
  GetPassengerListV2: endpoint('common', 'api/Customer/Passenger/GetPassengerListV2'),
  GetPassengerInfo: endpoint('common', 'api/Customer/Passenger/GetPassengerInfo'),
  MaintainPassenger: endpoint('common', 'api/Customer/Passenger/MaintainPassenger'),
  MaintainPassengerV2: endpoint('common', 'api/Customer/Passenger/MaintainPassengerV2'),
  DeletePassenger: endpoint('common', 'api/Customer/Passenger/DeletePassenger'),
  GetPassengerInfoV2: endpoint('common', 'api/Customer/Passenger/GetPassengerInfoV2'),
  DeleteCustomerIdentity: endpoint('common', 'api/Customer/Passenger/DeleteCustomerIdentity'),
  GetPublicMessages: endpoint('common', 'api/PublicMessage/GetPublicMessages'),
  GetProjectExtList: endpoint('common', 'api/Customer/GetProjectExtList'),
  RegisterSupplierMember: endpoint('common', 'api/Customer/RegisterSupplierMember'),
  GetSupplierMemberContrast: endpoint('common', 'api/Customer/GetSupplierMemberContrast'),
  UnboundSupplierMember: endpoint('common', 'api/Customer/UnboundSupplierMember'),
  BindingCustomerMobile: endpoint('common', 'api/Customer/BindingCustomerMobile'),
  CheckCustomerPhone: endpoint('common', 'api/Customer/CheckCustomerPhone'),
  GetSupplierMemberContrastInfo: endpoint('common', 'api/Customer/GetSupplierMemberContrastInfo', 'POST'),
  RegisterSupplierCompany: endpoint('common', 'api/Company/RegisterSupplierCompany'),
  GetPublicConfigure: endpoint<object, Reply<{ GrayGroupName?: string } | null>>('common', 'api/sysconfigs/GetPublicConfigure'),
  QueryEpidemicPolicyByCity: endpoint('common', 'api/publicConfigure/QueryEpidemicPolicyByCity'),
  GetEnterpriseConfigs: endpoint<{ ConfigType: number }, Reply<{ IsValid: boolean }>>('common', 'api/enterprise/config/GetEnterpriseConfigs'),
  GetEnterpriseConfigListByConfigType: endpoint<{ ConfigTypeList: ConfigQuery[] }, Reply<{ ConfigTypeList?: EnterpriseConfig[] }>>('common', 'api/enterprise/config/GetEnterpriseConfigListByConfigType'),
  AddProject: endpoint('common', 'api/Customer/ProjectInfo/AddProject'),
  ReceiveManJianCoupons: endpoint('common', 'api/Activity/ReceiveManJianCoupons'),
  GetFinanceTripReason: endpoint('common', 'api/Finance/GetFinanceTripReason'),
  FinanceCostBelongInfo: endpoint('common', 'api/Finance/FinanceCostBelongInfo'),
  UpdateEnterpriseContactInfo: endpoint('common', '/api/enterprise/UpdateEnterpriseContactInfo'),
  AddDingEnterpriseRefereeInfo: endpoint('common', '/api/Enterprise/AddDingEnterpriseRefereeInfo'),
  GetOrderParams: endpoint('common', '/api/order/GetOrderParams'),
  GetEnterpriseBonusPointsOpenStatus: endpoint<object, Reply<PointsOpenStatus | null>>('common', '/api/enterprise/config/GetEnterpriseBonusPointsOpenStatus'),
  GetEnterpriseBonusPointsInfoDesc: endpoint('common', '/api/enterprise/config/GetEnterpriseBonusPointsInfoDesc'),
  GetPartnerLoginUrl: endpoint<{ ProductType: number, BackUrl?: string, BonusPointsExchangeType?: number }, Reply<string>>('common', '/api/partner/GetPartnerLoginUrl'),
  GetCustomerInfoByToken: endpoint<{ BackLoginToken: string }, Reply<{ Customers: Account[] }>>('common', '/api/partner/GetCustomerInfoByToken'),
  VerifyReservationPermissions: endpoint('common', '/api/Customer/Passenger/VerifyReservationPermissions'),
  GetUserBindInfo: endpoint('common', '/api/Customer/GetUserBindInfo'),
  BindFeiZhu: endpoint('common', '/api/Customer/BindFeiZhu'),
  UpdateFeiZhuBind: endpoint('common', '/api/Customer/UpdateFeiZhuBind'),
  UnBindFeiZhu: endpoint('common', '/api/Customer/UnBindFeiZhu'),
  validateTripFormIsEqualDateAndStart: endpoint('common', 'api/travelBusinessOrder/VerifyHomeIntervalExternalOrder'),
}
