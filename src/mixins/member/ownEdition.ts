import { isSameId } from '@/common/endpoint'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'

/** The answer after a change of enterprise may have been lost, or come to another tab only. Payments name the edition. */
export async function keepToOwnEdition() {
  const { isLogin, EnterpriseId = 0 } = GetSettings()
  if (!isLogin || isSameId(useCommonStore().enterpriseInfo.enterpriseId, EnterpriseId)) return
  await (await import('./switchEnterprise')).changeEdition()
}
