import type { ConsumptionDetail } from '../../../src/common/endpoints/payment/alipay'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { people } from '../members/people'

interface CardRules {
  /** Type, description, customer, pictures, application: 0 hidden, 1 required, 2 optional. */
  fields: number[]
  isOverBudget?: boolean
  owesVouchers?: boolean
}

/** These members are bound already, give a reason before they pay, and add vouchers afterwards. */
const cardRules: Record<string, CardRules> = {
  [people.privileged.phone]: { fields: [1, 1, 2, 2, 2] },
  [people.owner.phone]: { fields: [1, 2, 0, 0, 0], isOverBudget: true },
  [people.applicant.phone]: { fields: [1, 1, 1, 1, 1] },
  [people.noHotels.phone]: { fields: [1, 2, 0, 0, 0], owesVouchers: true },
}
export const cardRulesOf = (member: Member): CardRules | undefined => cardRules[member.person.phone]

type Reason = Pick<ConsumptionDetail, 'consumeReason' | 'reasonDesc' | 'customerEnterpriseName' | 'consumeImageUrlList'>

/** The member's own Alipay account: 0 not bound to the enterprise's, 1 bound, 2 being bound. `reason` is that of his next payment. */
export const alipayOf = memberPart<{ signStatus: number, reason?: Reason }>((_, member) => ({ signStatus: cardRulesOf(member) ? 1 : 0 }))

const payees = ['滨江咖啡', '江畔花园酒店餐厅', '虹桥停车场', '城市快印', '云栖书店']
const paidBy = (member: Member) => ({ customerName: member.person.name, customerDepartment: member.enterprise.department })

/** Newest first. */
export const consumptions = memberPart(({ clock }, member) => payees.map((payeeName, index): ConsumptionDetail => {
  const rules = cardRulesOf(member)
  const isOffSet = index === 3 ? 1 : 0
  const payCertificateIsRequire = !!rules && !isOffSet
  const waitPerfect = !!rules?.owesVouchers && index === 0
  return {
    ...paidBy(member),
    ...(rules && { consumeReason: '客户拜访', reasonDesc: '与客户沟通方案', customerEnterpriseName: 'YFHZ' }),
    id: String(index + 1),
    payeeName,
    payAmount: 28 + index * 17.5,
    consumeDate: clock.now().subtract(index + 1, 'day').format('YYYY-MM-DD 12:30'),
    isOffSet,
    waitPerfect,
    payCertificateIsRequire,
    payCertificateImageUrlList: payCertificateIsRequire && !waitPerfect ? ['/images/vouchers/receipt.svg'] : [],
  }
}))

export function payAtTill(world: World, member: Member) {
  const account = alipayOf(world, member)
  if (!account.reason) return
  const all = consumptions(world, member)
  all.unshift({
    ...paidBy(member),
    ...account.reason,
    id: String(all.length + 1),
    payeeName: '临江小馆',
    payAmount: 186,
    consumeDate: world.clock.now().format('YYYY-MM-DD HH:mm'),
    isOffSet: 0,
    waitPerfect: true,
    payCertificateIsRequire: true,
  })
  delete account.reason
}
