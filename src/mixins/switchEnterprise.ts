import { emitEvent } from '@/kit/events'
import { takeOverAccounts } from '@/common/login'
import { type Account, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { getCustomerIndexInfo, getDepartmentList, getEnterpriseConfigs } from './home/enterprise'
import { getPublicConfigSetting } from './home/switches'

/** Makes another of the member's accounts the signed-in one; from here on every request carries it. */
export function resetSettingData(account: Account, Customers = GetSettings().Customers) {
  takeOverAccounts([account], { Customers, ProcessInstanceId: '', EnterpriseKey: '' })
}

/**
 * Signs the member in with another of his accounts and asks anew for all that hangs on the enterprise. Pages that show
 * it hear "refershData" when the enterprise's settings have come. Somebody who was not signed in before brings `accounts`.
 */
export function switchEnterprise(account: Account, accounts?: Account[]) {
  resetSettingData(account, accounts)
  void getCustomerIndexInfo()
  // Without an answer the enterprise has no points programme; the store has told why.
  void useCommonStore().getPointOpenStatus().catch(() => {})
  void initDataView()
}

async function initDataView() {
  const answers = await Promise.all([getEnterpriseConfigs(), getDepartmentList(), getPublicConfigSetting()])
  if (answers.every(Boolean)) emitEvent<void>('refershData')
}
