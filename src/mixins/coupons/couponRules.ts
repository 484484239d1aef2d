import { asTime } from '@/common/calendar/date'
import { type CouponRules, discountCouponType } from '@/common/endpoints/coupons/coupons'

export interface RuleRow {
  label: string
  lines: string[]
}

const row = (label: string, ...lines: (string | null | undefined)[]): RuleRow[] => {
  const written = lines.filter((line): line is string => !!line)
  return written.length ? [{ label, lines: written }] : []
}
const dayOf = (time?: string | null) => time?.split('T')[0]
const linesOf = (text?: string | null) => text?.split(/\r\n?|\n/) ?? []
const amountOf = ({ Amount, CouponType }: CouponRules) => `${Amount ?? 0}${CouponType === 1 ? '%' : '元'}`

/** Not a number when the date cannot be read. */
const endYear = ({ EndDate }: CouponRules) => asTime(EndDate ?? 0).year()

/** What the sheet over the coupon list tells. */
export const sheetRows = (rules: CouponRules, IncrementType: number) => [
  ...IncrementType === discountCouponType ? [] : row('优惠券金额:', amountOf(rules)),
  ...endYear(rules) >= 2000 ? [...row('开始时间:', dayOf(rules.StartDate)), ...row('结束时间:', dayOf(rules.EndDate))] : [],
  ...endYear(rules) < 2000 ? row('时间限制:', '长期有效') : [],
  ...row('可用业务线:', rules.ProductLines),
  ...row('使用规则:', ...linesOf(rules.UsedRules)),
]

/** What the coupon's own page tells. */
export const pageRows = (rules: CouponRules) => [
  ...row('优惠券金额：', amountOf(rules)),
  ...endYear(rules) >= 2000
    ? [...row('开始时间：', dayOf(rules.StartDate)), ...row('结束时间：', dayOf(rules.EndDate))]
    : row('时间限制：', '长期有效'),
  ...row('可用业务线：', rules.ProductLines),
  ...row('使用规则：', ...linesOf(rules.UsedRules)),
]
