import { computed } from 'vue'
import { type BonuspointsSummary, queryBonuspointsSummaryApi } from '@/common/endpoints/points/points'
import { $api, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'

/** The member's points. */
export function integralSummaryMixin() {
  const summary = knownMixin<BonuspointsSummary>(async () => {
    const account = GetSettings().MemberInfo?.MemberId
    const reply = await $api({ apiName: queryBonuspointsSummaryApi, params: { ownerType: 0 } })
    if (!GetResultState(reply)) throw reply
    // His account in another enterprise has points of its own.
    if (GetSettings().MemberInfo?.MemberId === account) changeSettings({ BonuspointsSummary: reply.data ?? {} })
    return reply.data ?? {}
  })
  const totalIntegral = computed(() => summary.value?.balancePoints ?? 0)

  /** Shows the cached summary while a new one loads. */
  function getHistoryIntegralSummary() {
    const { BonuspointsSummary } = GetSettings()
    if (BonuspointsSummary) summary.value = BonuspointsSummary
  }

  return {
    summary,
    totalIntegral,
    /** Earned with private bookings, and with business orders. */
    personalTotalIntegral: computed(() => summary.value?.personalTotalPoints ?? 0),
    businessTotalIntegral: computed(() => summary.value?.businessorderTotalPoints ?? 0),
    willEffectivePoint: computed(() => summary.value?.willEffectivePoint ?? 0),
    resetIntegralSummary: summary.forget,
    getIntegralSummary: summary.load,
    getHistoryIntegralSummary,
  }
}
