import type { ConfigQuery } from '@/common/endpoints/enterprise/config'
import { inChannel } from '@/common/channels'
import { question, whenKnown } from '@/common/members/answers'
import { productTypeConfig, publicConfigKey as key } from '@/common/products'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { askForSwitches, takeTripSwitches } from '@/mixins/member/enterpriseConfig'

declare module '@/common/settings' {
  interface Settings {
    /** 1: the enterprise books through its finance system. */
    openFinanceSystem?: number
    trainTransferOpen?: boolean
    businessTripForTravelers?: boolean
    hideTravelBillInvoiceTitle?: boolean
  }
}

const asked = (ProductType: number, ...codes: number[]): ConfigQuery[] => codes.map(ConfigType => ({ ConfigType, ProductType }))

const queries = [
  ...asked(
    0,
    key.channelCustomer,
    key.openFinanceSystem,
    key.canCreateTravelBill,
    key.dynamicDifferentialStandard,
    key.internationalBusiness,
    key.lineIndexBottomNavbar,
    key.businessTripForTravelers,
    key.shieldPrivateCarTab,
    key.openSavingBonus,
    key.hideIndexTakeOut,
    key.hideIndexBusinessCard,
    key.hideIndexPrivateUseCar,
    key.hideIndexTravelBill,
    key.hideTravelBillInvoiceTitle,
    key.privilegeStaffShowTravelForm,
    key.travelBillCanChange,
    key.showSuperEconomy,
  ),
  ...asked(productTypeConfig.train, key.openTrainTransfer),
  ...asked(
    productTypeConfig.car,
    key.carServiceProvider,
    key.budgetByTravelBill,
    key.temporaryCarNotNeedReason,
    key.travelCarNeedReason,
    key.isDidiIndependent,
  ),
]

/** Reads the enterprise's switches into the app's configuration and the settings record. */
export const getPublicConfigSetting = question('openFinanceSystem', async () => {
  const values = await askForSwitches(queries)
  await takeTripSwitches(values)
  const isListed = (code: number) => values.has(code)
  const isOn = (code: number) => values.get(code) === '1'

  useConfigStore().setAppConfig({
    carServiceProvider: (values.get(key.carServiceProvider) || '2').split(',').map(Number),
    provisionalBudget: budgetProducts(values.get(key.budgetByTravelBill)),
    temporaryCarNotNeedReason: isOn(key.temporaryCarNotNeedReason),
    carReasonRequiredCode: values.get(key.travelCarNeedReason) ?? '',
    isDidiEntrance: isListed(key.isDidiIndependent),
    shieldPrivateCarTab: isListed(key.shieldPrivateCarTab),
    isChannelCustomer: isListed(key.channelCustomer),
    isDynamicStandard: isListed(key.dynamicDifferentialStandard),
    isInternationalDisabled: isListed(key.internationalBusiness),
    canCreateTravelBill: isOn(key.canCreateTravelBill),
    openSavingBonus: isOn(key.openSavingBonus),
    privilegeStaffShowTravelForm: isListed(key.privilegeStaffShowTravelForm),
    showBottomNavbar: bottomNavbar(values.get(key.lineIndexBottomNavbar)),
    hideIndexTakeOut: isListed(key.hideIndexTakeOut),
    hideIndexBusinessCard: isListed(key.hideIndexBusinessCard),
    hideIndexPrivateUseCar: isListed(key.hideIndexPrivateUseCar),
    hideIndexTravelBill: isListed(key.hideIndexTravelBill),
  })
  changeSettings({
    openFinanceSystem: Number(values.get(key.openFinanceSystem)) || 0,
    trainTransferOpen: isOn(key.openTrainTransfer),
    businessTripForTravelers: isOn(key.businessTripForTravelers),
    hideTravelBillInvoiceTitle: isListed(key.hideTravelBillInvoiceTitle),
  })
})

/** For a home, where he chooses or drops the application of a trip: not if the enterprise keeps it fixed. */
export const ifApplicationChanges = (change: () => unknown) =>
  whenKnown(getPublicConfigSetting, () => useCommonStore().travelBillCanChange && change())

function budgetProducts(json = ''): number[] {
  try {
    const { ProductType } = JSON.parse(json)
    return Array.isArray(ProductType) ? ProductType : []
  }
  catch {
    return []
  }
}

function bottomNavbar(value?: string): number {
  if (value === undefined) return 0
  return inChannel('plainLineBar') ? 1 : Number(value) || 1
}
