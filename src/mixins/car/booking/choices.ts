import { computed, reactive, toRef, toRefs } from 'vue'
import { pages, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { FullBookingInfo } from '@/common/endpoints/car/booking'
import { QueryDidiRegulations } from '@/common/endpoints/car/didi'
import type { DidiRegulation } from '@/common/endpoints/car/prices'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { globalData } from '@/common/globalData'
import { refusalOf, succeeded, tellFailure } from '@/common/refusals'
import { ask, GetResultState, type Reply } from '@/common/request'
import { changeSettings, shownSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { answerMixin } from '@/mixins/common/answer'
import { contactPhoneMixin } from '../contactPhone'
import { lateDraft } from '../lateDraft'
import { platforms } from '../ride'
import { rideTurn } from '../rideRecord'
import { useTypeKeys, workPlaceScene } from '../useTypes'
import { isBlockedBy, orderTypes, toAbOrder } from './rules'

declare module '@/common/settings' {
  interface Settings {
    /** The rider's name. */
    CustomerName?: string
  }
}

const fresh = () => ({
  platformType: -1,
  useTypeKey: -1,
  SceneType: 1,
  /** He has chosen it; else the first holds. */
  didiRuleId: undefined as string | undefined,
  typedPhone: undefined as string | undefined,
  useReason: '',
  travelChangeReason: '',
  /** Of the ride for which the reasons are. */
  turn: rideTurn(),
})

interface ChoicesHost {
  isBusiness(): boolean
  /** Before the reason of a DiDi ride stands its regulation; else the use type, as for every other ride. */
  namesRegulation?: boolean
  /** What the service knows before a ride. */
  ask(): Promise<Reply<Partial<FullBookingInfo> | null> | undefined>
}

/** What both older car forms offer and hold: service, use type, scene, DiDi's regulation, phone, reasons and unfinished orders. */
export function carChoices(host: ChoicesHost) {
  const page = usePage()
  const state = reactive(fresh())
  const ofPage = () => pages.includes(page) ? { enterprise: shownSettings.value.EnterpriseId } : undefined
  /** A later answer renews what may stand in the way of a ride, and leaves the member's choices. */
  const info = answerMixin(ofPage, async () => {
    const reply = await host.ask()
    if (GetResultState(reply) && reply?.Data) return reply.Data
    if (pages.includes(page)) tellFailure(reply)
    throw refusalOf(reply)
  }, { isOnDemand: true, neededIf: () => true })
  const infoData = computed(() => info.last ?? {})
  const phone = contactPhoneMixin(toRef(state, 'typedPhone'), () => infoData.value.LastContacterPhone)

  const isOwn = computed(() => state.platformType === platforms.own)
  const isDidi = computed(() => state.platformType === platforms.didi)
  const serverPlatform = computed(() => infoData.value.SupplierTypeInfos ?? [])
  const useTypes = computed(() => infoData.value.UseTypeList ?? [])
  const checkUserTypeItem = computed(() => useTypes.value.find(({ UseType }) => UseType === state.useTypeKey))
  const hasScenes = computed(() => isOwn.value && state.useTypeKey === useTypeKeys.business)
  const suppliers = () => [state.platformType, ...serverPlatform.value.map(one => one.SupplierType), ...infoData.value.SupplierTypes ?? []]
  const didiRules = answerMixin(
    () => suppliers().includes(platforms.didi) ? ofPage() : undefined,
    async () => {
      const reply = await ask(QueryDidiRegulations, {})
      // Why there are none for him.
      if (['2000', '2001'].includes(reply?.Code ?? '')) return { all: [], text: reply?.Msg ?? '' }
      if (!GetResultState(reply) && pages.includes(page)) tellFailure(reply)
      return { all: succeeded(reply).Data?.RegulationList ?? [], text: '' }
    },
  )
  /** Usable or not. */
  const regulations = computed((): DidiRegulation[] => didiRules.value?.all ?? [])
  const didiUseTypes = computed(() => regulations.value.filter(({ IsUsable }) => IsUsable))
  const currentDidiType = computed(() =>
    didiUseTypes.value.find(({ RegulationId }) => isSameId(RegulationId, state.didiRuleId)) ?? didiUseTypes.value[0])
  const abOrderList = computed(() => infoData.value.ProcessOrderList?.map(toAbOrder) ?? [])
  const isCanUse = computed(() => !isBlockedBy(abOrderList.value, state.platformType))
  const hasFewOrders = computed(() => abOrderList.value.length <= 2)
  /** On business: the policy leaves something to choose. */
  const hasScene = computed(() => !host.isBusiness() || (isDidi.value ? !!currentDidiType.value : !!checkUserTypeItem.value))

  const takeKept = lateDraft('choices', () => state.platformType < 0
    ? undefined
    : pick(state, ['platformType', 'useTypeKey', 'SceneType', 'typedPhone', 'useReason', 'travelChangeReason', 'turn', 'didiRuleId']))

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

  const reset = () => void Object.assign(state, fresh())

  function setPlatform(code: number) {
    state.platformType = globalData.platformType = code
  }

  /** Takes the first booking information. */
  function start() {
    const { CustomerInfo: rider } = infoData.value
    state.useTypeKey = useTypes.value.find(({ IsUsable }) => IsUsable)?.UseType ?? -1
    // An enterprise may offer only one of them.
    const scenes = useTypes.value.find(({ UseType }) => UseType === useTypeKeys.business)?.CarSceneList ?? []
    if (!scenes.some(({ SceneType }) => SceneType === state.SceneType)) state.SceneType = scenes[0]?.SceneType ?? 1
    if (rider?.Name) changeSettings({ CustomerName: rider.Name })
  }

  /** The fields of an order that both forms fill alike. A reason goes with it only while its row shows. */
  function orderFields(
    shows: { reason: boolean, changeReason: boolean },
  ): Omit<DidiOrderParams, 'ConsumeReasonsId' | 'ProjectCentreId' | 'CostBelongInfo'> {
    const { platformType: SupplierType, useTypeKey } = state
    const useReason = shows.reason ? state.useReason : ''
    const common = { SupplierType, ContacterInfo: { Name: infoData.value.CustomerInfo?.Name ?? '', Phone: phone.contactPhone.value } }
    if (!host.isBusiness()) return { ...common, IsTravelBussiness: 0, PayerType: 1 }
    const useType = checkUserTypeItem.value?.UseTypeName || '拜访客户'
    const scene = (isDidi.value && host.namesRegulation && currentDidiType.value?.RegulationName) || useType
    return {
      ...common,
      IsTravelBussiness: 1,
      PayerType: 0,
      Reason: useTypeKey === useTypeKeys.temporary && !isDidi.value ? useReason : `${scene}:${useReason}`,
      CarUseType: useTypeKey,
      TravelChangeReason: shows.changeReason ? state.travelChangeReason : '',
      SceneType: hasScenes.value ? state.SceneType : undefined,
      RegulationId: currentDidiType.value?.RegulationId,
      SceneId: currentDidiType.value?.SceneType,
    }
  }

  return reactive({
    ...toRefs(state),
    info,
    infoData,
    ...phone,
    isOwn,
    isDidi,
    serverPlatform,
    useTypes,
    checkUserTypeItem,
    regulations,
    didiUseTypes,
    currentDidiType,
    /** Why it is not known whether there are any. */
    didiFailure: computed(() => didiRules.failure),
    /** Why there are none. */
    didiResText: computed(() => didiRules.value?.text),
    didiUseTypeIsLoaded: computed(() => !!didiRules.value),
    isFindingRules: computed(() => isDidi.value && didiRules.isUnderWay),
    knowsRegulations: didiRules.demand,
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
    orderFields,
    trimValue: (text: string) => (state.useReason = text.replace(/\s/g, '')),
  })
}
export type CarChoices = ReturnType<typeof carChoices>
