import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { QueryDidiRegulations } from '@/common/endpoints/car/didi'
import type { CarBookingInfo, DidiRegulation, ProcessOrder } from '@/common/endpoints/car/prices'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { inform } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { promise } from '@/mixins/common/commitment'
import { noFinanceFields } from '@/mixins/orderForm/finance'
import { passes } from '@/mixins/orderForm/passes'
import { integralSummaryMixin } from '@/mixins/points/integralSummary'
import { lateDraft } from '../lateDraft'
import { oneTap } from '../oneTap'
import { platforms, privateUse, type UseTypeItem } from '../ride'
import { checkAbnormal, didiOrderMixin, mayRide, noCarService, skipsUsability } from './didiOrder'
import { travelFieldsMixin } from './travelFields'

/** DiDi's scene of rides on a travel application. */
const applicationScene = 96

export interface DidiHost {
  carPlatFormType: number
  bookInfoData: Partial<CarBookingInfo>
  ProcessOrderList: ProcessOrder[]
  activeUseTypeItem: UseTypeItem
  /** For whoever orders: it names the rider and his unfinished orders. */
  demandBookingInfo(): Promise<boolean>
}

/** The form of the DiDi tab. Places and car are chosen on DiDi's own pages. */
export function didiTravelInformationMixin(page: DidiHost) {
  const own = usePage()
  const { chooseRuleOrOrder } = didiOrderMixin()
  const state = reactive({
    isTravelBussiness: 1,
    didiUseTypes: [] as DidiRegulation[],
    activeDidiRuleIndex: 0,
    didiLoaded: false,
    /** False when no reply came: then the next visit of the tab asks again. */
    isAnswered: undefined as boolean | undefined,
    errorCode: '',
    errorMsg: '',
  })
  const checkDDUseType = computed(() => state.didiUseTypes[state.activeDidiRuleIndex])
  /** Such a ride has other applications than the rest. */
  const isTemporary = () => !!checkDDUseType.value?.IsTemporaryForBusinessTrip
  const isActive = () => page.carPlatFormType === platforms.didi
  state.isTravelBussiness = draft('didi.purpose', () => state.isTravelBussiness)() ?? 1
  const takeKeptRule = lateDraft('didi.rule', () => checkDDUseType.value?.RegulationId)

  const fields = travelFieldsMixin({
    name: 'didi',
    bookInfoData: () => page.bookInfoData,
    isActive,
    isPrivate: () => !state.isTravelBussiness,
    regulations: () => state.didiUseTypes,
    isReasonRequired: () => !!checkDDUseType.value?.IsReasonRequired,
    costsPendingText: '请选择成本中心',
    onSetUp: integralSummaryMixin().getIntegralSummary,
    travellerName: () => GetSettings().MemberInfo?.CustomerName || GetSettings().MemberInfo?.MemberName || '',
    NeedTravelForm: () => checkDDUseType.value?.NeedTravelForm ?? 0,
    isTemporary,
    withoutMatch: (found, held) => found.length === 1 ? found : held,
  })

  async function getDidiUseTypes() {
    Object.assign(state, { didiLoaded: false, isAnswered: true })
    const reply = await ask(QueryDidiRegulations, {})
    if (!pages.includes(own)) return
    Object.assign(state, { didiLoaded: true, isAnswered: !!reply })
    if (!GetResultState(reply)) return void Object.assign(state, { errorCode: reply?.Code ?? '', errorMsg: refusalText(reply ?? null) })
    Object.assign(state, { didiUseTypes: reply?.Data?.RegulationList?.filter(({ IsUsable }) => IsUsable) ?? [], errorMsg: '' })
    const kept = takeKeptRule()
    state.activeDidiRuleIndex = Math.max(state.didiUseTypes.findIndex(({ RegulationId }) => RegulationId === kept), 0)
  }
  watch(isActive, isActive => isActive && !state.isAnswered && getDidiUseTypes(), { immediate: true })

  function handleSelectDidiRuleItem(index: number) {
    state.activeDidiRuleIndex = index
    if (checkDDUseType.value?.SceneType === applicationScene) void fields.findApplication()
  }

  const handleSwitchPrivate = () => void (state.isTravelBussiness = 0)

  function orderParams(): DidiOrderParams {
    const ContacterInfo = { Name: page.bookInfoData.CustomerInfo?.Name ?? '', Phone: fields.contactPhone }
    const purpose = { SupplierType: platforms.didi, IsTravelBussiness: state.isTravelBussiness }
    const common = { ...purpose, ContacterInfo, ExternalBusinessOrderIds: fields.applyId, ...noFinanceFields }
    if (fields.isPrivate) return { ...common, PayerType: 1 }
    const { RegulationId, RegulationName, SceneType } = checkDDUseType.value!
    // The other tab may have been left with a private ride.
    const { UseType } = page.activeUseTypeItem
    const businessType = UseType === privateUse ? page.bookInfoData.UseTypeList?.find(({ IsUsable }) => IsUsable)?.UseType : UseType
    return {
      ...common,
      PayerType: 0,
      DepartmentId: fields.DepartmentId,
      Reason: `${RegulationName}:${fields.useReason}`,
      CarUseType: businessType,
      CostCenterListV2: fields.costs.groups,
      TravelChangeReason: '',
      ValidType: 2,
      RegulationId,
      SceneId: SceneType,
    }
  }

  function mayStart() {
    const hasNoOpenOrder = () => passes(!page.ProcessOrderList.length, '您有订单未支付，请尽快处理')
    if (fields.isPrivate) return fields.checkFields() && hasNoOpenOrder()
    if (inChannel('withoutCars')) return void inform(noCarService, '确定')
    return fields.checkFields()
      && (skipsUsability() || checkAbnormal(page.bookInfoData))
      && hasNoOpenOrder()
  }

  const ride = () => [isActive(), state.isTravelBussiness, checkDDUseType.value?.RegulationId]
  const { tap: sumbit, isWaiting } = oneTap(ride, async (isMeant) => {
    const isKept = promise(fields.commitment, '用车')
    const isKnown = await page.demandBookingInfo() && await fields.demandFields()
    if (!isKnown || !isMeant() || !mayStart() || !(fields.isPrivate || await mayRide())) return
    if (await isKept() && isMeant()) await chooseRuleOrOrder(orderParams())
  })

  return reactive({
    ...toRefs(state),
    fields,
    ProcessOrderList: computed(() => page.ProcessOrderList),
    setPurpose: (isTravelBussiness: number) => void (state.isTravelBussiness = isTravelBussiness),
    getDidiUseTypes,
    handleSelectDidiRuleItem,
    handleSwitchPrivate,
    sumbit,
    isWaiting,
  })
}
export type DidiForm = ReturnType<typeof didiTravelInformationMixin>
