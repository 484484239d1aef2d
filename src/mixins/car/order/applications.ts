import { computed, reactive } from 'vue'
import { draft } from '@/kit/draft'
import { pages, usePage } from '@/kit/page'
import { currentTime } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import { type ApplicationsParams, GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { inform } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { goneAmong } from '@/mixins/applications/gone'
import { applicationRow, type ExternalParam, type TravelApplyBill } from '@/mixins/applications/handOver'
import { applicationName } from '@/mixins/applications/trips'
import { type Answer, answerMixin } from '@/mixins/common/answer'
import { coverAll, need } from '@/mixins/orderForm/applicationRules'
import { passes } from '@/mixins/orderForm/passes'
import { rider } from '../rider'

/** The product type of applications for a temporary trip. */
const temporaryTrip = 71

export interface ApplicationsHost {
  travellerName(): string
  NeedTravelForm(): number
  isTemporary(): boolean
  /** What else tells one kind of ride from another: he chooses an application for each. */
  kind?(): unknown
  /** What is known of the ride; without a date it leaves now. Nothing while none can be looked up for it. */
  trip?(): { departDate: string, OrgCity: string, DstCity: string, IsAll?: boolean } | undefined
  /** What to take when none of those found matches the ride. `last` is what the look-up before has brought. */
  withoutMatch(found: TravelApplyBill[], last: TravelApplyBill[]): TravelApplyBill[]
  /** The older forms ask in their own words, choose by their own rule and tell a failure in their own way. */
  request?(usual: ApplicationsParams, trip: ExternalParam): ApplicationsParams
  matchIn?(found: TravelApplyBill[]): TravelApplyBill | undefined
  tellMissing?(message: string): void
  /** Further keys for the picker's address. */
  pickerQuery?(): Record<string, boolean>
}

/** The travel application under which a ride is booked: what the member has chosen for this kind of ride, else what the service finds. */
export function carApplicationsMixin(host: ApplicationsHost, draftName = 'applications') {
  const page = usePage()
  const trip = useTrip()
  /** The member's other enterprises have other applications, and so have temporary trips. */
  const kind = () => JSON.stringify([shownSettings.value.EnterpriseId, host.isTemporary(), host.kind?.()])
  const own = reactive({ chosen: {} as Record<string, TravelApplyBill[]> })
  Object.assign(own, draft(draftName, () => ({ ...own }))())
  /** What a reload has brought back may have been used up since. */
  const unsure = reactive({ ...own.chosen })

  function externalParam(now = '') {
    const { departDate, OrgCity = '', DstCity = '', IsAll = true } = host.trip?.() ?? {}
    return {
      TravelPassengerList: [host.travellerName()],
      PassengerMemberIdList: [rider().CustomerId],
      ProductType: productTypeConfig.car,
      IsAll,
      departDate: departDate || now,
      ExternalIdList: [trip.ProcessInstanceId].filter(Boolean),
      TicketModel: host.isTemporary() ? temporaryTrip : 0,
      OrgCity,
      DstCity,
    }
  }
  const now = () => currentTime().format('YYYY-MM-DD HH:mm')

  function question() {
    if (!pages.includes(page) || !host.NeedTravelForm() || own.chosen[kind()] || (host.trip && !host.trip())) return
    const params = externalParam()
    const { departDate, OrgCity, DstCity, ProductType, IsAll, TicketModel, PassengerMemberIdList } = params
    const way = { TravelDate: departDate, BackDate: '', ProductType, OrgCity, DstCity }
    const usual = { ...way, IsAll, TicketModel: TicketModel || undefined, PassengerMemberIdList }
    return { enterprise: shownSettings.value.EnterpriseId, params: host.request?.(usual, params) ?? usual }
  }

  const found: Answer<TravelApplyBill[]> = answerMixin(question, async ({ params }) => {
    // A ride that leaves now is the same a minute later.
    const dated = host.request ? params : { ...params, TravelDate: params.TravelDate || now() }
    const { Data } = await $request({ apiName: GetExternalOrderInfos, params: dated, config: { notNeedAbort: true } }).catch((reason) => {
      if (reason !== undefined && pages.includes(page)) (host.tellMissing ?? inform)(failureText(reason))
      throw reason
    })
    const all = Data?.ProcessInstanceList ?? []
    const begun = all.filter(({ ProcessInstanceId }) => isSameId(ProcessInstanceId, trip.ProcessInstanceId))
    const offered = begun.length ? begun : all
    const match = host.matchIn?.(offered) ?? offered.find(({ IsMatchTravel }) => IsMatchTravel)
    return match ? [match] : offered.length ? host.withoutMatch(offered, found.last ?? []) : []
  })

  const restored = () => pages.includes(page) && host.NeedTravelForm() && unsure[kind()]?.length ? unsure[kind()] : undefined
  const gone = answerMixin(
    restored,
    (chosen) => {
      const ride = { TravelDate: now(), ProductType: productTypeConfig.car, TicketModel: host.isTemporary() ? temporaryTrip : undefined }
      return goneAmong(chosen, ride, true, params => ask(GetExternalOrderInfos, params))
    },
    {
      onAnswer(ids) {
        delete unsure[kind()]
        if (!ids?.length) return
        own.chosen[kind()] = own.chosen[kind()]!.filter(({ ProcessInstanceId }) => !ids.includes(ProcessInstanceId))
        void inform('出差单不适用于本次预订，请重新选择')
      },
    },
  )

  /** None while the ride needs none: then no row shows them either. */
  const instanceList = computed(() => host.NeedTravelForm() ? own.chosen[kind()] ?? found.value ?? [] : [])
  const traveller = () => ({ Name: host.travellerName(), CustomerId: rider().CustomerId, NeedTravelForm: host.NeedTravelForm() })

  function selectBusinessTrip() {
    const productType = host.isTemporary() ? temporaryTrip : productTypeConfig.car
    const wanted = { travellers: [traveller()], trip: externalParam(now()), chosen: instanceList.value, key: kind() }
    open(wanted, { productType, needTravelBill: host.NeedTravelForm(), ...host.pickerQuery?.() })
  }
  const open = applicationRow((chosen, kind = '') => {
    delete unsure[kind]
    own.chosen[kind] = chosen.map(one => ({ ...one, isSelect: true }))
  }, draftName)

  /** One is required, and the member is on none that is held. */
  const lacksApplication = computed(() => host.NeedTravelForm() === need.required && !coverAll(instanceList.value, [traveller()]))

  function checkApplyForm() {
    if (!lacksApplication.value) return true
    if (passes(instanceList.value.length, '请选择出差申请单')) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
    return false
  }

  return {
    isTemporary: computed(host.isTemporary),
    instanceList,
    applyId: computed(() => instanceList.value.map(({ ProcessInstanceId }) => ProcessInstanceId)),
    lacksApplication,
    BusinessTripReason: computed(() => applicationName(instanceList.value[0])),
    /** It is not known yet which one the ride has. */
    isFindingApplication: computed(() => !!restored() || (!!question() && !found.value && !found.failure)),
    findApplication: found.load,
    /** For whoever sends a ride: an application that is still being looked up may be his, and so may one whose reply was lost. */
    demandApplication: async () => await gone.demand() && await found.demand(),
    selectBusinessTrip,
    checkApplyForm,
  }
}
