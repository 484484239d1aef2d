import { gift } from '@/kit/draft'
import { navigateTo, type PageAddress } from '@/kit/page'
import type { PhonesToVerify, RailAccount } from '@/common/endpoints/train/account12306'
import { handOver } from '@/common/handOver'

declare module '@/common/settings' {
  interface Settings {
    /** Whose rail account `account12306` is, and the type of his certificate. */
    accountName?: string
    identityType?: number
    /** Where the older sign-in page leads, once. */
    login12306_redirectUrl?: PageAddress | ''
  }
}

export const railLoginPage = '/pages/product2.0/train/login12306'
export const railSmsPage = '/pages/product2.0/train/valid_login12306'
export const facePage = '/pages/product2.0/train/faceID'
export const railAccountsPage = '/pages/train/account12306/account12306List'

/** For the editor of the account's passengers: identity numbers stay out of addresses. */
export const certNoToEdit = handOver<string>()

/** Chosen on the list of rail accounts, for the sign-in. */
export const chosenRailAccount = handOver<RailAccount>()

/** What the railway says about its check of an order's account, line by line. */
export const railAdvice = gift<string[]>('railAdvice')

export const phonesToVerify = gift<PhonesToVerify>('phones')

export const verifyPhones = (phones: PhonesToVerify) =>
  phonesToVerify.give(phones, () => navigateTo('/pages/train/phoneVerification/phoneVerification'))
