import { computed, reactive, toRefs } from 'vue'
import { pages, usePage } from '@/kit/page'
import type { FullBookingInfo } from '@/common/endpoints/car/booking'
import { QueryDidiRegulations } from '@/common/endpoints/car/didi'
import type { DidiRegulation } from '@/common/endpoints/car/prices'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { globalData } from '@/common/globalData'
import { failureText, tellFailure } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { checkContactPhone } from '@/mixins/orderForm/submission'
import { lateDraft } from '../lateDraft'
import { platforms } from '../ride'
import { phoneDigits } from '../rider'
import { useTypeKeys, workPlaceScene } from '../useTypes'
import { isBlockedBy, orderTypes, toAbOrder } from './rules'

declare module '@/common/settings' {
  interface Settings {
    /** The rider's name. */
    CustomerName?: string
  }
}

const fresh = () => ({
  infoData: {} as Partial<FullBookingInfo>,
  platformType: -1,
  useTypeKey: -1,
  SceneType: 1,
  /** Usable or not. */
  regulations: [] as DidiRegulation[],
  currentDidiType: undefined as DidiRegulation | undefined,
  didiUseTypeIsLoaded: false,
  /** Why it is not known whether there are any. */
  didiFailure: undefined as string | undefined,
  /** Why there are no regulations. */
  didiResText: '',
  contactPhone: '',
  useReason: '',
  travelChangeReason: '',
})

/** What both older car forms offer and hold: service, use type, scene, DiDi's regulation, phone, reasons and unfinished orders. */
export function carChoices(host: { isBusiness(): boolean }) {
  const page = usePage()
  const state = reactive(fresh())
  let regulationLoads = 0

  const isOwn = computed(() => state.platformType === platforms.own)
  const isDidi = computed(() => state.platformType === platforms.didi)
  const serverPlatform = computed(() => state.infoData.SupplierTypeInfos ?? [])
  const useTypes = computed(() => state.infoData.UseTypeList ?? [])
  const checkUserTypeItem = computed(() => useTypes.value.find(({ UseType }) => UseType === state.useTypeKey))
  const hasScenes = computed(() => isOwn.value && state.useTypeKey === useTypeKeys.business)
  const didiUseTypes = computed(() => state.regulations.filter(({ IsUsable }) => IsUsable))
  const abOrderList = computed(() => state.infoData.ProcessOrderList?.map(toAbOrder) ?? [])
  const isCanUse = computed(() => !isBlockedBy(abOrderList.value, state.platformType))
  const hasFewOrders = computed(() => abOrderList.value.length <= 2)
  /** On business: the policy leaves something to choose. */
  const hasScene = computed(() => !host.isBusiness() || (isDidi.value ? !!state.currentDidiType : !!checkUserTypeItem.value))

  const takeKeptRule = lateDraft('rule', () => state.currentDidiType?.RegulationId)
  const takeKept = lateDraft('choices', () => state.platformType < 0
    ? undefined
    : pick(state, ['platformType', 'useTypeKey', 'SceneType', 'contactPhone', 'useReason', 'travelChangeReason']))

  /** After a reload: lays what the member had entered over the defaults, as far as it is still offered. */
  function restore() {
    const kept = takeKept()
    if (!kept) return false
    const { platformType = -1, useTypeKey, ...entered } = kept
    Object.assign(state, entered)
    if (serverPlatform.value.some(({ SupplierType }) => SupplierType === platformType)) setPlatform(platformType)
    state.useTypeKey = useTypes.value.find(one => one.IsUsable && one.UseType === useTypeKey)?.UseType ?? state.useTypeKey
    return true
  }

  function reset() {
    regulationLoads++
    Object.assign(state, fresh())
  }

  function setPlatform(code: number) {
    state.platformType = globalData.platformType = code
  }

  /** Takes the first booking information. */
  function start(infoData: Partial<FullBookingInfo>) {
    Object.assign(state, { infoData, contactPhone: infoData.LastContacterPhone ?? '' })
    state.useTypeKey = useTypes.value.find(({ IsUsable }) => IsUsable)?.UseType ?? -1
    if (infoData.CustomerInfo?.Name) changeSettings({ CustomerName: infoData.CustomerInfo.Name })
  }

  /** Resolves false when the form has gone or begun anew meanwhile. */
  async function getDidiUseTypes() {
    const run = ++regulationLoads
    const reply = await ask(QueryDidiRegulations, {})
    if (run !== regulationLoads || !pages.includes(page)) return false
    state.didiUseTypeIsLoaded = !!reply
    state.didiFailure = reply ? undefined : failureText(null)
    state.regulations = (GetResultState(reply) && reply?.Data?.RegulationList) || []
    const kept = GetResultState(reply) ? takeKeptRule() : undefined
    state.currentDidiType = didiUseTypes.value.find(({ RegulationId }) => RegulationId === kept) ?? didiUseTypes.value[0]
    state.didiResText = ['2000', '2001'].includes(reply?.Code ?? '') ? reply?.Msg ?? '' : ''
    if (!GetResultState(reply) && !state.didiResText) tellFailure(reply)
    return true
  }

  /** The fields of an order that both forms fill alike. A reason goes with it only while its row shows. */
  function orderFields(
    shows: { reason: boolean, changeReason: boolean },
  ): Omit<DidiOrderParams, 'ConsumeReasonsId' | 'ProjectCentreId' | 'CostBelongInfo'> {
    const { platformType: SupplierType, useTypeKey, currentDidiType } = state
    const useReason = shows.reason ? state.useReason : ''
    const common = { SupplierType, ContacterInfo: { Name: state.infoData.CustomerInfo?.Name ?? '', Phone: state.contactPhone } }
    if (!host.isBusiness()) return { ...common, IsTravelBussiness: 0, PayerType: 1 }
    const scene = isDidi.value ? currentDidiType?.RegulationName : checkUserTypeItem.value?.UseTypeName
    return {
      ...common,
      IsTravelBussiness: 1,
      PayerType: 0,
      Reason: useTypeKey === useTypeKeys.temporary && !isDidi.value ? useReason : `${scene}:${useReason}`,
      CarUseType: useTypeKey,
      TravelChangeReason: shows.changeReason ? state.travelChangeReason : '',
      SceneType: hasScenes.value ? state.SceneType : undefined,
      RegulationId: currentDidiType?.RegulationId,
      SceneId: currentDidiType?.SceneType,
    }
  }

  return reactive({
    ...toRefs(state),
    isOwn,
    isDidi,
    serverPlatform,
    useTypes,
    checkUserTypeItem,
    didiUseTypes,
    abOrderList,
    isCanUse,
    hasFewOrders,
    hasScene,
    offered: computed(() => serverPlatform.value.map(({ SupplierType }) => SupplierType)),
    CarSceneList: computed(() => (hasScenes.value && checkUserTypeItem.value?.CarSceneList) || []),
    isAtWorkPlace: computed(() => hasScenes.value && state.SceneType === workPlaceScene),
    /** 1 while a ride is under way. */
    orderType: computed(() => isOwn.value && abOrderList.value.some(({ type }) => type === orderTypes.underWay) ? 1 : undefined),
    reset,
    start,
    restore,
    setPlatform,
    getDidiUseTypes,
    orderFields,
    checkContactPhone: () => checkContactPhone(state.contactPhone),
    setPhone: (text: string) => (state.contactPhone = phoneDigits(text)),
    trimValue: (text: string) => (state.useReason = text.replace(/\s/g, '')),
  })
}
export type CarChoices = ReturnType<typeof carChoices>
