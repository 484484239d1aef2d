import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { Confirm } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { refusalText } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { chooseApplications, type ExternalParam, takeApplications, type TravelApplyBill } from '@/mixins/applications/handOver'
import { type BusinessTripRow, businessTripRows, coverAll, need, peopleOf, simplify } from './applicationRules'
import { type Booking, subPage } from './booking'
import type { Checks } from './checks'
import type { OrderFormHost } from './host'
import { passes } from './passes'
import { checkSameData, IsHasInter } from './travellers'

type PickerQuery = Parameters<typeof chooseApplications>[1]

/** The travel applications of an order: some for all of it, or one for each traveller. */
export function applicationsMixin(host: OrderFormHost, booking: Booking, checks: Checks) {
  const store = useCommonStore()
  const config = useConfigStore()
  const state = reactive({
    /** The application under which the search was begun. */
    processInstanceId: '',
    instanceList: [] as TravelApplyBill[],
    /** The greatest need among the travellers. */
    needTravelForm: need.none,
    externalParam: {} as ExternalParam,
    /** An application may be used though it does not fit the trip. */
    isCanChangeTravel: false,
    isLoadedExternalOrder: false,
    businessTripForTravelers: false,
    needTravelFormOfPassengerList: [] as BusinessTripRow[],
    clickBTFIndex: 0,
  })

  const isApplicationFixed = computed(() => !store.travelBillCanChange && !!state.processInstanceId)
  const applicationIds = computed(() => state.instanceList.map(({ ProcessInstanceId }) => ProcessInstanceId))
  const privilegeStaffShowTravelForm = computed(() => store.IsPrivilegeStaff && !!config.appConfig.privilegeStaffShowTravelForm)
  const showsTravelForm = computed(() => privilegeStaffShowTravelForm.value || (!booking.isNeedBookReason && state.needTravelForm > 0))

  onLoad(() => {
    const { ProcessInstanceId, businessTripForTravelers } = GetSettings()
    state.processInstanceId = ProcessInstanceId ?? ''
    state.businessTripForTravelers = !!businessTripForTravelers && booking.generation.bindsApplications
    if (isApplicationFixed.value) state.needTravelForm = need.required
  })

  function tripParams() {
    const { departDate, BackDate, OrgCity, DstCity, ProductType } = state.externalParam
    return { TravelDate: departDate ?? '', BackDate: BackDate ?? '', OrgCity: OrgCity ?? '', DstCity: DstCity ?? '', ProductType }
  }

  /** Attaches the application under which the search was begun, when it fits the trip of `externalParam`. */
  async function GetExternalOrder(done?: () => void): Promise<void> {
    globalData.externalParam = state.externalParam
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
        void Confirm('提示', refusalText(reply) ?? '', '知道了')
        return true
      },
      retry: () => GetExternalOrder(done),
    })
  }

  /** False when it does not fit the trip. */
  function takePreset(found: TravelApplyBill[]) {
    const [first] = found
    state.isLoadedExternalOrder = true
    // He has not waited for it.
    if (booking.isOwn('applications')) return true
    if (first && !first.IsMatchTravel && !state.isCanChangeTravel) {
      void Confirm('提示', '行程不符，请确认行程后再预订！', '知道了', '', false, booking.backDetail)
      return false
    }
    changeSettings({ ExternalOrderTravelPassengers: [], applyData: [] })
    if (first && state.businessTripForTravelers) bindToItsOwner(first)
    else if (first) setInstanceListData(found)
    return true
  }

  function setInstanceListData(applications: TravelApplyBill[]) {
    state.instanceList = applications
    changeSettings({ applyData: applications, ExternalOrderTravelPassengers: applications[0]?.TravelPassengers ?? [] })
  }

  /** The traveller picker puts these people first. */
  function showPeopleOfApplications() {
    changeSettings({ ExternalOrderTravelPassengers: peopleOf(state.instanceList) })
  }

  /** The applications that still concern these travellers. */
  function externalOrderSimplify(travellers: NamedTraveller[]) {
    if (isApplicationFixed.value) return state.instanceList
    const applyData = simplify(state.instanceList, travellers)
    changeSettings({ applyData })
    return applyData
  }

  /** A channel, and a search that was begun under an application, keep theirs whoever travels. */
  function dropUnneededApplications(travellers: NamedTraveller[]) {
    if (!Number(booking.refId) && !state.processInstanceId) state.instanceList = externalOrderSimplify(travellers)
  }

  function takeGreatestNeed(travellers: { NeedTravelForm?: number }[]) {
    state.needTravelForm = Math.max(0, ...travellers.map(({ NeedTravelForm }) => NeedTravelForm ?? 0))
  }

  // ---- one for each traveller

  const rowOf = (id?: string) => state.needTravelFormOfPassengerList.find(({ CustomerId }) => id && CustomerId === id)

  function generateNeedTravelFormOfPassengerList(travellers: CheckedTraveller[]) {
    state.needTravelFormOfPassengerList = businessTripRows(travellers, state.needTravelFormOfPassengerList)
  }

  function bind(index: number, change: BusinessTripRow) {
    const rows = state.needTravelFormOfPassengerList
    rows[index] = { ...rows[index], ...change }
    setInstanceListData(rows.flatMap(({ BTF }) => BTF ?? []))
  }

  /** His row may still have to come. */
  function bindToItsOwner(BTF: TravelApplyBill) {
    const index = state.needTravelFormOfPassengerList.findIndex(({ CustomerId }) => CustomerId === BTF.CustomerId)
    bind(Math.max(index, 0), { BTF, CustomerId: BTF.CustomerId })
  }

  /** Whether the tapped row has another application now. An empty choice leaves it its own. */
  function bindTravelBillToPassengerList([chosen]: TravelApplyBill[]) {
    const row = state.needTravelFormOfPassengerList[state.clickBTFIndex]
    if (row && chosen) bind(state.clickBTFIndex, { BTF: { ...chosen, TravelCustomerId: row.CustomerId ?? '' } })
    return row?.BTF?.BusinessNo !== chosen?.BusinessNo
  }

  /** The id of the application on which a traveller who needs one books. */
  function getMatchingBusinessTripFormForTravelers(id?: string) {
    const row = rowOf(id)
    if (!row || state.businessTripForTravelers) return row?.BTF?.ProcessInstanceId ?? ''
    const own = state.instanceList.find(({ TravelPassengers }) => TravelPassengers?.some(({ CustomerId }) => CustomerId === id))
    return own?.ProcessInstanceId ?? ''
  }

  // ---- the picker

  function openApplications(travellers: CheckedTraveller[], query: PickerQuery = {}) {
    booking.selectContentType = subPage.applications
    globalData.externalParam = state.externalParam
    chooseApplications(travellers, { productType: host.productType, needTravelBill: state.needTravelForm, ...query }, state.instanceList)
  }

  /** The row's block opens the picker. */
  function onBTFItemClick(_: BusinessTripRow, index: number) {
    booking.selectContentType = subPage.rowApplication
    globalData.externalParam = state.externalParam
    state.clickBTFIndex = index
  }

  /** Back from the picker: whether the applications have changed. */
  function takeChosenApplications() {
    const chosen = takeApplications()
    if (!chosen) return false
    state.isLoadedExternalOrder = true
    if (booking.selectContentType === subPage.rowApplication) return bindTravelBillToPassengerList(chosen)
    const isSame = checkSameData(state.instanceList, chosen, 'BusinessNo')
    setInstanceListData(chosen)
    return !isSame || isApplicationFixed.value
  }

  /** Those of them that another trip leaves unfit for it. */
  async function unfitFor(chosen: TravelApplyBill[]) {
    if (!chosen.length || state.isCanChangeTravel) return []
    const ExternalIdList = chosen.map(({ ProcessInstanceId }) => ProcessInstanceId)
    const { IsInternational, TicketModel } = state.externalParam
    const params = { ...tripParams(), IsInternational, TicketModel, IsAll: false, ExternalIdList }
    const reply = await checks.check('taken over applications', GetExternalOrderInfos, params)
    // Nobody knows whether they fit, but for those that the form has found by itself.
    if (!GetResultState(reply)) return ExternalIdList.filter(id => !applicationIds.value.includes(id))
    const found = reply?.Data?.ProcessInstanceList ?? []
    return ExternalIdList.filter(id => found.some(({ ProcessInstanceId, IsMatchTravel }) => ProcessInstanceId === id && !IsMatchTravel))
  }

  const readApplications = () => ({ chosen: state.instanceList, rows: state.needTravelFormOfPassengerList.filter(({ BTF }) => BTF) })
  booking.keep('applications', readApplications, async ({ chosen, rows }, isTakenOver) => {
    const unfit = isTakenOver ? await unfitFor(chosen) : []
    const fits = (application?: TravelApplyBill) => !!application && !unfit.includes(application.ProcessInstanceId)
    const bound = rows.filter(({ BTF }) => fits(BTF))
    const now = state.needTravelFormOfPassengerList
    // The next verdict keeps those who travel.
    state.needTravelFormOfPassengerList = [
      ...now.map(row => ({ ...row, BTF: bound.find(({ CustomerId }) => CustomerId === row.CustomerId)?.BTF })),
      ...bound.filter(({ CustomerId }) => !now.some(row => row.CustomerId === CustomerId)),
    ]
    state.isLoadedExternalOrder ||= chosen.length > 0
    setInstanceListData(chosen.filter(fits))
    return unfit.length && '出差单'
  })

  // ---- the order

  function checkApplyForm(travellers: CheckedTraveller[]) {
    if (state.businessTripForTravelers) {
      const missing = state.needTravelFormOfPassengerList.find(({ NeedTravelForm, BTF }) => NeedTravelForm === need.required && !BTF)
      return passes(!missing, `请选择${missing?.Name}的出差单`, '出差单')
    }
    if (state.needTravelForm !== need.required) return true
    if (!state.instanceList.length) return passes(!IsHasInter(travellers), '请选择出差申请单', '出差单')
    const isCovered = coverAll(state.instanceList, travellers, host.is12306Account?.())
    if (!isCovered) void Confirm('提示', '出差申请单和出行人不匹配，请重新选择。', '确定')
    return isCovered
  }

  /** An application has served once its order exists; one channel keeps it for further orders. */
  function forgetApplication() {
    if (!inChannel('keepsApplication', booking.refId)) changeSettings({ ProcessInstanceId: '', ExternalOrderTravelPassengers: [] })
  }

  return reactive({
    ...toRefs(state),
    isApplicationFixed,
    applicationIds,
    privilegeStaffShowTravelForm,
    showsTravelForm,
    tripParams,
    GetExternalOrder,
    showPeopleOfApplications,
    externalOrderSimplify,
    dropUnneededApplications,
    takeGreatestNeed,
    rowOf,
    generateNeedTravelFormOfPassengerList,
    getMatchingBusinessTripFormForTravelers,
    openApplications,
    onBTFItemClick,
    takeChosenApplications,
    checkApplyForm,
    forgetApplication,
  })
}
export type Applications = ReturnType<typeof applicationsMixin>
