import { currentPage, pages } from '@/kit/page'
import { agrees } from '@/common/feedback'
import { toFen } from '@/common/utils/money'

/** What a tap commits the user to, by the names under which the page shows it: sums in yuan, all else as text. */
export type Commitment = Record<string, number | string | undefined>

/** What costs more or is other than he saw. Less to pay surprises nobody, and what had not come yet he has not seen. */
function surprises(promised: Commitment, now: Commitment) {
  return Object.entries(now).flatMap(([name, value]) => {
    const seen = promised[name]
    if (seen === undefined || value === undefined) return []
    if (typeof value === 'number') return toFen(value) > toFen(Number(seen)) ? `${name}由￥${seen}变为￥${value}` : []
    return value === seen ? [] : `${name}由“${seen}”变为“${value}”`
  })
}

/**
 * The tap is a promise: called at the tap, before anything is waited for. The returned function compares, and asks the user where the
 * answers that came since have made it another one; what he has agreed to then holds. More may change before he answers. Whoever has left
 * the page meanwhile, also from under the question, has promised nothing.
 */
export function promise(commitment: () => Commitment, act = '提交') {
  const page = currentPage()
  const promised = { ...commitment() }
  return async () => {
    for (;;) {
      const now = commitment()
      const changes = surprises(promised, now)
      for (const [name, value] of Object.entries(now)) promised[name] = value ?? promised[name]
      if (!changes.length) return !page || pages.includes(page)
      if (!await agrees(`信息已更新：${changes.join('；')}。是否继续${act}？`, `继续${act}`, '返回查看')) return false
    }
  }
}
