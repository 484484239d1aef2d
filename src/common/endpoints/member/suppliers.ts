import { command, type Envelope, type NoParams, query, type Reply } from '../../endpoint'

/** A supplier at which members may have a membership of their own. */
export interface Supplier {
  /** 2 Ctrip, 10 Huazhu, 13 Meituan, 308 Fliggy */
  SupplierType: number
  SupplierName?: string
  Phone?: string
  /** It takes part in the binding, and that is in force. */
  IsCooperation?: boolean | number
  IsInCooperation?: boolean | number
  /** The member is bound. */
  IsContrast?: boolean | number
  IsAllowedUnbind?: boolean | number
  /** The service's explanation of the state. */
  Tips?: string
}

/** An enterprise's application to become a supplier's corporate client. */
export interface SupplierCompany {
  SupplierType: number
  CompanyName: string
  CompanyTaxpayerId: string
  Address: string
  LegalPerson: string
  ContactName: string
  ContactPhone: string
  VerifyCode: string
  VerifyType: number
  ContactEmail: string
  /** The address of the business licence's picture. */
  LicenseAttach: string
}

export interface SupplierContrasts {
  CanSupplierMemberContrasts?: { SupplierType: number, CanSupplierMemberContrast: boolean, IsSupportBindingMember: boolean }[]
  IsSupplierMemberContrasts?: { SupplierType: number, IsSupplierMemberContrast: boolean }[]
}

export const GetSupplierMemberContrast = query<
  NoParams,
  Reply<{ List?: Supplier[] } | null>
>('common', 'api/Customer/GetSupplierMemberContrast')
export const GetSupplierMemberContrastInfo = query<
  NoParams,
  Reply<SupplierContrasts | null>
>('common', 'api/Customer/GetSupplierMemberContrastInfo', 'POST')
/** These two hand on Fliggy's own reply. */
export const BindFeiZhu = command<
  { callbackUrl: string },
  Reply<(Envelope & { url?: string }) | null>
>('common', '/api/Customer/BindFeiZhu')
export const UpdateFeiZhuBind = command<NoParams, Reply<Envelope | null>>('common', '/api/Customer/UpdateFeiZhuBind')

export const RegisterSupplierMember = command<
  { SupplierType: number, Phone: string, VerifyType: number, VerifyCode: string },
  Reply<{ IsSuccess: boolean, Message?: string } | null>
>('common', 'api/Customer/RegisterSupplierMember')
export const UnboundSupplierMember = command<{ SupplierType: number }, Envelope>('common', 'api/Customer/UnboundSupplierMember')
export const RegisterSupplierCompany = command<SupplierCompany, Envelope>('common', 'api/Company/RegisterSupplierCompany')
export const UnBindFeiZhu = command<NoParams, Envelope>('common', '/api/Customer/UnBindFeiZhu')
