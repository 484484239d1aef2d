import { reactive } from 'vue'
import { gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import { type FlightRuleParams, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'

/** The flight whose rules are shown. */
export const ruledFlight = gift<FlightRuleParams>('flight')

export const showRules = (flight?: FlightRuleParams) => ruledFlight.give(flight, () => navigateTo('/components/plane/backChangeRule'))

/** What returning and changing a flight costs, and the baggage that goes with it. */
export function BackChangeRulePage() {
  const params = ruledFlight.take()
  return reactive(openingMixin(() => $request({ apiName: GetBaggageruleAndRefundModifyStipulate, params })))
}
