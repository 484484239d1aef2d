import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { asLeft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type ApplicationsParams, GetBusinessOrders, GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { inform, Toast } from '@/common/feedback'
import { setMemberId } from '@/common/members/login'
import { failureText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { overlaps, uncovered } from './coverage'
import type { ChosenApplications, WantedApplications } from './handOver'
import { type TravelApplyBill, withTripFields } from './trips'

const [train, car, temporaryTripCar, ownCar] = ['6', '7', '71', '72']

const generations = {
  current: {
    /** What the service is told in the place of the trip's own product type. */
    sentTypes: { [car]: 7, [temporaryTripCar]: 7, [ownCar]: 72 } as Record<string, number>,
    /** Abroad, further train dates, a rebooking's city, and an application to begin with. */
    knowsExtras: true,
    marksUnfitting: false,
    toastsEmptiness: true,
  },
  older: {
    sentTypes: { [temporaryTripCar]: 7 } as Record<string, number>,
    knowsExtras: false,
    marksUnfitting: true,
    toastsEmptiness: false,
  },
}

function rebookedCity(info = ''): string | undefined {
  try {
    return JSON.parse(info).DepCityName
  }
  catch {
    return undefined
  }
}

/** Attaches travel applications to a booking; with `type` 1, lists those of an order. */
export function applicationPickerMixin(name: keyof typeof generations) {
  const generation = generations[name]
  const { query } = usePage()
  const { productType = '', orderNo = '' } = query
  const { current: wanted, answer } = takeAskedRow<ChosenApplications, WantedApplications>()
  const { trip = {}, key } = wanted ?? {}

  const isViewing = query.type === '1'
  const isRailAccount = productType === train && query.isRailAccount === '1'
  const canChange = productType === car || productType === temporaryTripCar ? query.iscanchangetravel === 'true' : !!trip.IsCanChangeTravel
  const preselectId = generation.knowsExtras ? query.ProcessInstanceId : undefined
  const travellers = wanted?.travellers.filter(({ Name, CustomerId }) => Name && CustomerId) ?? []

  const state = reactive({
    /** Nothing until a reply has come. */
    applications: undefined as TravelApplyBill[] | undefined,
    ...toRefs(asLeft({
      chosen: wanted?.chosen ?? [],
      /** The application to begin with passes without the check, until the user changes the choice. */
      isPreselected: !!preselectId,
    }, 'ticks')),
    searchText: '',
    failure: undefined as string | undefined,
  })

  function params(): ApplicationsParams {
    return {
      TravelDate: trip.departDate ?? '',
      BackDate: trip.BackDate ?? '',
      ProductType: generation.sentTypes[productType] ?? trip.ProductType ?? 0,
      OrgCity: (generation.knowsExtras && rebookedCity(query.rechargeBookingInfo)) || trip.OrgCity || '',
      DstCity: trip.DstCity ?? '',
      PassengerMemberIdList: travellers.map(({ CustomerId }) => CustomerId!),
      IsAll: true,
      TicketModel: { [train]: Number(isRailAccount), [temporaryTripCar]: 71 }[productType],
      ...(generation.knowsExtras && {
        IsInternational: trip.IsInternational,
        AddedTravelDateList: productType === train && query.addedDates ? query.addedDates.split(',') : undefined,
      }),
    }
  }

  const isSelectable = ({ IsMatchTravel }: TravelApplyBill) => !!IsMatchTravel || canChange

  function markEarlierChoice(applications: TravelApplyBill[]) {
    for (const application of applications) {
      const { ProcessInstanceId: id } = application
      const wasChosen = state.chosen.some(({ ProcessInstanceId }) => isSameId(ProcessInstanceId, id))
      const staysChosen = wasChosen && (isSelectable(application) || generation.marksUnfitting)
      application.isSelect = state.isPreselected ? isSameId(id, preselectId) : staysChosen
    }
    // One that has been revoked since, or fits no more, is not held unseen.
    state.chosen = applications.filter(({ isSelect }) => isSelect)
    state.isPreselected &&= state.chosen.length > 0
  }

  async function load() {
    if (!isViewing && !travellers.length) return void (generation.toastsEmptiness && Toast('暂未获取到出行人信息'))
    state.failure = undefined
    const reply = await covering(async () => isViewing
      ? ask(GetBusinessOrders, setMemberId({ OrderSerialNo: orderNo }, query.enterpriseId ?? ''))
      : ask(GetExternalOrderInfos, params()).then(reply => reply && { ...reply, ...reply.Data }))
    if (!reply || !GetResultState(reply)) return void (state.failure = failureText(reply ?? null))
    state.applications = (reply.ProcessInstanceList ?? []).map(withTripFields)
    if (isViewing) return
    markEarlierChoice(state.applications)
    if (!state.applications.length && generation.toastsEmptiness) Toast('暂无出差申请单')
  }
  onLoad(load)

  function toggle(application: TravelApplyBill) {
    if (isViewing || !isSelectable(application)) return
    const others = state.chosen.filter(({ ProcessInstanceId }) => !isSameId(ProcessInstanceId, application.ProcessInstanceId))
    if (!application.isSelect && overlaps(application, others, travellers)) return void inform('一个出行人只能选择一张出差单')
    application.isSelect = !application.isSelect
    state.chosen = application.isSelect ? [...others, application] : others
    state.isPreselected = false
  }

  const missing = computed(() => state.isPreselected ? [] : uncovered(travellers, state.chosen, isRailAccount))

  const { choose } = chooseMixin<TravelApplyBill[]>(applications => answer({ applications, key }))
  const confirm = () => missing.value.length ? Toast(`${missing.value.map(({ Name }) => Name).join('、')}必须选择出差单`) : choose(state.chosen)

  return reactive({
    ...toRefs(state),
    isViewing,
    hasTravellers: travellers.length > 0,
    shown: computed(() => (state.applications ?? []).filter(({ TravelPassenger }) => (TravelPassenger ?? '').includes(state.searchText))),
    canConfirm: computed(() => !missing.value.length),
    isSelectable,
    load,
    toggle,
    confirm,
  })
}

export type ApplicationPicker = ReturnType<typeof applicationPickerMixin>
