import { computed, reactive, toRefs } from 'vue'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { type BusinessTripRow, isOn, need } from '@/mixins/orderForm/applicationRules'
import { personKey, type PersonKey } from '@/mixins/travellers/person'
import type { TravelApplyBill } from './trips'

export interface HeldApplication {
  application: TravelApplyBill
  /** Where each traveller has one of his own. */
  traveller?: PersonKey
}

interface Trip {
  /** With what the enterprise wants of them, once it is known. */
  travellers(): CheckedTraveller[]
  /** Whether the form has a row for applications; unknown before the first verdict. */
  hasRow(): boolean | undefined
  isPerTraveller?(): boolean
  /** It stays, whoever travels. */
  isFixed?(application: TravelApplyBill): boolean
}

const byId = (applications: TravelApplyBill[]) => [...new Map(applications.map(one => [one.ProcessInstanceId, one])).values()]

/**
 * The travel applications of an order. What was chosen is held; whatever else asks for them reads those of the people who travel now,
 * and reads none where no row shows them. So whoever comes back brings his own, and nothing has to be cleared.
 */
export function heldApplications({ travellers, hasRow, isPerTraveller = () => false, isFixed = () => false }: Trip) {
  const state = reactive({ held: [] as HeldApplication[] })

  const ownOf = (traveller: CheckedTraveller) =>
    state.held.find(one => one.traveller === personKey(traveller))?.application

  /** Before anybody is named, they are meant for whoever will travel. */
  const covers = (application: TravelApplyBill) => isFixed(application) || !travellers().length || travellers().some(isOn(application))

  /** Those of the travellers, in their order; else those of the whole order. */
  const shown = computed((): TravelApplyBill[] => {
    if (hasRow() === false) return []
    if (!isPerTraveller()) return state.held.map(({ application }) => application).filter(covers)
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
      const replaced = [...shown.value, ...applications].map(({ ProcessInstanceId }) => ProcessInstanceId)
      const others = state.held.filter(({ application }) => !replaced.includes(application.ProcessInstanceId))
      state.held = [...others, ...byId(applications).map(application => ({ application }))]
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
