import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, openPage, reLaunch } from '@/kit/page'
import { getIndexPageUrl } from '@/common/app'
import { SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { GetEnterpriseConfigListByConfigType, getBusinessStatusByBusinessIdsApi } from '@/common/endpoints/enterprise/config'
import { GetEnterpriseBonusPointsOpenStatus } from '@/common/endpoints/points/points'
import { getTravelSubsidyPatternConfigApi } from '@/common/endpoints/subsidies/subsidies'
import { learn } from '@/common/members/answers'
import { changeAccount } from '@/common/members/login'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { reloadWithOrders } from '@/common/orderNews'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { loadEdition } from '@/mixins/signIn/start'
import { editions } from '../../../service/subjects/members/enterprises'
import { startService } from '../../../service/testing'
import { keepToOwnEdition } from './ownEdition'
import { changeEdition, switchEnterprise } from './switchEnterprise'

let service: ReturnType<typeof startService>
let refreshed: ReturnType<typeof vi.fn<() => void>>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  refreshed = vi.fn()
  effectScope(true).run(() => onEvent('refershData', refreshed))
})
const account = (index: number) => GetSettings().Customers![index]!

test('the other account signs in, and pages hear of it when the enterprise is known', async () => {
  const { Customers } = GetSettings()
  useCommonStore().setTravelBillCanChange(false)
  await loadEdition()
  switchEnterprise(account(1))
  const { EnterpriseId, MemberId, Token } = account(1)
  const { MemberInfo, ...settings } = GetSettings()
  expect(settings).toMatchObject({ Customers, EnterpriseId, CompanyName: '云栖设计有限公司', ProcessInstanceId: '', EnterpriseKey: '' })
  expect(MemberInfo).toMatchObject({ MemberId, Token })
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce())
  expect(GetSettings()).toMatchObject({ departmentName: '设计部', needTravelBill: true, haveScgyModule: true, openFinanceSystem: 0 })
  await vi.waitFor(() => {
    expect(GetSettings()).toMatchObject({ isOpenBonusPoints: 1, enterpriseOpenStatus: 1, tripayIsInvite: false, isPrivilegeStaffs: false })
    const { agentPlatId } = editions.korbin
    expect(useCommonStore()).toMatchObject({ hasSubsidyPermission: true, travelBillCanChange: true, agentPlatId })
  })
})

test('what does not come is unknown, not as in the former enterprise; pages are not told, and the account stays', async () => {
  changeSettings({ needTravelBill: true, businessTripForTravelers: true })
  useCommonStore().setTravelBillCanChange(false)
  service.failNext(getBusinessStatusByBusinessIdsApi.address)
  service.failNext(GetEnterpriseConfigListByConfigType.address)
  switchEnterprise(account(1))
  await vi.waitFor(() => expect(GetSettings().isOpenBonusPoints).toBe(1))
  const { needTravelBill, businessTripForTravelers, openFinanceSystem } = GetSettings()
  expect([needTravelBill, businessTripForTravelers, openFinanceSystem, useCommonStore().travelBillCanChange])
    .toEqual([undefined, undefined, undefined, true])

  switchEnterprise(account(0))
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce())
  refreshed.mockClear()
  service.failNext(SearchDepartmentOrProject.address)
  switchEnterprise(account(1))
  await vi.waitFor(() => expect(service.calls(getTravelSubsidyPatternConfigApi.address)).toHaveLength(1))
  await vi.waitFor(() => expect(GetSettings().openFinanceSystem).toBe(0))
  expect([refreshed.mock.calls.length, GetSettings().CompanyName]).toEqual([0, '云栖设计有限公司'])
  switchEnterprise(account(0))
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce())
})

test('whoever changes his mind while an answer is awaited hears that of his last choice', async () => {
  const arrive = service.slow(GetEnterpriseBonusPointsOpenStatus.address)
  const learning = learn(getPointOpenStatus)
  await vi.waitFor(() => expect(service.calls(GetEnterpriseBonusPointsOpenStatus.address)).toHaveLength(1))
  changeAccount(account(1), {})
  arrive()
  expect(await learning).toMatchObject({ CompanyName: '云栖设计有限公司', isOpenBonusPoints: 1 })
})

test('a tab that starts with the edition of the former enterprise asks for its own, and goes to its home', async () => {
  await loadEdition()
  changeAccount(account(1), {})
  const home = getIndexPageUrl()
  reLaunch(home)
  await keepToOwnEdition()
  const { agentPlatId } = editions.korbin
  expect([home, useCommonStore().agentPlatId, addressOf(currentPage()!)])
    .toEqual(['/pages/index3.0/veldra/index', agentPlatId, '/pages/index3.0/index'])
})

test('whoever comes to another home before his edition is known goes on to its own', async () => {
  service.signIn('consultant')
  for (const home of ['/pages/index3.0/index', '/pages/index/index'] as const) {
    changeAccount(account(2), {})
    await loadEdition()
    changeAccount(account(0), {})
    reLaunch(home)
    await changeEdition()
    expect(addressOf(currentPage()!)).toBe('/pages/index3.0/veldra/index')
  }
})

test('a list of orders that stays open loads again, with the other account', async () => {
  const loadedFor: unknown[] = []
  openPage(() => {
    reloadWithOrders(async () => !!loadedFor.push(GetSettings().MemberInfo!.MemberId))
    return {}
  })
  switchEnterprise(account(1))
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce())
  expect(loadedFor).toEqual([account(1).MemberId])
})
