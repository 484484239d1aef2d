import type { QueryValues } from '@/kit/query'
import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { inform } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { GetSettings, shownSettings, isPrivileged } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { goneAmong } from '@/mixins/applications/gone'
import { applicationRow, type ExternalParam, type TravelApplyBill } from '@/mixins/applications/handOver'
import { heldApplications } from '@/mixins/applications/held'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { personKey } from '@/mixins/travellers/person'
import { type BusinessTripRow, coverAll, isOn, need, peopleOf } from './applicationRules'
import { type Booking } from './booking'
import type { Checks } from './checks'
import type { OrderFormHost } from './host'
import { passes } from './passes'
import { IsHasInter } from './travellers'

/** The travel applications of an order: some for all of it, or one for each traveller. */
export function applicationsMixin(host: OrderFormHost, booking: Booking, checks: Checks) {
  const store = useCommonStore()
  const config = useConfigStore()
  const state = reactive({
    /** The application under which the search was begun. */
    processInstanceId: '',
    /** It was used up or revoked since, or its look-up was refused. */
    isPresetGone: false,
    externalParam: {} as ExternalParam,
    /** An application may be used though it does not fit the trip. */
    isCanChangeTravel: false,
    isLoadedExternalOrder: false,
  })

  const businessTripForTravelers = computed(() => !!shownSettings.value.businessTripForTravelers && booking.generation.bindsApplications)
  const isApplicationFixed = computed(() => !store.travelBillCanChange && !!state.processInstanceId && !state.isPresetGone)
  /** The greatest among the travellers. It stays until the first of others is known. */
  const needTravelForm = computed<number>((before = isApplicationFixed.value ? need.required : need.none) => {
    const { travellers } = booking
    const needs = travellers.flatMap(({ NeedTravelForm }) => NeedTravelForm ?? [])
    return needs.length ? Math.max(...needs) : travellers.length ? before : need.none
  })
  const privilegeStaffShowTravelForm = computed(() => isPrivileged() && !!config.appConfig.privilegeStaffShowTravelForm)
  const showsTravelForm = computed(() => !!booking.isTravelBussiness
    && (privilegeStaffShowTravelForm.value || (!booking.isNeedBookReason && needTravelForm.value > 0)))

  const isJudged = () => booking.travellers.some(({ NeedTravelForm }) => NeedTravelForm !== undefined)
  const applications = heldApplications({
    travellers: () => booking.travellers,
    hasRow: () => showsTravelForm.value || (booking.isTravelBussiness && !booking.isNeedBookReason && !isJudged() ? undefined : false),
    isPerTraveller: () => businessTripForTravelers.value,
    isFixed: () => isApplicationFixed.value,
    isRailAccount: host.is12306Account,
  })
  const { shown: instanceList, rows: needTravelFormOfPassengerList, ids: applicationIds } = applications

  onLoad(() => {
    state.processInstanceId = GetSettings().ProcessInstanceId ?? ''
  })

  function tripParams() {
    const { departDate, BackDate, OrgCity, DstCity, ProductType } = state.externalParam
    return { TravelDate: departDate ?? '', BackDate: BackDate ?? '', OrgCity: OrgCity ?? '', DstCity: DstCity ?? '', ProductType }
  }

  /** Attaches the application under which the search was begun, when it fits the trip of `externalParam`. */
  async function GetExternalOrder(done?: () => void): Promise<void> {
    state.isLoadedExternalOrder = false
    if (!booking.isTravelBussiness || !state.processInstanceId) return
    const { IsInternational, TicketModel, PassengerMemberIdList } = state.externalParam
    const trip = { ...tripParams(), IsInternational, TicketModel, PassengerMemberIdList, IsAll: false }
    await checks.verify('applications', {
      endpoint: GetExternalOrderInfos,
      params: { ...trip, ExternalIdList: [state.processInstanceId] },
      onSuccess({ Data }) {
        if (takePreset(Data?.ProcessInstanceList ?? [])) done?.()
      },
      // The order may go on without it.
      onRefused(reply) {
        checks.dropCheck('applications')
        takePreset([])
        void inform(refusalText(reply))
        return true
      },
      retry: () => GetExternalOrder(done),
    })
  }

  /** False when it does not fit the trip. */
  function takePreset(found: TravelApplyBill[]) {
    const begun = found.find(({ ProcessInstanceId }) => isSameId(ProcessInstanceId, state.processInstanceId)) ?? found[0]
    state.isLoadedExternalOrder = true
    state.isPresetGone = !begun
    // He has not waited for it.
    if (booking.isOwn('applications')) return true
    if (begun && !begun.IsMatchTravel && !state.isCanChangeTravel) {
      void inform('行程不符，请确认行程后再预订！').then(booking.backDetail)
      return false
    }
    if (begun) applications.hold([begun], businessTripForTravelers.value ? { CustomerId: begun.CustomerId } : undefined)
    return true
  }

  // ---- one for each traveller

  const rowOf = (id?: string) => needTravelFormOfPassengerList.value.find(({ CustomerId }) => id && isSameId(CustomerId, id))

  /** The id of the application on which a traveller who needs one books. */
  function getMatchingBusinessTripFormForTravelers(id?: string) {
    if (businessTripForTravelers.value) return rowOf(id)?.BTF?.ProcessInstanceId ?? ''
    const traveller = id && booking.travellersOf().find(({ CustomerId }) => isSameId(CustomerId, id))
    return (traveller && instanceList.value.find(one => isOn(one, host.is12306Account?.())(traveller))?.ProcessInstanceId) || ''
  }

  // ---- the picker

  /** Neither the enterprise nor the channel keeps the newest picker of a stay closed. */
  const isPickerClosed = computed(() => !(booking.generation.bindsApplications && host.productType === productTypeConfig.hotel)
    && (isApplicationFixed.value || inChannel('keepsApplication', booking.refId)))

  /** The switches say whether he may choose another one, and whether it is for each traveller. */
  const openApplications = (query: QueryValues = {}) => whenKnown(getPublicConfigSetting, () => {
    if (isPickerClosed.value || businessTripForTravelers.value) return
    const wanted = { travellers: booking.travellers, trip: state.externalParam, chosen: instanceList.value }
    open(wanted, { productType: host.productType, needTravelBill: needTravelForm.value, ...query })
  })

  /** For one traveller. */
  function openRow(row: BusinessTripRow, query: QueryValues = {}) {
    const wanted = { travellers: [row], trip: state.externalParam, chosen: row.BTF ? [row.BTF] : [], key: personKey(row) }
    open(wanted, { productType: host.productType, ...query })
  }

  /** Who books on what. */
  const bookedOn = () => JSON.stringify(instanceList.value.map(one => [one.ProcessInstanceId, one.TravelCustomerId]).sort())

  const open = applicationRow((chosen, key) => {
    state.isLoadedExternalOrder = true
    const before = bookedOn()
    const row = key && needTravelFormOfPassengerList.value.find(row => personKey(row) === key)
    if (!key || row) applications.hold(chosen, row || undefined)
    host.follow(bookedOn() !== before || (!key && isApplicationFixed.value))
  })

  // Before the look-up of the one that he began under has an answer, there is nothing to bring back.
  const settled = () => state.isLoadedExternalOrder || !state.processInstanceId ? applications.held.value : undefined
  booking.keep('applications', settled, async (kept, isTakenOver) => {
    const found = applications.held.value
    state.isLoadedExternalOrder ||= kept.length > 0
    applications.held.value = kept
    const { IsInternational, TicketModel = host.is12306Account?.() ? 1 : undefined } = state.externalParam
    // What the form has found by itself, it has just asked for.
    const chosen = kept.map(({ application }) => application)
      .filter(one => !found.some(({ application }) => isSameId(application.ProcessInstanceId, one.ProcessInstanceId)))
    const gone = await goneAmong(chosen, { ...tripParams(), IsInternational, TicketModel }, state.isCanChangeTravel, params =>
      checks.check('restored applications', GetExternalOrderInfos, params))
    checks.dropCheck('restored applications')
    // Nobody knows whether the others fit another trip.
    const lost = gone ?? (isTakenOver && !state.isCanChangeTravel ? chosen.map(({ ProcessInstanceId }) => ProcessInstanceId) : [])
    if (!lost.length) return
    applications.held.value = applications.held.value.filter(({ application }) => !lost.includes(application.ProcessInstanceId))
    host.follow(true)
    return '出差单'
  })

  // ---- the order

  function checkApplyForm() {
    if (businessTripForTravelers.value) {
      const missing = needTravelFormOfPassengerList.value.find(({ NeedTravelForm, BTF }) => NeedTravelForm === need.required && !BTF)
      return passes(!missing, `请选择${missing?.Name}的出差单`, '出差单')
    }
    if (needTravelForm.value !== need.required) return true
    if (!instanceList.value.length) return passes(!IsHasInter(booking.travellers), '请选择出差申请单', '出差单')
    const isCovered = coverAll(instanceList.value, booking.travellers, host.is12306Account?.())
    if (!isCovered) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
    return isCovered
  }

  /** `ExternalBusinessOrderIds`: what the row shows. Where there is none, some channels book under that with which the member came in. */
  function orderedApplications(presets?: 'presetApplication' | 'presetTrainApplication') {
    if (!booking.isTravelBussiness || showsTravelForm.value) return applicationIds.value
    return presets && inChannel(presets, booking.refId) ? [state.processInstanceId].filter(Boolean) : []
  }

  return reactive({
    ...toRefs(state),
    businessTripForTravelers,
    instanceList,
    needTravelForm,
    needTravelFormOfPassengerList,
    isApplicationFixed,
    isPickerClosed,
    applicationIds,
    privilegeStaffShowTravelForm,
    showsTravelForm,
    tripParams,
    GetExternalOrder,
    /** For the traveller picker, which puts their people first. */
    coverage: () => ({ covered: peopleOf(instanceList.value), applicationIds: applicationIds.value }),
    rowOf,
    getMatchingBusinessTripFormForTravelers,
    openApplications,
    openRow,
    checkApplyForm,
    orderedApplications,
  })
}
export type Applications = ReturnType<typeof applicationsMixin>
