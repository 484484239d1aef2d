import type { Question } from './common/members/answers'
import { untilKnown } from './common/members/asking'
import { getCustomerIndexInfo as member } from './common/members/customer'
import { getPointOpenStatus as points } from './common/members/pointsStatus'
import { isBusinessBooking } from './common/settings'
import { navigateBack, type Route } from './kit/page'
import { getEnterpriseConfigs as modules } from './mixins/home/enterprise'
import { getPublicConfigSetting as switches } from './mixins/home/switches'

/** What pages decide by as soon as they open: the expense module, the fields of a form, who pays. */
const needs: [RegExp, () => Question[]][] = [
  [/^(pages\/(bill|expenseControl|approve)|components\/bill)\/|approvalList$|tripApplicationList/, () => [member]],
  [/invoice\/(apply\/apply|application)$|my2\.0\/invoice\/history$/, () => [member]],
  [/CreateTravelApplyBill$|train\/list/, () => [switches]],
  [/\/scgy\/|subsidy/, () => [modules]],
  [/writeOrder|^pages\/(product3\.0\/)?car\/|\/takeout\/|takeOutFood/i, () => [member, isBusinessBooking() ? switches : points]],
]

/** A page waits for these answers. While one is missing, the user may ask again or go back. */
export const learnFor = (route: Route) =>
  untilKnown(needs.flatMap(([pages, questions]) => pages.test(route) ? questions() : []), navigateBack)
