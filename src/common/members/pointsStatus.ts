import { GetEnterpriseBonusPointsOpenStatus } from '../endpoints/points/points'
import { Toast } from '../feedback'
import { succeeded } from '../refusals'
import { askForMember, GetResultState, messageOf } from '../request'
import { changeSettings } from '../settings'
import { question } from './answers'

/** Asks whether the enterprise's points programme is open. A refusal is shown. */
export const getPointOpenStatus = question('isOpenBonusPoints', async () => {
  const reply = await askForMember(GetEnterpriseBonusPointsOpenStatus, {})
  if (reply && !GetResultState(reply)) Toast(messageOf(reply, ''))
  const { Data } = succeeded(reply)
  const { IsOpenBonusPoints = 0, BonusPointsEnterpriseStatus = 0, BonusPointsUseCarLimited = 0, IsOpenBounusMall = false } = Data ?? {}
  changeSettings({ isOpenBonusPoints: IsOpenBonusPoints, BonusPointsEnterpriseStatus, BonusPointsUseCarLimited, IsOpenBounusMall })
})
