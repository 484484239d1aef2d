import type { BrokenRule } from '@/common/endpoints/orderForm/types'

export const brokenRulesIntro = '根据贵公司差旅政策规定，当前订单的超规详情如下：'

export const whoBreaks = ({ BreakRuleCustomerList }: BrokenRule) =>
  (BreakRuleCustomerList ?? []).map(({ CustomerName }) => CustomerName).join('、')
