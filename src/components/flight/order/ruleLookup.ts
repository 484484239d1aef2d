import { computed, reactive, ref, shallowRef } from 'vue'
import { type FlightRuleParams, type FlightRules, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { type Failure, failureText } from '@/common/refusals'
import { $request } from '@/common/request'

/** Whether a reply says anything; one that does not is no answer. A connecting flight has rules for each leg. */
export const tellsRules = ({ RefundAndModifyStipulate: told }: FlightRules, isConnecting = false) =>
  isConnecting ? Object.values(told?.ProducInformation ?? {}).some(Boolean) : !!told

interface LookupTerms {
  /** Every opening asks again. */
  isAlwaysFresh?: boolean
  /** In place of `tellsRules`. */
  isTold?(rules: FlightRules): boolean
}

/** The rules of a booked cabin and the popup that shows them. */
export function ruleLookup(paramsOf: () => FlightRuleParams | undefined, { isAlwaysFresh, isTold = tellsRules }: LookupTerms = {}) {
  const rules = shallowRef<FlightRules>()
  const isOpen = ref(false)
  const isLoading = ref(false)
  const reason = ref('')
  let latest = 0

  async function load() {
    const run = ++latest
    const params = paramsOf()
    rules.value = undefined
    reason.value = ''
    isLoading.value = !!params
    if (!params) return
    try {
      const reply = await $request({ apiName: GetBaggageruleAndRefundModifyStipulate, params })
      if (run === latest && isTold(reply)) rules.value = reply
    }
    catch (error) {
      if (run === latest) reason.value = failureText(error)
      throw error
    }
    finally {
      if (run === latest) isLoading.value = false
    }
  }

  async function open() {
    isOpen.value = true
    if (isAlwaysFresh || !(rules.value || isLoading.value)) await load()
  }

  const failure = computed((): Failure | undefined => isLoading.value ? undefined : { message: reason.value, retry: load })

  return reactive({ rules, isOpen, load, open, failure })
}
