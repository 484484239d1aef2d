import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import type { CarBookingInfo, CarStandard } from '@/common/endpoints/car/prices'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { pick } from '@/common/utils/pick'
import { passes } from '@/mixins/orderForm/passes'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { platforms, pointOf, privateUse, type RidePlace, type UseTypeItem } from '../ride'
import { needsReason, useTypeKeys, workPlaceScene } from '../useTypes'
import { financeFields } from './didiOrder'
import { travelFieldsMixin } from './travelFields'

const otherReasonId = 132

export interface TravelHost {
  orderNo: string
  carPlatFormType: number
  startPosition: RidePlace
  endPosition: RidePlace
  bookInfoData: Partial<CarBookingInfo>
  activeUseTypeItem: UseTypeItem
  validTravelStandardData: CarStandard
  isIncludeDidi: boolean
}

const cityOf = ({ BelongCityName, CityName }: RidePlace) => BelongCityName || CityName || ''

/** The travel information of a ride with our own car services. */
export function travelInformationMixin(page: TravelHost) {
  const config = useConfigStore()
  const car = useIndexCarStore()
  const state = reactive({
    isOpen: false,
    isChoosingReason: false,
    /** None before he has chosen one: the first that is allowed. */
    didiRuleId: undefined as string | undefined,
    /** It explains one ride under one application. */
    changeReason: { ride: '', text: '' },
  })
  Object.assign(state, draft('own.ride', () => pick(state, ['didiRuleId', 'changeReason']))())
  const changeReasons = reasonChooser({ title: '行程变更原因', typedIds: [otherReasonId] })
  const isTemporaryUse = () => page.activeUseTypeItem.UseType === useTypeKeys.temporary
  const IsCanChangeTravel = () => !!page.bookInfoData.IsCanChangeTravel

  const regulations = computed(() => {
    if (!page.isIncludeDidi) return undefined
    const all = page.activeUseTypeItem.ExternalRegulationList?.RegulationList ?? []
    const allowed = page.validTravelStandardData.UseTypeInfo?.ExternalRegulationList?.RegulationList ?? []
    return isTemporaryUse() ? all.filter(rule => allowed.some(({ RegulationId }) => RegulationId === rule.RegulationId)) : all
  })
  const activeDidiRuleIndex = computed(() =>
    Math.max(regulations.value?.findIndex(({ RegulationId }) => RegulationId === state.didiRuleId) ?? 0, 0))
  const activeDidiRule = computed(() => regulations.value?.[activeDidiRuleIndex.value])

  function NeedTravelForm() {
    if (isTemporaryUse()) return page.validTravelStandardData.UseTypeInfo?.NeedTravelForm ?? 0
    return page.activeUseTypeItem.SceneType === workPlaceScene ? 0 : page.activeUseTypeItem.NeedTravelForm ?? 0
  }

  const fields = travelFieldsMixin({
    name: 'own',
    bookInfoData: () => page.bookInfoData,
    isActive: () => page.carPlatFormType === platforms.own && !page.orderNo,
    isPrivate: () => page.activeUseTypeItem.UseType === privateUse,
    regulations: () => regulations.value,
    isReasonRequired: () =>
      page.isIncludeDidi ? !!activeDidiRule.value?.IsReasonRequired : needsReason(page.activeUseTypeItem, config.appConfig),
    costsPendingText: '正在校验数据中，请稍后尝试',
    travellerName: () => page.bookInfoData.CustomerInfo?.Name ?? '',
    NeedTravelForm,
    isTemporary: () => page.isIncludeDidi ? !!activeDidiRule.value?.IsTemporaryForBusinessTrip : isTemporaryUse(),
    trip: () => ({
      departDate: car.carUseTimeInfo.timeVal,
      // The service wants them this way round.
      OrgCity: cityOf(page.endPosition),
      DstCity: cityOf(page.startPosition),
    }),
    withoutMatch: found => found.length === 1 && IsCanChangeTravel() ? found : [],
    pickerQuery: () => ({ iscanchangetravel: IsCanChangeTravel() }),
  })

  const needsChangeReason = computed(() =>
    !!page.validTravelStandardData.IsChangeTravel && IsCanChangeTravel() && fields.applyId.length > 0)

  const useType = () => [page.activeUseTypeItem.UseType, page.activeUseTypeItem.SceneType]
  const ride = () => String([useType(), pointOf(page.startPosition), pointOf(page.endPosition), fields.applyId])
  const travelChangeReason = computed(() => needsChangeReason.value && state.changeReason.ride === ride() ? state.changeReason.text : '')

  watch(() => String(useType()), (_, before) => {
    fields.dropApplications()
    // None was known before a reload.
    if (before !== ',') state.didiRuleId = undefined
  }, { flush: 'sync' })

  function checkOverReason() {
    const { selectedReasonId, textarea } = travelChangeReason.value ? changeReasons : {}
    changeReasons.offer(page.validTravelStandardData.ChangeReasonList, selectedReasonId, textarea)
    state.isChoosingReason = true
  }

  function submitReason() {
    const chosen = passes(!changeReasons.isOtherReason || changeReasons.textarea.trim(), '请输入其他原因') && changeReasons.choice()
    if (chosen) Object.assign(state, { changeReason: { ride: ride(), text: chosen.textarea ?? chosen.Reason }, isChoosingReason: false })
  }

  /** Only a ride that asks for an application waits for it. */
  async function getExternalOrderInfos() {
    if (fields.isPrivate) return
    const lookUp = fields.GetExternalOrder()
    if (NeedTravelForm()) await lookUp
  }

  function getTravelInfo() {
    const { useReason, NeedTravelForm, contactPhone, DepartmentId, applyId, costs } = fields
    return {
      activeDidiRule: activeDidiRule.value,
      useReason,
      NeedTravelForm,
      contactPhone,
      DepartmentId: fields.isPrivate ? 0 : DepartmentId,
      applyId,
      travelChangeReason: travelChangeReason.value,
      costs: costs.groups,
      finance: financeFields(),
    }
  }

  return reactive({
    ...toRefs(state),
    fields,
    activeDidiRuleIndex,
    changeReasons,
    needsChangeReason,
    travelChangeReason,
    checkOverReason,
    submitReason,
    getExternalOrderInfos,
    getTravelInfo,
    checkTravelInfo: () => fields.checkFields() && passes(!needsChangeReason.value || travelChangeReason.value, '请输入行程变更原因'),
    open: () => void (state.isOpen = true),
    close: () => void (state.isOpen = false),
    closeReasons: () => void (state.isChoosingReason = false),
    handleSelectDidiRuleItem: (index: number) => void (state.didiRuleId = regulations.value?.[index]?.RegulationId),
  })
}
export type TravelInformation = ReturnType<typeof travelInformationMixin>
export type TravelInfo = ReturnType<TravelInformation['getTravelInfo']>
