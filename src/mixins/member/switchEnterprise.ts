import { emitEvent } from '@/kit/events'
import { addressOf, currentPage, type PageAddress, reLaunch } from '@/kit/page'
import { getIndexPageUrl, homeNeeds } from '@/common/app'
import { learn } from '@/common/members/answers'
import { changeAccount, takeOverAccounts } from '@/common/members/login'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { askPrivilegeStaff } from '@/common/members/memberExtras'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import type { Account } from '@/common/settings'
import { initTripay } from '@/mixins/home/tripay'
import { getDepartmentList, getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { getPublicConfigSetting } from '@/mixins/home/switches'

declare module '@/kit/events' {
  interface PageEvents {
    refershData: void
  }
}

/** Makes another of the member's accounts the signed-in one; from here on every request carries it. */
export function resetSettingData(account: Account) {
  changeAccount(account, { EnterpriseKey: '' })
  changeEdition().catch(() => {})
}

const homes: string[] = ['/pages/index/index', '/pages/index3.0/index', '/pages/index3.0/veldra/index'] satisfies PageAddress[]

/** The enterprise may belong to another edition, in whose name its orders are made and paid, and have another home. */
export async function changeEdition() {
  await (await import('@/mixins/signIn/start')).loadEdition()
  await Promise.all(homeNeeds().map(learn))
  const home = getIndexPageUrl()
  const shown = addressOf(currentPage()!)
  if (home !== shown && homes.includes(shown)) reLaunch(home)
}

/**
 * Signs the member in with another of his accounts and asks anew for all that hangs on the enterprise. Pages that show
 * it hear "refershData" when the enterprise's settings have come. Somebody who was not signed in before brings `accounts`.
 */
export function switchEnterprise(account: Account, accounts?: Account[]) {
  takeOverAccounts(accounts)
  resetSettingData(account)
  void getPointOpenStatus()
  void loadEnterprise()
}

/** What pages read of the member's enterprise without asking for it. */
export const enterpriseAnswers = [getCustomerIndexInfo, askPrivilegeStaff, initTripay, getEnterpriseConfigs, getPublicConfigSetting]

/** Asks anew for these, and for his department. */
export const loadEnterprise = () => Promise.all([getCustomerIndexInfo(), askPrivilegeStaff(), initTripay(), initDataView()])

async function initDataView() {
  const answers = await Promise.all([getEnterpriseConfigs(), getDepartmentList(), getPublicConfigSetting()])
  if (answers.every(Boolean)) emitEvent('refershData')
}
