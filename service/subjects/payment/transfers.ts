import type { Dayjs } from 'dayjs'
import { RechargeOffline } from '../../../src/common/endpoints/payment/recharge'
import { answer, ok, refuse } from '../../machinery/answer'
import { worldPart } from '../../machinery/world'
import type { Member } from '../members/members'

/** Bank transfers that members have reported, the newest first. The agency's staff has yet to check them. */
export const transfersOf = worldPart(() => [] as { member: Member, amount: number, account: string, at: Dayjs }[])

export const isAmount = (text: string) => /^\d+(\.\d{1,2})?$/.test(text) && Number(text) > 0

answer(RechargeOffline, ({ RechargePrice, Account }, { world, member }) => {
  const amount = Number(RechargePrice)
  if (!isAmount(RechargePrice)) return refuse('充值金额不正确')
  if (!Account) return refuse('请填写打款账户')
  transfersOf(world).unshift({ member, amount, account: Account, at: world.clock.now() })
  return ok()
})
