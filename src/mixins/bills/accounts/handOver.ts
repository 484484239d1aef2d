import { choice } from '@/kit/draft'
import { emitEvent, onEvent } from '@/kit/events'
import type { CollectionAccount, OfferedAccount, PayAccount } from '@/common/endpoints/bills/accounts'

declare module '@/kit/events' {
  interface PageEvents {
    /** Its id. */
    accountDeleted: number
    /** As they are now: a form may hold one as it was. */
    accountsListed: (CollectionAccount & PayAccount)[]
  }
}

/** Who gets the money. */
export const chosenPayee = choice<CollectionAccount>('payee', { isSecret: true })
/** Where a repayment goes. */
export const chosenPayAccount = choice<PayAccount>('payAccount', { isSecret: true })

/** Lets a form drop the account that it holds. */
export const onAccountDeleted = (listener: (id: number) => void) => onEvent('accountDeleted', listener)

export const reportDeletedAccount = (id: number) => emitEvent('accountDeleted', id)

export const asCollectionAccount = (account: OfferedAccount): CollectionAccount => ({
  CollectionInfoId: account.CollectionInfoId,
  CollectionName: account.Name ?? '',
  BankAccount: account.BankNo ?? '',
  BranchBankName: account.BankName ?? '',
  ProvinceName: account.Province ?? '',
  CityName: account.City ?? '',
})
