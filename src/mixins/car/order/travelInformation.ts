import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { CarBookingInfo, CarStandard } from '@/common/endpoints/car/prices'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { pick } from '@/common/utils/pick'
import { noFinanceFields } from '@/mixins/orderForm/finance'
import { passes } from '@/mixins/orderForm/passes'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { platforms, pointOf, privateUse, type RidePlace, type UseTypeItem } from '../ride'
import { needsReason, useTypeKeys, workPlaceScene } from '../useTypes'
import { travelFieldsMixin } from './travelFields'

const otherReason = { ReasonId: 132, Reason: '其他原因' }

export interface TravelHost {
  orderNo: string
  carPlatFormType: number
  startPosition: RidePlace
  endPosition: RidePlace
  bookInfoData: Partial<CarBookingInfo>
  activeUseTypeItem: UseTypeItem
  validTravelStandardData: CarStandard
  isCheckingStandard: boolean
  isIncludeDidi: boolean
}

const cityOf = ({ BelongCityName, CityName }: RidePlace) => BelongCityName || CityName || ''

/** The travel information of a ride with our own car services. */
export function travelInformationMixin(page: TravelHost) {
  const { query } = usePage()
  const config = useConfigStore()
  const car = useIndexCarStore()
  const state = reactive({
    isOpen: false,
    isChoosingReason: false,
    /** What he has chosen, by use type; else the first that is allowed. */
    didiRules: {} as Record<string, string | undefined>,
    /** It explains one ride under one application. */
    changeReason: { ride: '', text: '' },
  })
  Object.assign(state, draft('own.ride', () => pick(state, ['didiRules', 'changeReason']))())
  const changeReasons = reasonChooser({ title: '行程变更原因', own: otherReason })
  const useType = () => String([page.activeUseTypeItem.UseType, page.activeUseTypeItem.SceneType])
  const isTemporaryUse = () => page.activeUseTypeItem.UseType === useTypeKeys.temporary
  const IsCanChangeTravel = () => !!page.bookInfoData.IsCanChangeTravel

  const regulations = computed(() => {
    if (!page.isIncludeDidi) return undefined
    const all = page.activeUseTypeItem.ExternalRegulationList?.RegulationList ?? []
    if (!isTemporaryUse()) return all
    // Until the verdict has come, nobody is told that there are none.
    const { UseTypeInfo } = page.validTravelStandardData
    const allowed = UseTypeInfo?.ExternalRegulationList?.RegulationList ?? []
    return UseTypeInfo && all.filter(rule => allowed.some(({ RegulationId }) => isSameId(RegulationId, rule.RegulationId)))
  })
  const activeDidiRuleIndex = computed(() =>
    Math.max(regulations.value?.findIndex(({ RegulationId }) => RegulationId === state.didiRules[useType()]) ?? 0, 0))
  const activeDidiRule = computed(() => regulations.value?.[activeDidiRuleIndex.value])

  function NeedTravelForm() {
    if (isTemporaryUse()) return page.validTravelStandardData.UseTypeInfo?.NeedTravelForm ?? 0
    return page.activeUseTypeItem.SceneType === workPlaceScene ? 0 : page.activeUseTypeItem.NeedTravelForm ?? 0
  }

  const fields = travelFieldsMixin({
    name: 'own',
    bookInfoData: () => page.bookInfoData,
    isActive: () => page.carPlatFormType === platforms.own && !page.orderNo && !query.orderNo,
    isPrivate: () => page.activeUseTypeItem.UseType === undefined ? undefined : page.activeUseTypeItem.UseType === privateUse,
    regulations: () => regulations.value,
    isReasonRequired: () =>
      page.isIncludeDidi ? !!activeDidiRule.value?.IsReasonRequired : needsReason(page.activeUseTypeItem, config.appConfig),
    isChecking: () => page.isCheckingStandard,
    costsPendingText: '正在校验数据中，请稍后尝试',
    travellerName: () => page.bookInfoData.CustomerInfo?.Name ?? '',
    NeedTravelForm,
    isTemporary: () => page.isIncludeDidi ? !!activeDidiRule.value?.IsTemporaryForBusinessTrip : isTemporaryUse(),
    kind: useType,
    trip: () => page.startPosition.Name && page.endPosition.Name
      ? {
          departDate: car.carUseTimeInfo.timeVal,
          // The service wants them this way round.
          OrgCity: cityOf(page.endPosition),
          DstCity: cityOf(page.startPosition),
        }
      : undefined,
    withoutMatch: found => found.length === 1 && IsCanChangeTravel() ? found : [],
    pickerQuery: () => ({ iscanchangetravel: IsCanChangeTravel() }),
  })

  const needsChangeReason = computed(() =>
    !!page.validTravelStandardData.IsChangeTravel && IsCanChangeTravel() && fields.applyId.length > 0)

  const ride = () => String([useType(), pointOf(page.startPosition), pointOf(page.endPosition), fields.applyId])
  const travelChangeReason = computed(() => needsChangeReason.value && state.changeReason.ride === ride() ? state.changeReason.text : '')

  function checkOverReason() {
    const { selectedReasonId, textarea } = travelChangeReason.value ? changeReasons : {}
    changeReasons.offer(page.validTravelStandardData.ChangeReasonList, selectedReasonId, textarea)
    state.isChoosingReason = true
  }

  function submitReason() {
    const chosen = passes(!changeReasons.isOtherReason || changeReasons.textarea.trim(), '请输入其他原因') && changeReasons.choice()
    if (chosen) Object.assign(state, { changeReason: { ride: ride(), text: chosen.textarea ?? chosen.Reason }, isChoosingReason: false })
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
      finance: noFinanceFields,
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
    getTravelInfo,
    checkTravelInfo: () => fields.checkFields() && passes(!needsChangeReason.value || travelChangeReason.value, '请输入行程变更原因'),
    open: () => void (state.isOpen = true),
    close: () => void (state.isOpen = false),
    closeReasons: () => void (state.isChoosingReason = false),
    handleSelectDidiRuleItem: (index: number) => void (state.didiRules[useType()] = regulations.value?.[index]?.RegulationId),
  })
}
export type TravelInformation = ReturnType<typeof travelInformationMixin>
export type TravelInfo = ReturnType<TravelInformation['getTravelInfo']>
