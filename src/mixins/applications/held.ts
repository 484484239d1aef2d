import { computed, reactive, toRefs } from 'vue'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { type BusinessTripRow, isOn, need } from '@/mixins/orderForm/applicationRules'
import { personKey, type PersonKey } from '@/mixins/travellers/person'
import type { TravelApplyBill } from './trips'

export interface HeldApplication {
  application: TravelApplyBill
  /** Where each traveller has one of his own. */
  traveller?: PersonKey
  /** Which choice it came with. */
  turn?: number
}

interface Trip {
  /** With what the enterprise wants of them, once it is known. */
  travellers(): CheckedTraveller[]
  /** Whether the form has a row for applications; unknown before the first verdict. */
  hasRow(): boolean | undefined
  isPerTraveller?(): boolean
  /** It stays, whoever travels. */
  isFixed?(application: TravelApplyBill): boolean
  isRailAccount?(): boolean
}

const byId = (applications: TravelApplyBill[]) => [...new Map(applications.map(one => [one.ProcessInstanceId, one])).values()]

/**
 * The travel applications of an order. What was chosen is held; whatever else asks for them reads those of the people who travel now,
 * and reads none where no row shows them. So whoever comes back brings his own, and nothing has to be cleared.
 */
export function heldApplications({ travellers, hasRow, isPerTraveller = () => false, isFixed = () => false, isRailAccount }: Trip) {
  const state = reactive({ held: [] as HeldApplication[] })
  const names = (application: TravelApplyBill) => isOn(application, isRailAccount?.())

  const ownOf = (traveller: CheckedTraveller) =>
    state.held.find(one => one.traveller === personKey(traveller))?.application

  /** Before anybody is named, they are meant for whoever will travel. */
  const covers = ({ application }: HeldApplication) => isFixed(application) || !travellers().length || travellers().some(names(application))

  /** Whether a later choice stands for all whom it would cover. */
  function isReplaced({ application, turn = 0 }: HeldApplication) {
    const later = state.held.filter(one => (one.turn ?? 0) > turn)
    const people = travellers().filter(names(application))
    return later.length > 0 && !isFixed(application) && people.every(person => later.some(one => names(one.application)(person)))
  }

  /** Those of the travellers, in their order; else those of the whole order. */
  const shown = computed((): TravelApplyBill[] => {
    if (hasRow() === false) return []
    if (!isPerTraveller()) return state.held.filter(one => covers(one) && !isReplaced(one)).map(({ application }) => application)
    return travellers().flatMap(one => (one.NeedTravelForm !== need.none && ownOf(one)) || [])
  })

  const rows = computed((): BusinessTripRow[] => travellers()
    .filter(({ Name, NeedTravelForm }) => Name && NeedTravelForm)
    .map(traveller => ({ ...traveller, BTF: ownOf(traveller) })))

  /** Replaces those that show, or the one of this traveller. */
  function hold(applications: TravelApplyBill[], traveller?: CheckedTraveller) {
    if (traveller) {
      const key = personKey(traveller)
      const own = applications.map(one => ({ application: { ...one, TravelCustomerId: traveller.CustomerId ?? '' }, traveller: key }))
      state.held = [...state.held.filter(one => one.traveller !== key), ...own]
    }
    else {
      const ids = applications.map(({ ProcessInstanceId }) => ProcessInstanceId)
      const others = state.held.filter(one => !ids.includes(one.application.ProcessInstanceId) && (hasRow() === false || !covers(one)))
      const turn = 1 + Math.max(0, ...others.map(one => one.turn ?? 0))
      state.held = [...others, ...byId(applications).map(application => ({ application, turn }))]
    }
  }

  return {
    ...toRefs(state),
    shown,
    rows,
    ids: computed(() => byId(shown.value).map(({ ProcessInstanceId }) => ProcessInstanceId)),
    hold,
  }
}
