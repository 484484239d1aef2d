import { beforeEach, expect, test } from 'vitest'
import { deployment } from '@/common/deployment'
import { getBusinessStatusByBusinessIdsApi, GetEnterpriseConfigListByConfigType } from '@/common/endpoints/enterprise/config'
import { GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { publicConfigKey as key } from '@/common/products'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { type AppConfig, useConfigStore } from '@/common/store/config'
import { ok, startService } from '../../../service/testing'
import { getEnterpriseConfigs } from './enterprise'
import { getPublicConfigSetting } from './switches'
import { initTripay } from './tripay'

let service: ReturnType<typeof startService>
let configs: Record<number, string>
beforeEach(() => {
  service = startService()
  configs = service.signIn('traveller').enterprise.configs = {}
})

const nothingSet: Partial<AppConfig> = {
  carServiceProvider: [2],
  canCreateTravelBill: false,
  showBottomNavbar: 0,
  hideIndexTakeOut: false,
}

test.each<[Record<number, string>, Partial<AppConfig>, Partial<Settings>?]>([
  [{}, nothingSet, { openFinanceSystem: 0, trainTransferOpen: false, hideTravelBillInvoiceTitle: false }],
  [{ [key.carServiceProvider]: '2,3' }, { carServiceProvider: [2, 3] }],
  [{ [key.carServiceProvider]: '' }, { carServiceProvider: [2] }],
  [{ [key.budgetByTravelBill]: '{"ProductType":[1,5]}' }, { provisionalBudget: [1, 5] }],
  [{ [key.budgetByTravelBill]: '{"ProductType' }, { provisionalBudget: [] }],
  // Some switches are on when they are listed at all, others only with the value 1.
  [{ [key.hideIndexTakeOut]: '0', [key.canCreateTravelBill]: '0' }, { hideIndexTakeOut: true, canCreateTravelBill: false }],
  [{ [key.lineIndexBottomNavbar]: '2' }, { showBottomNavbar: 2 }],
  [{ [key.lineIndexBottomNavbar]: '' }, { showBottomNavbar: 1 }],
  [
    { [key.openFinanceSystem]: '1', [key.openTrainTransfer]: '1', [key.hideTravelBillInvoiceTitle]: '' },
    {},
    { openFinanceSystem: 1, trainTransferOpen: true, hideTravelBillInvoiceTitle: true },
  ],
])('%j', async (values, config, settings = {}) => {
  delete configs[key.openTrainTransfer]
  Object.assign(configs, values)
  expect(await getPublicConfigSetting()).toBe(true)
  expect(useConfigStore().appConfig).toMatchObject(config)
  expect(GetSettings()).toMatchObject(settings)
})

test.each([['12', true], ['0', false]])('rides with the codes %s need a reason: %s', async (codes, isNeeded) => {
  configs[key.travelCarNeedReason] = codes
  await getPublicConfigSetting()
  expect(useConfigStore().travelCarNeedReason).toBe(isNeeded)
})

test('one channel has a bar of its own; without an answer everything stays', async () => {
  configs[key.lineIndexBottomNavbar] = '2'
  changeSettings({ RefId: deployment.startRouteRefId })
  await getPublicConfigSetting()
  expect(useConfigStore().appConfig.showBottomNavbar).toBe(1)

  delete configs[key.lineIndexBottomNavbar]
  service.failNext(GetEnterpriseConfigListByConfigType.address)
  expect(await getPublicConfigSetting()).toBe(false)
  expect(useConfigStore().appConfig.showBottomNavbar).toBe(1)
})

test('an enterprise of which the service tells no modules and no contract has none', async () => {
  service.world.empties = 'absent'
  service.answerNext(getBusinessStatusByBusinessIdsApi.address, ok([]))
  service.answerNext(GetUserBindInfo.address, ok())
  changeSettings({ haveScgyModule: true, needTravelBill: true, enterpriseContractStatus: true })
  expect([await getEnterpriseConfigs(), await initTripay()]).toEqual([true, true])
  expect(GetSettings()).toMatchObject({ haveScgyModule: false, needTravelBill: false, enterpriseContractStatus: false })
})
