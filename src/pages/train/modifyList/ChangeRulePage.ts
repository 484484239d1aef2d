import { reactive } from 'vue'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/pageRequests'

/** What holds for rebooking a train ticket. */
export function ChangeRulePage() {
  return reactive(openingMixin(async () => {
    const { Value } = await $request({ apiName: b2bEndpoints.GetPublicConfigValue, params: { Key: 'TCChangeRuleInfo' } })
    return readRules(Value)
  }))
}

/** The service keeps the rules as a text, which may hold anything. */
function readRules(text = ''): { Key: string, Value: string }[] {
  try {
    const rules = JSON.parse(text)
    return Array.isArray(rules) ? rules : []
  }
  catch {
    return []
  }
}
