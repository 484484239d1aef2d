import { computed, reactive, ref, shallowRef } from 'vue'
import { type FlightRuleParams, type FlightRules, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { type Failure, failureText } from '@/common/refusals'
import { $request } from '@/common/request'

/** The rules of a booked cabin and the popup that shows them. `isAlwaysFresh` asks again at every opening. */
export function ruleLookup(paramsOf: () => FlightRuleParams | undefined, { isAlwaysFresh = false } = {}) {
  const rules = shallowRef<FlightRules>()
  const isOpen = ref(false)
  const isLoading = ref(false)
  const reason = ref('')
  let latest = 0

  async function load() {
    const run = ++latest
    const params = paramsOf()
    rules.value = undefined
    isLoading.value = !!params
    if (!params) return
    try {
      const reply = await $request({ apiName: GetBaggageruleAndRefundModifyStipulate, params })
      if (run === latest) rules.value = reply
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
