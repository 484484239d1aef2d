import { computed, reactive, toRefs } from 'vue'
import { inChannel } from '@/common/channels'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { Confirm } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { refusalText } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { chooseApplications, type ExternalParam, takeApplications, type TravelApplyBill } from '@/mixins/applications/handOver'
import { coverAll, need } from '../applicationRules'
import { passes } from '../passes'
import { IsHasInter } from '../travellers'
import { externalOrderHelper, tripOf } from './externalOrderHelper'
import type { FormBase } from './formBase'
import { checkQquar } from './rules'

/** The travel applications under which an order is booked. */
export function applicationsMixin(form: FormBase) {
  const state = reactive({
    instanceList: [] as TravelApplyBill[],
    NeedTravelForm: need.none,
    showApplyInfo: false,
    IsMatchTravel: true,
    /** An application may be used though it does not fit the trip, for a reason. */
    IsCanChangeTravel: false,
    changeReason: '',
  })
  const applicationIds = computed(() => state.instanceList.map(({ ProcessInstanceId }) => ProcessInstanceId))
  const asksChangeReason = computed(() => !!state.NeedTravelForm && !state.IsMatchTravel && state.IsCanChangeTravel)
  /** None for an application that fits, whatever was typed before. */
  const changeReason = computed({
    get: () => asksChangeReason.value ? state.changeReason : '',
    set: text => (state.changeReason = text),
  })

  /** Tells the picker of the trip, and attaches the application under which the search was begun. */
  async function GetExternalOrder(trip: ExternalParam, done?: () => void) {
    globalData.externalParam = trip
    if (!form.isTravelBussiness || !form.ProcessInstanceId) return
    const params = { ...tripOf(trip), PassengerMemberIdList: trip.PassengerMemberIdList, IsAll: true }
    const reply = await form.check('applications', GetExternalOrderInfos, { ...params, ExternalIdList: [form.ProcessInstanceId] })
    if (reply === undefined) return
    if (!GetResultState(reply)) {
      changeSettings({ ExternalOrderTravelPassengers: [], applyData: [] })
      return void Confirm('提示', refusalText(reply) ?? '', '知道了')
    }

    // He has not waited for it.
    if (form.isOwn('applications')) return
    const found = reply?.Data?.ProcessInstanceList ?? []
    const fitting = found.find(({ IsMatchTravel }) => IsMatchTravel)
    if (found.length && !fitting && !state.IsCanChangeTravel) {
      return void Confirm('提示', '行程不符，请确认行程后再预订！', '知道了', '', false, () => form.leave())
    }
    const applyData = fitting ? [fitting] : []
    if (found.length) Object.assign(state, { instanceList: applyData, IsMatchTravel: !!fitting })
    changeSettings({ ExternalOrderTravelPassengers: fitting?.TravelPassengers ?? [], applyData })
    done?.()
  }

  function setInstanceList(applications: TravelApplyBill[]) {
    state.instanceList = applications
    state.IsMatchTravel = externalOrderHelper.matchTravelCheck(applications)
  }

  form.keep('applications', () => state.instanceList, chosen => chosen.length && setInstanceList(chosen))
  form.keepFields(state, ['changeReason'])

  /** Back from the picker with a choice: whether it is another. Nothing after any other page. */
  function takeChosenApplications() {
    const chosen = takeApplications()
    if (!chosen) return undefined
    const isSame = checkQquar(state.instanceList, chosen, 'BusinessNo')
    setInstanceList(chosen)
    return { hasChanged: !isSame }
  }

  function initCostNeedTravelForm(passengers: CheckedTraveller[]) {
    state.NeedTravelForm = Math.max(need.none, ...passengers.map(({ NeedTravelForm }) => NeedTravelForm ?? need.none))
    state.showApplyInfo = state.NeedTravelForm > need.none
  }

  /** An optional application never stops an order. */
  function checkApplyForm(passengers: CheckedTraveller[], is12306Account = false) {
    if (state.NeedTravelForm !== need.required) return true
    if (!state.instanceList.length) return passes(!IsHasInter(passengers), '请选择出差申请单', '出差申请')
    const isCovered = coverAll(state.instanceList, passengers, is12306Account)
    if (!isCovered) void Confirm('提示', '出差申请单和出行人不匹配，请重新选择。', '确定')
    return isCovered
  }

  /** `ExternalBusinessOrderIds`. Two channels always name the application with which the member came in. */
  function applyNoList() {
    if (state.showApplyInfo) return form.isTravelBussiness ? applicationIds.value : []
    return inChannel('presetApplication', form.isPlatformDistribution) ? [form.ProcessInstanceId].filter(Boolean) : []
  }

  return reactive({
    ...toRefs(state),
    applicationIds,
    asksChangeReason,
    changeReason,
    GetExternalOrder,
    takeChosenApplications,
    initCostNeedTravelForm,
    checkApplyForm,
    applyNoList,
    openApplications: (passengers: CheckedTraveller[], query: Parameters<typeof chooseApplications>[1] = {}) =>
      chooseApplications(passengers, { productType: form.productType, needTravelBill: state.NeedTravelForm, ...query }, state.instanceList),
    /** Drops those that concern none of these passengers. */
    simplifyApplications: (passengers: NamedTraveller[]) => setInstanceList(externalOrderHelper.simplify(state.instanceList, passengers)),
    checkChangeReason: () => passes(!asksChangeReason.value || state.changeReason, '请输入行程变更原因', '行程变更'),
  })
}
export type Applications = ReturnType<typeof applicationsMixin>
