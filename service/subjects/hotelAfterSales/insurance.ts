import {
  ApplyForCompensation,
  ApplyForSupply,
  GetInsuranceDetail,
  GetProcessDetail,
  type HotelInsurance,
  type InsuranceClaim,
} from '../../../src/common/endpoints/hotel/insurance'
import { answer, ok, refuse } from '../../machinery/answer'
import { fixedStay } from '../hotelOrders/fixed'
import type { CancelInsurance } from '../hotelOrders/product'
import { fixing } from '../orders/fixing'
import { fixedOrders, ownOrder, visibleOrder } from '../orders/orders'
import { sumOf } from '../orders/record'

declare module '../hotelOrders/product' {
  interface CancelInsurance {
    /** Addresses of the pictures that were handed in. */
    proofs?: string[]
  }
}

fixedOrders('paid claim', (fix, world) => {
  const { at, by } = fixing(world)
  const stay = fixedStay(world, 321002, -20, 1, { insurance: { status: 100, premium: 18 } })
  fix('H20260023', { ...by('finance'), state: 'done', createdAt: at(-22, '09:00'), ...stay })
})

const notInsured = '该订单没有投保'
const progress = '理赔进度'

const statuses: Record<number, { name: string, link?: string, claim?: InsuranceClaim }> = {
  10: { name: '待投保' },
  20: { name: '投保成功', link: '申请理赔' },
  30: { name: '可申请理赔', link: '申请理赔' },
  60: { name: '理赔审核中', link: progress, claim: { Status: 51, Title: '理赔审核中', Description: '材料已提交，保险公司将在7~15个工作日内完成审核' } },
  70: { name: '资料待完善', link: '补充材料', claim: { Status: 52, Title: '资料待完善' } },
  80: { name: '理赔失败', claim: { Status: 55, Title: '理赔失败' } },
  90: { name: '理赔成功', link: progress, claim: { Status: 53, Title: '审核通过', Description: '理赔款将在3个工作日内到账' } },
  100: { name: '已赔付', link: progress, claim: { Status: 54, Title: '理赔完成', Description: '理赔款已退回原支付账户', IsPay: true } },
}

export const insuranceView = ({ status, premium, reply }: CancelInsurance, orderNo: string): HotelInsurance => ({
  Status: status,
  StatusFormat: statuses[status]?.name ?? '投保失败',
  ButtomName: statuses[status]?.link,
  PolicyNo: status >= 20 ? `PHC${orderNo.slice(1)}` : undefined,
  Premium: premium,
  Reply: reply,
})

answer(GetInsuranceDetail, ({ OrderSerialNo }, { world, member }) => {
  const insurance = visibleOrder(world, member, OrderSerialNo, 'hotel')?.details.insurance
  return insurance ? ok(insuranceView(insurance, OrderSerialNo)) : refuse(notInsured)
})

answer(GetProcessDetail, ({ OrderSerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'hotel')
  if (!order?.details.insurance) return refuse(notInsured)
  const { status, reply, proofs = ['/images/insurance/order.svg', '/images/insurance/fees.svg'] } = order.details.insurance
  const claim = statuses[status]?.claim
  if (!claim) return refuse('该订单还没有申请理赔')
  const MoneyDescription = status >= 90 ? `￥${sumOf(order.lines.filter(({ kind }) => kind === 'room'))}` : undefined
  return ok({ ...claim, Replay: reply, MoneyDescription, Stuffs: proofs })
})

for (const [endpoint, status, refusal] of [[ApplyForCompensation, 30, '当前不能申请理赔'], [ApplyForSupply, 70, '当前无需补充材料']] as const) {
  answer(endpoint, ({ OrderSerialNo, Stuffs }, { world, member }) => {
    const insurance = ownOrder(world, member, OrderSerialNo, 'hotel')?.details.insurance
    if (!insurance) return refuse(notInsured)
    if (insurance.status !== status) return refuse(refusal)
    if (Stuffs.length < 2) return refuse('理赔材料不完整')
    Object.assign(insurance, { status: 60, reply: undefined, proofs: [...insurance.proofs ?? [], ...Stuffs] })
    return ok()
  })
}
