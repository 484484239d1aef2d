import { defineStore } from 'pinia'

/** The enterprise's switches, as the home page has last read them. */
export interface AppConfig {
  /** Codes of the rides that need a reason. */
  carReasonRequiredCode: string
  temporaryCarNotNeedReason: boolean
  shieldPrivateCarTab: boolean
  canCreateTravelBill: boolean
  openSavingBonus: boolean
  /** Products whose budget a travel application sets. */
  provisionalBudget: number[]
  isDynamicStandard: boolean
  isChannelCustomer: boolean
  carServiceProvider: number[]
  /** DiDi has an entrance of its own. */
  isDidiEntrance: boolean
  privilegeStaffShowTravelForm?: boolean
  isInternationalDisabled: boolean
  /** The bar at the foot of the line index: 0 none, 1 and 2 two choices of entries. */
  showBottomNavbar: number
  /** Entries that the home page hides. */
  hideIndexTakeOut: boolean
  hideIndexPrivateUseCar: boolean
  hideIndexTravelBill: boolean
  hideIndexBusinessCard: boolean
}

export const useConfigStore = defineStore('config', {
  state: () => ({
    appConfig: {
      carReasonRequiredCode: '',
      temporaryCarNotNeedReason: false,
      shieldPrivateCarTab: false,
      canCreateTravelBill: false,
      openSavingBonus: false,
      provisionalBudget: [],
      isDynamicStandard: false,
      isChannelCustomer: false,
      carServiceProvider: [],
      isDidiEntrance: false,
      isInternationalDisabled: false,
      showBottomNavbar: 0,
      hideIndexTakeOut: false,
      hideIndexPrivateUseCar: false,
      hideIndexTravelBill: false,
      hideIndexBusinessCard: false,
    } as AppConfig,
  }),
  getters: {
    openSavingBonus: (state): boolean => state.appConfig.openSavingBonus,
    /** Rides on a business trip need a reason. */
    travelCarNeedReason: (state): boolean => /[12]/.test(state.appConfig.carReasonRequiredCode),
  },
  actions: {
    setAppConfig(config: Partial<AppConfig>) { Object.assign(this.appConfig, config) },
  },
})
