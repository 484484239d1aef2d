import type { QueryValues } from '@/kit/query'
import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { type ApplicationsParams, GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { inform } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import type { Envelope } from '@/common/request'
import { overlaps } from '@/mixins/applications/coverage'
import { goneAmong } from '@/mixins/applications/gone'
import { applicationRow, type ExternalParam, type TravelApplyBill } from '@/mixins/applications/handOver'
import { heldApplications } from '@/mixins/applications/held'
import { coverAll, need, peopleOf } from '../applicationRules'
import { passes } from '../passes'
import { IsHasInter } from '../travellers'
import type { FormBase } from './formBase'

const tripOf = ({ departDate, BackDate, ProductType, OrgCity, DstCity }: ExternalParam) =>
  ({ TravelDate: departDate ?? '', BackDate: BackDate ?? '', ProductType, OrgCity: OrgCity ?? '', DstCity: DstCity ?? '' })

/** The travel applications under which an order is booked. */
export function applicationsMixin(form: FormBase) {
  const state = reactive({
    /** As the booking information says, until the travellers are judged. */
    NeedTravelForm: need.none,
    isJudged: false,
    /** An application may be used though it does not fit the trip, for a reason. */
    IsCanChangeTravel: false,
    changeReason: '',
  })
  const isBegun = ({ ProcessInstanceId }: TravelApplyBill) => isSameId(ProcessInstanceId, form.ProcessInstanceId)
  const applications = heldApplications({
    travellers: () => form.travellersOf(),
    hasRow: () => !state.isJudged || state.NeedTravelForm > need.none,
    isFixed: application => !!form.isPlatformDistribution || isBegun(application),
    isRailAccount: () => form.isRailAccount(),
  })
  const { shown: instanceList, ids: applicationIds } = applications
  /** No answer replaces the user's own choice, which may be none; after a reload it counts before it is back. */
  let isChosen: boolean = draft('hasOwnApplications', () => isChosen)() ?? false
  function choose(chosen: TravelApplyBill[]) {
    isChosen = true
    applications.hold(chosen)
  }

  const showApplyInfo = computed(() => state.isJudged && state.NeedTravelForm > need.none)

  const asksChangeReason = computed(() =>
    !!state.NeedTravelForm && state.IsCanChangeTravel && instanceList.value.some(({ IsMatchTravel }) => !IsMatchTravel))
  /** None for an application that fits, whatever was typed before. */
  const changeReason = computed({
    get: () => asksChangeReason.value ? state.changeReason : '',
    set: text => (state.changeReason = text),
  })

  /** An order waits for the answer, but a refusal stops none. */
  async function lookUp(params: ApplicationsParams, take: (found: TravelApplyBill[]) => unknown, onRefused: (reply: Envelope) => unknown) {
    const reply = await form.verify('applications', GetExternalOrderInfos, params, {
      retry: () => lookUp(params, take, onRefused),
      onRefused(refusal) {
        form.dropCheck('applications')
        onRefused(refusal)
      },
    })
    if (reply && !isChosen) take(reply.Data?.ProcessInstanceList ?? [])
  }

  /** What the picker is told of the trip. */
  let asked: ExternalParam | undefined

  /** Attaches the application under which the search was begun. */
  async function GetExternalOrder(trip: ExternalParam) {
    asked = trip
    if (!form.isTravelBussiness || !form.ProcessInstanceId) return
    await lookUp({ ...tripOf(trip), IsAll: true, ExternalIdList: [form.ProcessInstanceId] }, (found) => {
      const begun = found.find(isBegun) ?? found.find(({ IsMatchTravel }) => IsMatchTravel)
      if (found.length && !begun?.IsMatchTravel && !state.IsCanChangeTravel) {
        return void inform('行程不符，请确认行程后再预订！').then(() => form.leave())
      }
      if (begun) applications.hold([begun])
    }, refusal => inform(refusalText(refusal)))
  }

  /** Attaches unasked, as the picker would: one for each traveller. */
  function propose(found: TravelApplyBill[], travellers = form.travellersOf()) {
    if (isChosen) return
    const chosen: TravelApplyBill[] = []
    const begunFirst = [...found].sort((one, other) => Number(isBegun(other)) - Number(isBegun(one)))
    for (const one of begunFirst) if (!overlaps(one, chosen, travellers)) chosen.push(one)
    applications.hold(chosen)
  }

  /** Looks up the applications of the trip's people. After a reload they are still to come back to the form. */
  async function findApplications(trip: ExternalParam, TicketModel: number) {
    asked = trip
    const travellers = (trip.personList ?? []).filter(({ Name }) => Name)
    if (!form.isTravelBussiness || !state.NeedTravelForm || !travellers.length) return
    await lookUp({
      ...tripOf(trip),
      TicketModel,
      TravelPassengerList: travellers.map(({ Name = '' }) => Name),
      PassengerMemberIdList: travellers.flatMap(({ CustomerId }) => CustomerId || []),
      IsAll: false,
    }, found => propose(found.filter(({ IsMatchTravel }) => IsMatchTravel), travellers), () => {})
  }

  form.keep('applications', () => isChosen ? applications.held.value : undefined, async (kept) => {
    isChosen = true
    applications.held.value = kept
    const trip = { ...tripOf(asked ?? {}), ProductType: form.productType, TicketModel: form.isRailAccount() ? 1 : undefined }
    // A meal has no trip that they could fit.
    const gone = await goneAmong(kept.map(({ application }) => application), trip, !asked || state.IsCanChangeTravel, params =>
      form.check('restored applications', GetExternalOrderInfos, params))
    form.dropCheck('restored applications')
    if (!gone?.length) return
    applications.held.value = applications.held.value.filter(({ application }) => !gone.includes(application.ProcessInstanceId))
    return '出差单'
  })
  form.keepFields(state, ['changeReason'])

  const open = applicationRow(choose)

  function initCostNeedTravelForm(travellers: CheckedTraveller[]) {
    state.NeedTravelForm = Math.max(need.none, ...travellers.map(({ NeedTravelForm }) => NeedTravelForm ?? need.none))
    state.isJudged = true
  }

  /** An optional application never stops an order. */
  function checkApplyForm(travellers: CheckedTraveller[]) {
    if (state.NeedTravelForm !== need.required) return true
    if (!instanceList.value.length) return passes(!IsHasInter(travellers), '请选择出差申请单', '出差申请')
    const isCovered = coverAll(instanceList.value, travellers, form.isRailAccount())
    if (!isCovered) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
    return isCovered
  }

  /** `ExternalBusinessOrderIds`: what the row shows. Without a row two channels name the application with which the member came in. */
  function applyNoList() {
    if (!form.isTravelBussiness || showApplyInfo.value) return applicationIds.value
    return inChannel('presetApplication', form.isPlatformDistribution) ? [form.ProcessInstanceId].filter(Boolean) : []
  }

  return reactive({
    ...toRefs(state),
    instanceList,
    applicationIds,
    showApplyInfo,
    asksChangeReason,
    changeReason,
    choose,
    propose,
    GetExternalOrder,
    findApplications,
    initCostNeedTravelForm,
    checkApplyForm,
    applyNoList,
    /** For the traveller picker, which puts their people first. */
    coverage: () => ({ covered: peopleOf(instanceList.value), applicationIds: applicationIds.value }),
    openApplications: (travellers: CheckedTraveller[], query: QueryValues = {}, trip = asked) => open(
      { travellers, trip, chosen: instanceList.value },
      { productType: form.productType, needTravelBill: state.NeedTravelForm, ...query },
    ),
    checkChangeReason: () => passes(!asksChangeReason.value || state.changeReason, '请输入行程变更原因', '行程变更'),
  })
}
export type Applications = ReturnType<typeof applicationsMixin>
