import { GetEnterpriseBonusPointsOpenStatus } from '../endpoints/points/points'
import { succeeded } from '../refusals'
import { askForMember } from '../request'
import { changeSettings } from '../settings'
import { question } from './answers'

/** Asks whether the enterprise's points programme is open. */
export const getPointOpenStatus = question('isOpenBonusPoints', async () => {
  const { Data } = succeeded(await askForMember(GetEnterpriseBonusPointsOpenStatus, {}))
  const { IsOpenBonusPoints = 0, BonusPointsEnterpriseStatus = 0, BonusPointsUseCarLimited = 0, IsOpenBounusMall = false } = Data ?? {}
  changeSettings({ isOpenBonusPoints: IsOpenBonusPoints, BonusPointsEnterpriseStatus, BonusPointsUseCarLimited, IsOpenBounusMall })
})
