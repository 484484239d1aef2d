import { defineStore } from 'pinia'
import { GetTravelStandardRewardRule, type SavingBonusRuleInfo } from '../endpoints/hotel/search'
import { $request } from '../request'

export const useIndexHotelStore = defineStore('indexHotel', {
  state: () => ({
    /** The reviews page sends the member on to the rooms. */
    backFromRemarkPage: false,
    savingBonusRuleInfo: { Remark: '', Rules: [] } as SavingBonusRuleInfo,
    /** The city of these rules. */
    savingBonusCity: '',
  }),

  getters: {
    savingBonusselectedList: state => (state.savingBonusRuleInfo.Rules ?? []).filter(rule => rule.IsSelected),
  },

  actions: {
    setBackFromRemarkPage(flag?: boolean) { this.backFromRemarkPage = flag ?? false },
    setsavingBonusRuleInfo(info?: SavingBonusRuleInfo) { this.savingBonusRuleInfo = info ?? {} },
    setSavingBonus(rules?: SavingBonusRuleInfo['Rules']) { this.savingBonusRuleInfo.Rules = rules ?? [] },

    /** The service does not store the member's selection, so it is kept here until the city changes. */
    async getSavingBonusRule(DestCode: string) {
      const isOtherCity = this.savingBonusCity !== DestCode
      this.savingBonusCity = DestCode
      // Those of another one narrow no search here, also when the reply is lost.
      if (isOtherCity) this.setSavingBonus(this.savingBonusRuleInfo.Rules?.map(rule => ({ ...rule, IsSelected: false })))
      const { Data } = await $request({ apiName: GetTravelStandardRewardRule, params: { DestCode } }).catch((refusal) => {
        if (isOtherCity && this.savingBonusCity === DestCode) this.setSavingBonus()
        throw refusal
      })
      const chosen = this.savingBonusselectedList.map(({ Id }) => Id)
      const Rules = (Data?.Rules ?? []).map(rule => ({ ...rule, IsSelected: rule.IsSelected || chosen.includes(rule.Id) }))
      this.setsavingBonusRuleInfo({ ...Data, Rules })
    },
  },
})
