import { GetBookingInfos, ValidateBookableFast } from '../../../src/common/endpoints/car/booking'
import { answer, ok, refuse } from '../../machinery/answer'
import { termsOf } from '../carOrders/calls'
import { bookingInfoOf, suppliersOf, usabilityOf, useTypesOf } from './booking'

answer(GetBookingInfos, (_, { world, member }) => ok({
  ...bookingInfoOf(world, member),
  SupplierTypes: suppliersOf(member),
  DefaultSupplierType: suppliersOf(member).at(-1),
  DepartmentInfoList: member.departments,
  NeedTravelForm: member.customer.PermittedBook.NeedTravelForm,
  NeedTravelFormUseType: [1],
  NotifyTips: '因公用车请如实选择用车事由，行程将同步给企业',
}))

answer(ValidateBookableFast, (request, { world, member }) => {
  const isBusiness = request.PayerType === 0
  const isAllowed = !isBusiness || useTypesOf(world, member).some(({ UseType, IsUsable }) => IsUsable && UseType === request.CarUseType)
  if (!isAllowed) return { ...refuse('校验未通过'), data: { IsUsable: false, WarningMsg: '您不能使用该用车类型' } }
  const usability = usabilityOf(world, member)
  if (isBusiness && !usability.IsUsable) return { ...refuse('校验未通过'), data: usability }
  const terms = termsOf(world, member, request, isBusiness)
  return 'message' in terms ? terms : ok({ IsUsable: true })
})
