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
    /** Suppliers whose membership the enterprise lets its members bind. */
    CanSupplierMemberContrasts?: { SupplierType: number, CanSupplierMemberContrast: boolean, IsSupportBindingMember: boolean }[]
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
    IsSupplierMemberContrasts?: { SupplierType: number, IsSupplierMemberContrast: boolean }[]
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

/** An order of any product, as lists show it. */
export interface OrderEntry {
  OrderSerialNo: string
  ProductType: number
  IsTravelBussiness: boolean
  OrderPrice: number
  OrderStatusDesc: string
  TravelingPersons: string
  IsInternational?: boolean
  ProductInfos?: OrderedProduct[]
  /** The next three only for rides. */
  OrderPayMode?: number
  OrderStatus?: number
  SupplyType?: number
}
export interface OrderedProduct {
  ProductInfo: string
  ProductName: string
  PriceName?: string
  /** "YYYY-MM-DD HH:mm" */
  DepartureDate: string
  ArrivalDate?: string
}

/** 0 stands for all products, or all kinds. */
export interface OrderListParams {
  SearchOrderType: number
  ProductType: number
  SourcePage?: number
  Page: { Index: number, Size: number }
}

/** A travel application; product type 0 covers every product. */
export interface TravelApplication {
  ProcessInstanceId: string
  ProductType: number
  BusinessTripReason: string
  TravelPassenger?: string
  TogetherPassengers?: string
  CostCenter?: string
  TravelList: AppliedTrip[]
}
export interface AppliedTrip {
  ProductType: number
  ProcessInstanceId?: string
  IsExpired: boolean
  /** What the member has filled in, under its labels. */
  Values: { Name: string, Value: string }[]
}

export interface ApplicationsParams {
  ExternalIdList?: string[]
  PassengerMemberIdList?: string[]
  ProductType?: number
  IsAll?: boolean
}

/** A search that a travel application has to cover. */
export interface TripCheckParams {
  ExternalIdList: string[]
  ProductType: number
  IsInternational: boolean
  /** First and last day, "YYYY-MM-DD" */
  TravelDate?: string
  BackDate?: string
  /** Names of cities; for a hotel both are its own. */
  OrgCity: string
  DstCity: string
  IsAll: boolean
}

/** The member's binding to his enterprise's payment by Alipay. */
export interface AlipayBinding {
  /** The enterprise has signed up for it. */
  enterpriseContractStatus: boolean
  enterpriseOpenStatus: number
  isInvite: boolean
  /** Why the member cannot use it. */
  tipsMsg?: string
  /** 0 not bound, 1 bound, 2 on its way */
  signStatus: number
  personalBindStatus: number
  /** He gives a reason before he pays. */
  isWriteReason: boolean
  /** For each field of the reason: 0 hidden, 1 required, 2 optional. */
  isWriteReasonRequiredInfo?: number[]
}

export const commonEndpoints = {
  GetCreditCardPageInfos: endpoint('common', 'api/credit/GetCreditCardPageInfos'),
  GetBlongBankInfos: endpoint('common', 'api/credit/GetBlongBankInfos'),
  SubmitCreditCard: endpoint('common', 'api/credit/SubmitCreditCard'),
  DeleteCreditCard: endpoint('common', 'api/credit/DeleteCreditCard'),
  GetExternalOrderInfos: endpoint<ApplicationsParams, Reply<{ ProcessInstanceList?: TravelApplication[] }>>('common', 'api/travelBusinessOrder/GetExternalOrderInfos'),
  GetExternalOrderInfosForIndex: endpoint<ApplicationsParams, Reply<{ ProcessInstanceList?: TravelApplication[] }>>('common', 'api/travelBusinessOrder/GetExternalOrderInfosForIndex'),
  GetMyTravelStandard: endpoint('common', 'api/TravelStandardManager/GetMyTravelStandard'),
  GetCustomerIndexInfo: endpoint<{ ExternalId?: string }, CustomerIndexReply>('common', 'api/customer/GetCustomerIndexInfo'),
  GetApproveOrderList: endpoint('common', 'api/TravelApprovalManager/GetApproveOrderList'),
  GetToDoApproveListSummary: endpoint<object, Reply<{ DataCount: number }>>('common', 'api/TravelApprovalManager/GetToDoApproveListSummary'),
  GetApprovalAuditorList: endpoint('common', 'api/TravelApprovalManager/GetApprovalAuditorList'),
  GetMyApprovaler: endpoint('common', 'api/TravelApprovalManager/GetMyApprovaler'),
  GetOrderList: endpoint<OrderListParams, Reply<{ OrderList?: OrderEntry[] }>>('common', 'api/Order/GetOrderList'),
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
  GetUserBindInfo: endpoint<object, Reply<AlipayBinding>>('common', '/api/Customer/GetUserBindInfo'),
  BindFeiZhu: endpoint('common', '/api/Customer/BindFeiZhu'),
  UpdateFeiZhuBind: endpoint('common', '/api/Customer/UpdateFeiZhuBind'),
  UnBindFeiZhu: endpoint('common', '/api/Customer/UnBindFeiZhu'),
  validateTripFormIsEqualDateAndStart: endpoint<TripCheckParams, Reply<{ IsCanBooking: boolean, MatchErrorTips?: string }>>('common', 'api/travelBusinessOrder/VerifyHomeIntervalExternalOrder'),
}
