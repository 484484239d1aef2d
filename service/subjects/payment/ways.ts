/*
 * Decides which ways of paying are offered for a payable, and takes the payment in the chosen one.
 * `takePayment` checks the enterprise's balance, lets the payable settle, and only then moves the
 * money and points, so a refusal leaves both untouched. The logos that the ways point to are drawn
 * here too.
 */
import { payTypes, type PayWay } from '../../../src/common/endpoints/payment/pay'
import { route, svgReply } from '../../machinery/routes'
import { hasPoints, pointsFor, refundPoints, spendPoints } from '../points/points'
import type { Payable, Payer } from './payables'

/**
 * Yuan: an amount of exactly 100 already gets 20 off, if the payable takes offers.
 */
const weChatOffer = { from: 100, off: 20 }

const logos: Record<number, [sign: string, colour: string]> = {
  [payTypes.company]: ['企', '#6f63f2'],
  [payTypes.alipay]: ['支', '#057bff'],
  [payTypes.weChat]: ['微', '#00b894'],
  [payTypes.points]: ['分', '#fa8c16'],
  [payTypes.lianLian]: ['卡', '#4e545e'],
}

route('GET', '/images/pay/:type', ({ req }) => {
  // `parseInt` stops at the dot, so the `.svg` ending does no harm. An unknown type leaves `logo`
  // undefined.
  const logo = logos[Number.parseInt(req.param('type'))]
  return svgReply(logo && `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
    <rect width="32" height="32" rx="9" fill="${logo[1]}"/>
    <text x="16" y="22" fill="#fff" font-size="17" font-weight="600" font-family="sans-serif" text-anchor="middle">${logo[0]}</text></svg>`)
})

/** The first that can be chosen is preselected. */
export function waysToPay(payable: Payable, { world, member }: Payer): PayWay[] {
  const { amount, companyShare, isBusiness, takesOffers, prefersWebPay } = payable
  const way = (Type: number, Title: string, Body: string, canChoose = true, CouponsAmount?: number): PayWay =>
    ({ Type, Title, Body, Logo: `/images/pay/${Type}.svg`, IsSelect: 0, IsCanSelect: Number(canChoose), CouponsAmount })
  const { from, off } = weChatOffer
  const hasOffer = takesOffers && amount >= from
  const { points, yuan } = pointsFor(world, member, amount)
  // Points must cover the whole amount; otherwise the way is listed but cannot be chosen.
  const hasEnough = yuan === amount

  // Conditions that fail leave a falsy entry, which the filter removes. The enterprise's account
  // stays visible but closed when it already bears a share, since the rest is the member's to pay.
  const ways = [
    prefersWebPay && way(payTypes.lianLian, '连连支付', '银行卡网页支付'),
    isBusiness && way(payTypes.company, '企业账户', companyShare ? '超标部分需个人支付' : member.enterprise.index.EnterpriseName, !companyShare),
    way(payTypes.alipay, '支付宝', '推荐已安装支付宝的用户使用'),
    way(payTypes.weChat, '微信支付', hasOffer ? `满${from}元立减${off}元` : '推荐已安装微信的用户使用', true, hasOffer ? off : undefined),
    takesOffers && hasPoints(member) && way(payTypes.points, '积分支付', hasEnough ? `使用${points}积分` : '可用积分不足', hasEnough),
  ].filter(way => !!way)
  // Alipay is in every list and can always be chosen, so `find` has a result.
  ways.find(way => way.IsCanSelect)!.IsSelect = 1
  return ways
}

/** Moves the money and tells the payable; gives the reason when that cannot be done. */
export function takePayment(payable: Payable, { Type, CouponsAmount = 0 }: PayWay, { world, member }: Payer): string | undefined {
  const { serialNo, productType, title, amount, companyShare = 0 } = payable
  const account = member.enterprise.index
  const book = (yuan: number) => void (account.AccountBalance = Math.round(((account.AccountBalance ?? 0) + yuan) * 100) / 100)
  // For 80 from the member and 220 from the enterprise, paying by Alipay charges the account 220.
  // Paid by the account itself, the full amount is charged.
  const charge = Type === payTypes.company ? amount : companyShare
  // Checked before `settle`, which records the purchase and is not undone here.
  if (charge > (account.AccountBalance ?? 0)) return '企业账户余额不足，请联系管理员充值'

  // `settle` runs only without an objection. The callback is kept by the payable for later and
  // returns exactly this charge, and the points if they were used.
  const refusal = payable.objection ?? payable.settle({ type: Type, reduction: CouponsAmount }, () => {
    book(charge)
    if (Type === payTypes.points) refundPoints(world, member, serialNo)
  })
  if (refusal) return refusal
  book(-charge)
  if (Type === payTypes.points) {
    spendPoints(world, member, { serialNo, productLine: productType, descriptions: title, points: pointsFor(world, member, amount).points })
  }
}
