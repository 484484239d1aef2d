import {
  bindEnterprisePayApi,
  checkWaitPerfectApi,
  getAlipayPayLinkApi,
  getTripPayInfoListApi,
  GetUserBindInfo,
} from '../../../src/common/endpoints/payment/alipay'
import { answer, ok, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { alipayOf, consumptions } from './records'

const alipay = { returnUrl: '/partners/alipay' }

route('GET', '/partners/alipay', ({ html }) => html(
  '<!doctype html><meta name="viewport" content="width=device-width"><title>Alipay</title><p>Alipay would open here. Go back to the app.',
))

answer(GetUserBindInfo, (_, { world, member }) => {
  const { enterprise } = member
  const { signStatus } = alipayOf(world, member)
  // A binding in progress is reported once; the next call finds it finished.
  if (signStatus === 2) alipayOf(world, member).signStatus = 1
  return ok({
    enterpriseContractStatus: enterprise.alipay !== 'none',
    enterpriseOpenStatus: Number(enterprise.alipay !== 'none'),
    isInvite: enterprise.alipay === 'open',
    tipsMsg: enterprise.alipay === 'uninvited' ? '贵公司尚未邀请您使用商务卡，请联系管理员' : '',
    signStatus,
    personalBindStatus: signStatus,
    isWriteReason: false,
    isWriteReasonRequiredInfo: [],
  })
})

answer(bindEnterprisePayApi, (_, { world, member }) => {
  if (member.enterprise.alipay !== 'open') return refuse('贵公司尚未邀请您使用商务卡')
  alipayOf(world, member).signStatus = 2
  return ok(alipay)
})

answer(getAlipayPayLinkApi, (_, { world, member }) =>
  alipayOf(world, member).signStatus === 1 ? ok(alipay) : refuse('请先绑定支付宝账号'))

const consumptionsOf = (member: Member, world: World) => alipayOf(world, member).signStatus === 1 ? consumptions(world.clock) : []

answer(getTripPayInfoListApi, ({ pageSize, pageNum }, { world, member }) =>
  ok({ trippayInfoList: consumptionsOf(member, world).slice((pageNum - 1) * pageSize, pageNum * pageSize) }))

answer(checkWaitPerfectApi, (_, { world, member }) => ok(consumptionsOf(member, world).some(({ waitPerfect }) => waitPerfect)))
