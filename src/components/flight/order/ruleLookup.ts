import { computed, reactive, ref, shallowRef } from 'vue'
import { standingAnswer } from '@/kit/answer'
import { filled } from '@/common/endpoint'
import { type FlightRuleParams, type FlightRules, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { type Failure, failureText } from '@/common/refusals'
import { $request } from '@/common/request'

/** Whether a reply says anything; one that does not is no answer. A connecting flight has rules for each leg. */
export const tellsRules = ({ RefundAndModifyStipulate: told }: FlightRules, isConnecting = false) =>
  !!filled(isConnecting ? told?.ProducInformation : told)

interface LookupTerms {
  /** Every opening asks again. */
  isAlwaysFresh?: boolean
  /** In place of `tellsRules`. */
  isTold?(rules: FlightRules): boolean
}

/** The rules of a booked cabin and the popup that shows them. */
export function ruleLookup(paramsOf: () => FlightRuleParams | undefined, { isAlwaysFresh, isTold = tellsRules }: LookupTerms = {}) {
  const asked = shallowRef<FlightRuleParams>()
  const told = standingAnswer(() => asked.value, async (params) => {
    const reply = await $request({ apiName: GetBaggageruleAndRefundModifyStipulate, params })
    return isTold(reply) ? reply : undefined
  }, true)
  const isOpen = ref(false)

  async function load() {
    asked.value = paramsOf()
    await told.renew()
    if (told.refusal) throw told.refusal.reason
  }

  async function open() {
    isOpen.value = true
    if (isAlwaysFresh || !(told.value || told.isUnderWay)) await load()
  }

  const failure = computed((): Failure | undefined =>
    told.isUnderWay ? undefined : { message: told.refusal ? failureText(told.refusal.reason) : '', retry: load })

  return reactive({ rules: computed(() => told.value), isOpen, load, open, failure })
}
