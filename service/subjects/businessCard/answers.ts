import { validateBudgetApi } from '../../../src/common/endpoints/enterprise/costCenters'
import {
  bindEnterprisePayApi,
  checkWaitPerfectApi,
  createPayReasonInfoApi,
  getAlipayPayLinkApi,
  getTripPayInfoApi,
  getTripPayInfoListApi,
  GetUserBindInfo,
  savePayInfoApi,
} from '../../../src/common/endpoints/payment/alipay'
import { answer, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { partnerPage, reachable } from '../../machinery/partnerPage'
import { route, svgReply } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { voucherPicture } from '../../pictures/voucher'
import { financeReasons } from '../costs/records'
import { type Member, membersOf } from '../members/members'
import { alipayOf, cardRulesOf, consumptions, payAtTill } from './records'

const alipay = '/partners/alipay'

route('GET', alipay, ({ req, html }) => html(req.query('back')
  ? partnerPage('支付宝', ['授权企业支付'], { agree: '同意绑定' })
  : partnerPage('支付宝', ['企业支付'], { pay: '确认付款' })))

/** Whoever pays has just given his reason for it. */
route('POST', alipay, ({ req, html, redirect }, world) => {
  const { payer: id, back } = req.query()
  if (back) return redirect(back, 303)
  const payer = membersOf(world).all.find(({ MemberId }) => MemberId === id)
  if (payer) payAtTill(world, payer)
  return html(partnerPage('支付宝', ['付款已完成，请返回商旅'], {}))
})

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
    isWriteReason: !!cardRulesOf(member),
    isWriteReasonRequiredInfo: cardRulesOf(member)?.fields ?? [],
  })
})

answer(bindEnterprisePayApi, ({ returnUrl }, { world, member }) => {
  if (member.enterprise.alipay !== 'open') return refuse('贵公司尚未邀请您使用商务卡')
  alipayOf(world, member).signStatus = 2
  return ok({ returnUrl: `${alipay}?back=${encodeURIComponent(reachable(returnUrl))}` })
})

answer(validateBudgetApi, (_, { member }) =>
  ok(cardRulesOf(member)?.isOverBudget ? { overBudget: true, message: '本月部门预算已用完，请联系管理员' } : { overBudget: false }))

answer(createPayReasonInfoApi, (reason, { world, member }) => {
  const consumeReason = financeReasons.find(({ id }) => id === reason.consumeReason)?.reason
  const { reasonDesc, customerEnterpriseName, consumeImageUrlList, travelOrderNo } = reason
  const given = [consumeReason, reasonDesc.trim(), customerEnterpriseName.trim(), consumeImageUrlList.length, travelOrderNo]
  if (cardRulesOf(member)?.fields.some((field, index) => field === 1 && !given[index])) return refuse('请完善管控信息')
  alipayOf(world, member).reason = { consumeReason, reasonDesc, customerEnterpriseName, consumeImageUrlList }
  return ok()
})

answer(getAlipayPayLinkApi, (_, { world, member }) => {
  const { signStatus, reason } = alipayOf(world, member)
  if (signStatus !== 1) return refuse('请先绑定支付宝账号')
  if (cardRulesOf(member) && !reason) return refuse('请先填写管控信息')
  return ok({ returnUrl: reason ? `${alipay}?payer=${encodeURIComponent(member.MemberId)}` : alipay })
})

const consumptionsOf = (member: Member, world: World) => alipayOf(world, member).signStatus === 1 ? consumptions(world, member) : []

answer(getTripPayInfoListApi, ({ pageSize, pageNum }, { world, member }) => {
  const all = consumptionsOf(member, world)
  return ok({ trippayInfoList: pageOf(all, pageNum, pageSize), totalCount: all.length })
})

answer(checkWaitPerfectApi, (_, { world, member }) => ok(consumptionsOf(member, world).some(({ waitPerfect }) => waitPerfect)))

answer(getTripPayInfoApi, ({ id }, { world, member }) => {
  const consumption = consumptionsOf(member, world).find(one => one.id === String(id))
  return consumption ? ok(consumption) : refuse('消费记录不存在')
})

answer(savePayInfoApi, ({ id, payCertificateImageUrlList }, { world, member }) => {
  const consumption = consumptionsOf(member, world).find(one => one.id === id)
  if (!consumption?.waitPerfect) return refuse(consumption ? '消费明细不可修改' : '消费记录不存在')
  if (!payCertificateImageUrlList.length) return refuse('请上传消费凭证')
  Object.assign(consumption, { payCertificateImageUrlList, waitPerfect: false })
  return ok()
})

route('GET', '/images/vouchers/receipt.svg', () => svgReply(voucherPicture))
