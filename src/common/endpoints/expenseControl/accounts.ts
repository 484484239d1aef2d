/*
 * Declares the calls that list, read, save and delete receipt accounts, list payer accounts, and
 * look up a bank and its branches. The account calls go to `expensecontrol`, the two bank lookups
 * to `finance-asset` with the newer reply type. Every read here may answer null, so a caller
 * checks before reaching into it.
 */
import { command, type Envelope, type NewReply, query, type Reply } from '../../endpoint'
import type { AccountDetail, AccountSearch, CollectionAccount, CountedPage, PayAccount, SavedAccount } from '../bills/accounts'

/**
 * The name filter is `collectionName` here but `EnterpriseName` in `GetPayerAccountList`, so one
 * parameter object does not serve both lists.
 */
export const GetReceiptAccountList = query<
  AccountSearch & { collectionName: string },
  Reply<CountedPage<CollectionAccount> | null>
>('expensecontrol', 'Expense/GetReceiptAccountList')
export const GetReceiptAccountInfo = query<
  { Id: number, Type: number },
  Reply<{ Detail?: AccountDetail } | null>
>('expensecontrol', 'Expense/GetReceiptAccountInfo')
/** `BranchBankNo` is the account's number, despite its name. */
export const SaveReceiptAccountInfo = command<
  SavedAccount & { BranchBankNo: string },
  Envelope
>('expensecontrol', 'Expense/SaveReceiptAccountInfo')
/**
 * Takes the key as `CollectionInfoId` alone, where `GetReceiptAccountInfo` wants `Id` together
 * with `Type`.
 */
export const DeleteReceiptAccountInfo = command<
  { CollectionInfoId: number },
  Envelope
>('expensecontrol', 'Expense/DeleteReceiptAccountInfo')
export const GetPayerAccountList = query<
  AccountSearch & { EnterpriseName: string },
  Reply<CountedPage<PayAccount> | null>
>('expensecontrol', 'Expense/GetPayerAccountList')

export interface Bank {
  bankId: number
  bankName: string
}

export interface BankBranch {
  bankBranchName: string
  interbankNo: string
}

export interface BankPlace {
  provinceName: string
  cityName: string
}

export const ListBankType = query<BankPlace & { bankName: string }, NewReply<Bank[] | null>>('finance-asset', 'asset/listBankType')
/**
 * The page is asked for as `currentIndex` but comes back as `pageNum`.
 */
export const PageBankInfo = query<
  BankPlace & { bankName: string, bankBranchName: string, pageSize: number, currentIndex: number },
  NewReply<{ list?: BankBranch[], pageNum: number, total: number } | null>
>('finance-asset', 'asset/pageBankInfo')
