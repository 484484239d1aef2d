import { reactive } from 'vue'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'

/** The rules for rebooking a train ticket. */
export function ChangeRulePage() {
  return reactive(openingMixin(async () => {
    const { Value } = await $request({ apiName: GetPublicConfigValue, params: { Key: 'TCChangeRuleInfo' } })
    return readRules(Value)
  }))
}

/** The service sends the rules as a text that may be malformed. */
function readRules(text = ''): { Key: string, Value: string }[] {
  try {
    const rules = JSON.parse(text)
    return Array.isArray(rules) ? rules : []
  }
  catch {
    return []
  }
}
