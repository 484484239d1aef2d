import { defineStore } from 'pinia'

/** The enterprise's switches, as the home page has last read them. */
export interface AppConfig {
  /** Codes of the rides that need a reason. */
  carReasonRequiredCode: string
  temporaryCarNotNeedReason: boolean
  openSavingBonus: boolean
  /** Products whose budget a travel application sets. */
  provisionalBudget: number[]
  isDynamicStandard: boolean
  isChannelCustomer: boolean
  carServiceProvider: number[]
  /** DiDi has an entrance of its own. */
  isDidiEntrance: boolean
  privilegeStaffShowTravelForm?: boolean
}

export const useConfigStore = defineStore('config', {
  state: () => ({
    appConfig: {
      carReasonRequiredCode: '',
      temporaryCarNotNeedReason: false,
      openSavingBonus: false,
      provisionalBudget: [],
      isDynamicStandard: false,
      isChannelCustomer: false,
      carServiceProvider: [],
      isDidiEntrance: false,
    } as AppConfig,
  }),
  getters: {
    openSavingBonus: (state): boolean => state.appConfig.openSavingBonus,
  },
  actions: {
    setAppConfig(config: Partial<AppConfig>) { Object.assign(this.appConfig, config) },
  },
})
