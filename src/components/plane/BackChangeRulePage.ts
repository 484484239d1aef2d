import { reactive } from 'vue'
import { type FlightRuleParams, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/common/pageRequests'

declare module '@/common/settings' {
  interface Settings {
    /** The flight whose rules are about to be shown. */
    backChangeParams?: FlightRuleParams
  }
}

/** What returning and changing a flight costs, and the baggage that goes with it. */
export function BackChangeRulePage() {
  return reactive(openingMixin(() => $request({
    apiName: GetBaggageruleAndRefundModifyStipulate,
    params: GetSettings().backChangeParams,
  })))
}
