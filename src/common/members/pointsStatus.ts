import { GetEnterpriseBonusPointsOpenStatus } from '../endpoints/points/points'
import { HideLoading, Toast } from '../feedback'
import { $request } from '../request'
import { changeSettings } from '../settings'
import { useCommonStore } from '../store/common'

/** Asks whether the enterprise's points programme is open. A refusal is shown to the user and thrown on. */
export async function getPointOpenStatus() {
  try {
    const reply = await $request({ apiName: GetEnterpriseBonusPointsOpenStatus })
    const { IsOpenBonusPoints = 0, BonusPointsEnterpriseStatus = 0, BonusPointsUseCarLimited = 0, IsOpenBounusMall = false }
      = reply.Data ?? {}
    useCommonStore().updateEnterpriseConfigInfo({ isOpenBonusPoints: IsOpenBonusPoints })
    changeSettings({ isOpenBonusPoints: IsOpenBonusPoints, BonusPointsEnterpriseStatus, BonusPointsUseCarLimited, IsOpenBounusMall })
    return reply
  }
  catch (reply) {
    HideLoading()
    if (reply) Toast((reply as { Msg?: string }).Msg)
    throw reply
  }
}
