import { reactive } from 'vue'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import type { FlightRuleParams } from '@/common/endpoints/b2b/flight'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/pageRequests'

declare module '@/common/settings' {
  interface Settings {
    /** The flight whose rules are about to be shown. */
    backChangeParams?: FlightRuleParams
  }
}

/** What returning and changing a flight costs, and the baggage that goes with it. */
export function BackChangeRulePage() {
  return reactive(openingMixin(() => $request({
    apiName: b2bEndpoints.GetBaggageruleAndRefundModifyStipulate,
    params: GetSettings().backChangeParams,
  })))
}
