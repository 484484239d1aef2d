import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { carEndpoints } from '../src/common/endpoints/car'
import { type ApplicationsParams, commonEndpoints } from '../src/common/endpoints/common'
import { expenseControlEndpoints } from '../src/common/endpoints/expenseControl'
import { getMyValidCouponCountApi, getReadFlagApi } from '../src/common/endpoints/member'
import { getBusinessStatusByBusinessIdsApi } from '../src/common/endpoints/platform'
import { takeoutEndpoints } from '../src/common/endpoints/takeout'
import { getTravelSubsidyPatternConfigApi } from '../src/common/endpoints/travelSubsidy'
import { bindEnterprisePayApi, checkWaitPerfectApi, getAlipayPayLinkApi, getTripPayInfoListApi } from '../src/common/endpoints/tripay'
import { answer, ok, okFields, refuse } from './answer'
import type { Member, World } from './world'
import { applications, isFor } from './world/applications'
import { accountBookOf, banners, consumptions } from './world/home'
import { isOrderOf } from './world/orders'

// ---- the enterprise

answer(commonEndpoints.GetEnterpriseConfigs, ({ ConfigType }, { member }) => ok({ IsValid: member.enterprise.configs[ConfigType] === '1' }))

answer(getBusinessStatusByBusinessIdsApi, (ids, { member }) =>
  ok(ids.map(businessId => ({ businessId, openStatus: Number(member.enterprise.modules.includes(businessId)) }))))

answer(getTravelSubsidyPatternConfigApi, () => ok({ generativeRule: 2 }))

answer(b2bEndpoints.SearchDepartmentOrProject, ({ Type }, { member }) => okFields({ DepartmentList: Type === 1 ? member.departments : [] }))

// ---- what a home shows

answer(b2bEndpoints.GetBannerList, () => okFields({ Result: banners }))

answer(getMyValidCouponCountApi, () => ok({ CouponCount: 3 }))

answer(commonEndpoints.GetOrderList, ({ ProductType, Page }, { world, member }) => {
  const orders = world.orders.filter(isOrderOf(member)).filter(order => !ProductType || order.ProductType === ProductType)
  return ok({ OrderList: orders.slice((Page.Index - 1) * Page.Size, Page.Index * Page.Size) })
})

answer(commonEndpoints.GetToDoApproveListSummary, (_, { member }) => ok({ DataCount: member.customer.IsApprover ? 2 : 0 }))
answer(getReadFlagApi, (_, { world, member }) => ok(world.orders.filter(isOrderOf(member)).filter(({ isNewFailure }) => isNewFailure).length))

const applicationsOf = (_: ApplicationsParams, { world, member }: { world: World, member: Member }) => ok({
  ProcessInstanceList: Object.entries(applications).filter(([, application]) => isFor(member, application!)).map(([ProcessInstanceId, application]) => {
    const { from, to, startsIn, endsIn, reason, companions } = application!
    const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
    return {
      ProcessInstanceId,
      ProductType: 0,
      BusinessTripReason: reason,
      TogetherPassengers: companions,
      TravelList: [{
        ProductType: 0,
        IsExpired: false,
        Values: [{ Name: '出发城市', Value: from }, { Name: '目的城市', Value: to }, { Name: '开始时间', Value: day(startsIn) }, { Name: '结束时间', Value: day(endsIn) }],
      }],
    }
  }),
})
answer(commonEndpoints.GetExternalOrderInfos, applicationsOf)
answer(commonEndpoints.GetExternalOrderInfosForIndex, applicationsOf)

answer(b2bEndpoints.GetMyAccountBook, (_, { member }) => okFields({ Result: accountBookOf(member.enterprise) }))
answer(expenseControlEndpoints.GetMyAccountBook, (_, { member }) => ok(accountBookOf(member.enterprise)))

// ---- the business card

const alipay = { returnUrl: '/desk/alipay' }

answer(commonEndpoints.GetUserBindInfo, (_, { member }) => {
  const { alipaySignStatus: signStatus, enterprise } = member
  // By the next time one asks, Alipay will have bound the account.
  if (signStatus === 2) member.alipaySignStatus = 1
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

answer(bindEnterprisePayApi, (_, { member }) => {
  if (member.enterprise.alipay !== 'open') return refuse('贵公司尚未邀请您使用商务卡')
  member.alipaySignStatus = 2
  return ok(alipay)
})

answer(getAlipayPayLinkApi, (_, { member }) => (member.alipaySignStatus === 1 ? ok(alipay) : refuse('请先绑定支付宝账号')))

const consumptionsOf = ({ alipaySignStatus }: { alipaySignStatus: number }, world: World) => (alipaySignStatus === 1 ? consumptions(world.clock) : [])

answer(getTripPayInfoListApi, ({ pageSize, pageNum }, { world, member }) =>
  ok({ trippayInfoList: consumptionsOf(member, world).slice((pageNum - 1) * pageSize, pageNum * pageSize) }))

answer(checkWaitPerfectApi, (_, { world, member }) => ok(consumptionsOf(member, world).some(({ waitPerfect }) => waitPerfect)))

// ---- orders that open at their supplier

answer(carEndpoints.Order.FetchTicekt, ({ OrderSerialNo }) => ok({ WebAppEntryUrl: `https://car.example/orders/${OrderSerialNo}` }))
answer(takeoutEndpoints.WaimaiGetDetailUrl, ({ OrderSerialNo }) => ok(`https://takeout.example/orders/${OrderSerialNo}`))
