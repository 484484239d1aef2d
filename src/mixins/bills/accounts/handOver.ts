import { emitEvent, onEvent } from '@/kit/events'
import type { CollectionAccount, OfferedAccount, PayAccount } from '@/common/endpoints/bills/accounts'
import { globalData } from '@/common/globalData'

declare module '@/kit/events' {
  interface PageEvents {
    /** Its id. */
    accountDeleted: number
    /** As they are now: a form may hold one as it was. */
    accountsListed: (CollectionAccount & PayAccount)[]
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    /** Where a repayment goes. */
    PayAccountInfo?: PayAccount
  }
}

/** The payee account that was tapped in a list, once. */
export function takeChosenAccount(): CollectionAccount | undefined {
  const account = globalData.CustomerCollectionInfo
  delete globalData.CustomerCollectionInfo
  return account?.CollectionInfoId ? account : undefined
}

/** The same for the account of a repayment. */
export function takePayAccount(): PayAccount | undefined {
  const account = globalData.PayAccountInfo
  delete globalData.PayAccountInfo
  return account?.Id ? account : undefined
}

/** Lets a form drop the account that it holds. */
export const onAccountDeleted = (listener: (id: number) => void) => onEvent('accountDeleted', listener)

export function reportDeletedAccount(id: number) {
  if (globalData.CustomerCollectionInfo?.CollectionInfoId === id) delete globalData.CustomerCollectionInfo
  emitEvent('accountDeleted', id)
}

export const asCollectionAccount = (account: OfferedAccount): CollectionAccount => ({
  CollectionInfoId: account.CollectionInfoId,
  CollectionName: account.Name ?? '',
  BankAccount: account.BankNo ?? '',
  BranchBankName: account.BankName ?? '',
  ProvinceName: account.Province ?? '',
  CityName: account.City ?? '',
})
