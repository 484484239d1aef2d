import { computed, shallowRef } from 'vue'
import { onShow, pages, usePage } from '@/kit/page'
import { currentTime } from '@/common/calendar/date'
import { type ApplicationsParams, GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { chooseApplications, takeApplications, type TravelApplyBill } from '@/mixins/applications/handOver'
import { coverAll, need, peopleOf } from '@/mixins/orderForm/applicationRules'
import { passes } from '@/mixins/orderForm/passes'
import { lateDraft } from '../lateDraft'
import { rider } from '../rider'

/** The product type of applications for a temporary trip. */
const temporaryTrip = 71

export interface ApplicationsHost {
  travellerName(): string
  NeedTravelForm(): number
  isTemporary(): boolean
  /** What is known of the ride; without a date it leaves now. */
  trip?(): { departDate: string, OrgCity: string, DstCity: string, IsAll?: boolean }
  /** What to hold when none of those found matches the ride. */
  withoutMatch(found: TravelApplyBill[], held: TravelApplyBill[]): TravelApplyBill[]
  /** The older forms ask in their own words, choose by their own rule and tell a failure in their own way. */
  request?(usual: ApplicationsParams): ApplicationsParams
  matchIn?(found: TravelApplyBill[]): TravelApplyBill | undefined
  tellMissing?(message?: string): void
  /** Further keys for the picker's address. */
  pickerQuery?(): Record<string, boolean>
  /** The user is back from the picker. */
  onChosen?(): void
}

interface Held {
  isTemporary: boolean
  applications: TravelApplyBill[]
}

interface Kept {
  choosing?: Pick<Held, 'isTemporary'>
  chosen?: Held
}

/** The travel application under which a ride is booked: found by the service, or chosen by the member. */
export function carApplicationsMixin(host: ApplicationsHost, draftName = 'applications') {
  const page = usePage()
  const trip = useTrip()
  const held = shallowRef<Held>()
  /** For a temporary trip there are others than for the rest. */
  const isOfThisKind = (one?: Held) => one?.isTemporary === host.isTemporary()
  const heldNow = computed(() => isOfThisKind(held.value) ? held.value!.applications : [])
  /** None while the ride needs none: then no row shows them either. */
  const instanceList = computed(() => host.NeedTravelForm() ? heldNow.value : [])
  const applyId = computed(() => instanceList.value.map(({ ProcessInstanceId }) => ProcessInstanceId))
  const traveller = () => ({ Name: host.travellerName(), CustomerId: rider().CustomerId, NeedTravelForm: host.NeedTravelForm() })
  let lookUps = 0
  /** The newest look-up, until it has told what to hold: false when its reply was lost. */
  let lookUp: Promise<boolean> | undefined
  /** He is at the picker. */
  let choosing: Kept['choosing']
  let chosen: Kept['chosen']
  const takeKept = lateDraft<Kept>(draftName, () => choosing || chosen ? { choosing, chosen } : undefined, (kept) => {
    choosing = kept.choosing
    return { chosen: takeChosen() ?? kept.chosen }
  })

  /** Nothing when he has only gone back. */
  function takeChosen(): Held | undefined {
    const picked = choosing && takeApplications()
    const own = picked && { isTemporary: choosing!.isTemporary, applications: picked.map(one => ({ ...one, isSelect: true })) }
    choosing = undefined
    return own
  }

  /** A look-up that is still under way no longer counts. */
  function hold(applications?: Held) {
    lookUps++
    lookUp = undefined
    held.value = applications
  }

  function setExtendOrderParams() {
    const { departDate, OrgCity = '', DstCity = '', IsAll = true } = host.trip?.() ?? {}
    const params = {
      TravelPassengerList: [host.travellerName()],
      PassengerMemberIdList: [rider().CustomerId],
      ProductType: productTypeConfig.car,
      IsAll,
      departDate: departDate || currentTime().format('YYYY-MM-DD HH:mm'),
      ExternalIdList: [trip.ProcessInstanceId].filter(Boolean),
      TicketModel: host.isTemporary() ? temporaryTrip : 0,
      OrgCity,
      DstCity,
    }
    globalData.externalParam = params
    return params
  }

  const GetExternalOrder = () => lookUp = findApplication()

  async function findApplication(): Promise<boolean> {
    const run = ++lookUps
    const isTemporary = host.isTemporary()
    const { departDate, TicketModel, ProductType, OrgCity, DstCity, IsAll, PassengerMemberIdList } = setExtendOrderParams()
    chosen = takeKept()?.chosen ?? chosen
    // Whether his own choice fits another ride too, the travel standard tells him.
    if (isOfThisKind(chosen)) {
      held.value = chosen
      return true
    }
    const way = { TravelDate: departDate, BackDate: '', ProductType, OrgCity, DstCity }
    const usual = { ...way, IsAll, TicketModel: TicketModel || undefined, PassengerMemberIdList }
    const reply = await ask(GetExternalOrderInfos, host.request?.(usual) ?? usual)
    if (!pages.includes(page)) return false
    if (run !== lookUps) return lookUp ?? true
    if (!GetResultState(reply)) {
      changeSettings({ ExternalOrderTravelPassengers: [], applyData: [] })
      const message = refusalText(reply ?? null)
      if (host.tellMissing) host.tellMissing(message)
      else void inform(message ?? '')
      return !!reply
    }
    const all = reply?.Data?.ProcessInstanceList ?? []
    const begun = all.filter(({ ProcessInstanceId }) => ProcessInstanceId === trip.ProcessInstanceId)
    const found = begun.length ? begun : all
    const match = host.matchIn?.(found) ?? found.find(({ IsMatchTravel }) => IsMatchTravel)
    const applications = match ? [match] : found.length ? host.withoutMatch(found, heldNow.value) : []
    hold({ isTemporary, applications })
    changeSettings({ ExternalOrderTravelPassengers: peopleOf(applications), applyData: applications })
    return true
  }

  /** For whoever sends a ride: an application that is still being looked up may be his, and so may one whose reply was lost. */
  const demandApplication = async () => !host.NeedTravelForm() || !lookUp || await lookUp || await GetExternalOrder()

  function selectBusinessTrip() {
    setExtendOrderParams()
    choosing = { isTemporary: host.isTemporary() }
    const productType = host.isTemporary() ? temporaryTrip : productTypeConfig.car
    chooseApplications([traveller()], { productType, needTravelBill: host.NeedTravelForm(), ...host.pickerQuery?.() }, instanceList.value)
  }

  onShow(() => {
    const own = takeChosen()
    if (!own) return
    hold(chosen = own)
    host.onChosen?.()
  })

  /** One is required, and the member is on none that is held. */
  const lacksApplication = computed(() => host.NeedTravelForm() === need.required && !coverAll(instanceList.value, [traveller()]))

  function checkApplyForm() {
    if (!lacksApplication.value) return true
    if (passes(instanceList.value.length, '请选择出差申请单')) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
    return false
  }

  function dropApplications() {
    chosen = undefined
    hold()
  }

  return {
    isTemporary: computed(host.isTemporary),
    instanceList,
    applyId,
    lacksApplication,
    BusinessTripReason: computed(() => instanceList.value[0]?.BusinessTripReason ?? ''),
    dropApplications,
    GetExternalOrder,
    demandApplication,
    selectBusinessTrip,
    checkApplyForm,
  }
}
