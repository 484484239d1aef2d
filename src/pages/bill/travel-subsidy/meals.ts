import type { TravelSubsidyDayRow } from '@/common/endpoints/subsidies/subsidies'
import { toFen, toYuan } from '@/common/utils/money'

export const meals = [{ code: 1, label: '早' }, { code: 2, label: '中' }, { code: 3, label: '晚' }]

type Day = Pick<TravelSubsidyDayRow, 'originalAmount' | 'deductTypes' | 'deductProportionVOS'>

export const isDeducted = ({ deductTypes }: Day, code: number) => !!deductTypes?.some(own => Number(own) === code)

export const deductionText = ({ deductTypes }: Day) =>
  (deductTypes ?? []).flatMap(own => meals.find(({ code }) => code === Number(own))?.label ?? []).join('、') || '无'

/** The day's codes and amount after a tap on a meal. A code is written as the service writes the others. */
export function withMealToggled(day: Day, code: number) {
  const codes = day.deductTypes ?? []
  const shares = day.deductProportionVOS ?? []
  const written = typeof (codes[0] ?? shares[0]?.deductType) === 'number' ? code : String(code)
  const deductTypes = isDeducted(day, code) ? codes.filter(own => Number(own) !== code) : [...codes, written]
  const fen = toFen(day.originalAmount)
  const deduction = shares
    .filter(({ deductType }) => isDeducted({ ...day, deductTypes }, Number(deductType)))
    .reduce((sum, { proportion }) => sum + fen * proportion, 0)
  return { deductTypes, subsidyAmount: Math.max(toYuan(fen - deduction), 0) }
}
