import { type NoParams, query, type Reply } from '../../endpoint'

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

export const GetCustomerIndexInfo = query<{ ExternalId?: string }, CustomerIndexReply>('common', 'api/customer/GetCustomerIndexInfo')
export const isPrivilegeStaffsApi = query<
  NoParams,
  Reply<{ IsPrivilegeStaff: boolean }>
>('common', 'api/Customer/IsPrivilegeStaffs', 'POST')
