import type { BrokenRule, CheckedTraveller, NamedTraveller, Reason } from '../../../src/common/endpoints/orderForm/types'
import type { World } from '../../machinery/world'
import { type Member, membersOf } from '../members/members'
import { findTraveller } from '../travellers/travellers'

const ownWords = 142
const reasonsOf = (...texts: string[]): Reason[] =>
  [...texts.map((Reason, index) => ({ ReasonId: 131 + index, Reason })), { ReasonId: ownWords, Reason: '其他原因' }]
/** Lists of tickets begin with it. */
const placeholder = { ReasonId: 0, Reason: '请选择' }

/** By product type. */
const products: Record<number, { priceRule: number, priceRuleName: string, reasons: Reason[] }> = {
  1: { priceRule: 2, priceRuleName: '房价超出差旅标准', reasons: reasonsOf('协议酒店已满房', '临近客户公司', '会议指定酒店') },
  5: { priceRule: 1, priceRuleName: '票价超出差旅标准', reasons: [placeholder, ...reasonsOf('低价航班时间不合适', '陪同客户出行', '临时紧急出差')] },
  6: { priceRule: 3, priceRuleName: '座席超出差旅标准', reasons: [placeholder, ...reasonsOf('标准内座席已售完', '陪同客户出行', '临时紧急出差')] },
}

/** Those that need no words of the booker's own. */
export const listedReasonsOf = (productType: number) =>
  products[productType]?.reasons.filter(({ ReasonId }) => ReasonId && ReasonId !== ownWords) ?? []

interface Case {
  productType: number
  travellers: NamedTraveller[]
  /** Those for whom the price lies above the standard. */
  overPrice?: NamedTraveller[]
  priceRuleName?: string
  /** Other rules of the product that the booking breaks; without `travellers`, all break them. */
  furtherRules?: { type: number, name: string, travellers?: NamedTraveller[] }[]
}

/**
 * What every product's check of the travel standard answers. Breaking a rule needs approval, and so does every trip of
 * one who travels only under an application. Privileged staff break no rules.
 */
export function verdictOf(world: World, member: Member, { productType, travellers, overPrice = [], furtherRules = [], ...own }: Case) {
  const { priceRule, priceRuleName, reasons } = products[productType]!
  const broken = [{ type: priceRule, name: own.priceRuleName ?? priceRuleName, travellers: overPrice }, ...furtherRules]
    .map(rule => ({ ...rule, travellers: rule.travellers ?? travellers }))
    .filter(rule => rule.travellers.length && !member.person.isPrivilegeStaff)
  const hasApprover = membersOf(world).all.some(({ enterprise, customer }) => enterprise === member.enterprise && customer.IsApprover)

  function judge(traveller: NamedTraveller): CheckedTraveller {
    const { Id, CustomerId, Name } = traveller
    const { NeedTravelForm = 0, mayNotBook = '', CustomerName } = findTraveller(world, member, { Id, CustomerId }) ?? {}
    const IsOver = broken.some(rule => rule.travellers.includes(traveller))
    const isAlwaysApproved = hasApprover && NeedTravelForm === 2
    return {
      Id,
      CustomerId,
      Name: Name ?? CustomerName,
      NeedTravelForm,
      IsOver,
      IsCanBook: !mayNotBook,
      BookMsg: mayNotBook,
      IsNeedApprovalFlow: isAlwaysApproved || (hasApprover && IsOver),
      BookOverIsNeedApprovalFlow: hasApprover,
      BookNotOverIsNeedApprovalFlow: isAlwaysApproved,
    }
  }

  return {
    BreakRuleList: broken.map(({ type, name, travellers }): BrokenRule => ({
      BreakRuleType: type,
      BreakRuleTypeName: name,
      BreakRuleCustomerList: travellers.map(({ Name = '' }) => ({ CustomerName: Name })),
    })),
    BreakRuleReasonInfos: reasons,
    PassengerList: travellers.map(judge),
    IsUseZorvelApproval: hasApprover,
    priceRule,
  }
}
export type Verdict = ReturnType<typeof verdictOf>

/** Who pays the excess himself keeps the rule on the price. */
const rulesLeft = ({ BreakRuleList, priceRule }: Verdict, isSelfPaid = false) =>
  BreakRuleList.filter(({ BreakRuleType }) => !isSelfPaid || BreakRuleType !== priceRule)

export function needsApproval(verdict: Verdict, isSelfPaid?: boolean) {
  const isOver = rulesLeft(verdict, isSelfPaid).length > 0
  return verdict.PassengerList.some(passenger => isOver ? passenger.BookOverIsNeedApprovalFlow : passenger.BookNotOverIsNeedApprovalFlow)
}

interface Submitted {
  IsSelfPaid?: boolean
  BreakRuleMsg?: string
  ExternalBusinessOrderIds?: string[]
}

/** Why a business order with this verdict is refused; nothing when it is not. Some enterprises take a typed reason for an application. */
export function objectionTo(
  verdict: Verdict,
  { IsSelfPaid, BreakRuleMsg, ExternalBusinessOrderIds }: Submitted,
  needsApplications = true,
): string | undefined {
  const barred = verdict.PassengerList.find(({ IsCanBook }) => !IsCanBook)
  if (barred) return `${barred.Name}${barred.BookMsg}`
  const applicant = verdict.PassengerList.find(({ NeedTravelForm }) => NeedTravelForm === 2)
  if (needsApplications && applicant && !ExternalBusinessOrderIds?.some(Boolean)) return `${applicant.Name}必须选择出差单`
  if (rulesLeft(verdict, IsSelfPaid).length && !BreakRuleMsg) return '订单超出差旅标准，请填写超规原因'
}

/** For the order's record; nothing when it is within the standard. */
export function overStandardOf(verdict: Verdict, { IsSelfPaid, BreakRuleMsg = '' }: Submitted) {
  const rules = rulesLeft(verdict, IsSelfPaid).map(({ BreakRuleType, BreakRuleTypeName, BreakRuleCustomerList }) =>
    ({ type: Number(BreakRuleType), name: BreakRuleTypeName, travellers: BreakRuleCustomerList!.map(({ CustomerName }) => CustomerName) }))
  return rules.length ? { reason: BreakRuleMsg, rules } : undefined
}
