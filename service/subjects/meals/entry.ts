/*
 * Answers the app's questions before a takeout meal: whether the member may order, and the saving
 * of a meal ahead of its order. A presave settles the phone number, builds the business record
 * unless the meal is private, and only then stores the meal in the world's shared map. The url it
 * returns leads to the ordering page, which finds the meal there by its id. The booking info reads
 * the same map to remind the member of meals still open.
 */
import { randomUUID } from 'node:crypto'
import {
  mealUses,
  type PresaveParams,
  unusableReasons,
  WaimaiGetBookingInfo,
  WaimaiPresave,
} from '../../../src/common/endpoints/meals/takeout'
import { answer, ok, refuse } from '../../machinery/answer'
import { asOrderCosts, objectionToCosts } from '../costs/costFields'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import { people } from '../members/people'
import { attributionInfoOf, hasFinanceSystem } from '../orderForm/firstGeneration'
import type { Business } from '../orders/record'
import { bindingOf, isUnfinished, orderingPageOf, restaurant, savedMealsOf } from './meals'

const hindrances = {
  [people.noHotels.phone]: { unusableWaimaiReasonType: unusableReasons.notOpened, warningMsg: '贵公司暂未开通外卖服务，请联系管理员' },
  [people.finance.phone]: { unusableWaimaiReasonType: unusableReasons.lowBalance, warningMsg: '企业账户余额不足，请联系管理员充值' },
  [people.owner.phone]: { unusableWaimaiReasonType: unusableReasons.suspended, warningMsg: '您的外卖权限已暂停，请联系管理员' },
}

// Without a hindrance the lookup gives undefined, so isUsable is true and the spread adds no
// fields.
answer(WaimaiGetBookingInfo, (_, { world, member }) => ok({
  phone: bindingOf(world, member).phone,
  isUsable: !hindrances[member.person.phone],
  ...hindrances[member.person.phone],
  processOrderList: [...savedMealsOf(world).values()]
    .filter(meal => meal.member === member && isUnfinished(world, meal))
    .map(meal => ({ id: meal.id, description: `您有一笔${meal.order ? '待支付' : '未完成'}的外卖订单：${restaurant}`, returnUrl: orderingPageOf(meal) })),
  FinanceCheckInfo: attributionInfoOf(member).FinanceCheckInfo,
}))

/** The enterprise's record of the meal, or why it is refused. */
function businessOf(member: Member, request: PresaveParams): Business | string {
  const { UseType = 0, Reason, ExternalBusinessOrderIds: applicationIds = [], CostCenterListV2 } = request
  const may = member.customer.PermittedBook
  // A UseType outside these three finds no permit and is refused like a forbidden one.
  const isPermitted = { [mealUses.trip]: may.Waimai, [mealUses.overtime]: may.WaimaiWork, [mealUses.other]: may.WaimaiOther }[UseType]
  const department = departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === request.DepartmentId)
  if (!isPermitted) return '根据贵司的差旅标准，您不能以此事由订餐'
  if (!department) return '请选择所属部门'
  if (!Reason) return '请填写外卖事由'
  if (UseType === mealUses.trip && may.NeedTravelForm === 2 && !applicationIds.length) return '请选择出差申请单'
  if (hasFinanceSystem(member) && !(request.ConsumeReasonsId && request.ProjectCentreId)) return '消费事由和项目中心不能为空'
  // A string from either check becomes the refusal, so the checks must give null or undefined to
  // let the record through.
  return hindrances[member.person.phone]?.warningMsg
    ?? objectionToCosts(CostCenterListV2)
    ?? { department: department.DepartmentName, reason: Reason, applicationIds, costCenters: asOrderCosts(CostCenterListV2) }
}

answer(WaimaiPresave, (request: PresaveParams & { IsTravelBussiness?: number }, { world, member }) => {
  // A number already bound wins over the one in the request.
  const binding = bindingOf(world, member)
  // The points page asks for no number.
  const phone = binding.phone || (request.IsUseBonusPointsPay ? member.person.phone : request.Phone ?? '')
  if (!/^1\d{10}$/.test(phone)) return refuse('请输入正确的手机号')
  // Only an explicit 0 makes the meal private; if the field is absent, the business rules apply.
  const business = request.IsTravelBussiness === 0 ? undefined : businessOf(member, request)
  if (typeof business === 'string') return refuse(business)

  // Bound only after both checks, so a refused request leaves the binding as it was.
  binding.phone = phone
  const meal = { id: randomUUID(), member, savedAt: world.clock.now(), phone, business, useType: business && request.UseType }
  savedMealsOf(world).set(meal.id, meal)
  return ok({ url: orderingPageOf(meal) })
})
