import { command, type Envelope, query, type Untold, type UntoldReply } from '../../endpoint'

export interface BankAccount {
  /** 1 an enterprise's, 2 a person's */
  CollectionType?: number
  DepositBankName?: string
  BranchBankName?: string
  BankAccount?: string
  CollectionInfoId?: number
}

/** Into which a bill is paid. Without an id above 0 it stands for none. */
export interface CollectionAccount extends BankAccount {
  CollectionName?: string
  ProvinceName?: string
  CityName?: string
  SupplierName?: string
}

/** The same, as the common information of the forms and the newer loan detail name it. */
export interface OfferedAccount {
  CollectionInfoId?: number
  Name?: string
  BankNo?: string
  BankName?: string
  Province?: string
  City?: string
  IsSelected?: boolean
}

/** The enterprise's account into which a loan is paid back. */
export interface PayAccount extends BankAccount {
  Id?: number
  EnterpriseName?: string
}

/** The company of the enterprise that pays a bill. */
export interface PayingUnit {
  Id: number
  CETNCompanyName: string
  CETNComapnyTaxNum?: string
  CETNEnterpriseId?: number
}

export interface Supplier {
  SupplierId: number
  SupplierName?: string
}

export interface AccountDetail extends CollectionAccount, Partial<Supplier> {
  ProvinceId: number
  CityId: number
  DepositBankId?: number
  BranchBankCode?: string
}

/** What both modules take of an account; the id 0 adds one. */
export interface SavedAccount {
  CollectionInfoId: number
  CollectionName: string
  ProvinceId: number
  CityId: number
  BranchBankName: string
  Type: number
}

export interface CountedPage<Row> {
  List?: Row[]
  PageInfo?: { PageIndex: number, PageSize: number, PageCount: number }
}

/** `Type`: 1 the enterprise's accounts, 2 the member's own */
export interface AccountSearch {
  Page: { Index: number, Size: number }
  Type?: number
}

export const GetBillPresonalAccountListPage = query<
  AccountSearch & { AccountName: string },
  Envelope & { Result?: CountedPage<CollectionAccount> }
>('b2b', 'CustomerBill/GetBillPresonalAccountListPage')
export const GetBillPersonalAccountDetail = query<
  { Id: number },
  Envelope & { Result?: { Detail?: AccountDetail } }
>('b2b', 'CustomerBill/GetBillPersonalAccountDetail')
export const SaveBillPersonalAccountInfo = command<
  SavedAccount & { BankAccount: string, BranchBankCode: string, DepositBankId: number, SupplierId: number | '' },
  Envelope
>('b2b', 'CustomerBill/SaveBillPersonalAccountInfo')
export const DeleteBillPersonalAccountInfo = command<
  { CollectionInfoId: number },
  Envelope
>('b2b', 'CustomerBill/DeleteBillPersonalAccountInfo')
export const GetSupplierList = query<
  { SearchSupplier: string, Page: AccountSearch['Page'] },
  Envelope & { Result?: CountedPage<Supplier> }
>('b2b', 'CustomerBill/GetSupplierList')

export const GetCollectionInfoList = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetCollectionInfoList')
export const GetCollectionInfoDetail = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetCollectionInfoDetail')
export const SaveCollectionInfo = command<Untold, UntoldReply>('b2b', 'CustomerBill/SaveCollectionInfo')
export const DeleteCollectionInfo = command<Untold, UntoldReply>('b2b', 'CustomerBill/DeleteCollectionInfo')
