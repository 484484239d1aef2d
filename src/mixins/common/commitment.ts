import { currentPage, pages } from '@/kit/page'
import { agrees } from '@/common/feedback'
import { toFen } from '@/common/utils/money'

/** What a tap commits the user to, by the names of the rows that show it: sums in yuan, all else as text. An empty row has none. */
export type Commitment = Record<string, number | string | undefined>

/** Rows that bear people's names. That of a second one of the name is "张伟的成本中心(2)". */
export const personalRows = (rows: [name: string, value: string][]): Commitment => Object.fromEntries(rows.map(([name, value], place) => {
  const nth = rows.slice(0, place + 1).filter(row => row[0] === name).length
  return [nth > 1 ? `${name}(${nth})` : name, value]
}))

const quoted = (value: Commitment[string]) => typeof value === 'number' ? `￥${value}` : value ? `“${value}”` : '空'

/** What costs more, is other than he saw, or has filled a row that was empty. Less to pay surprises nobody. */
function surprises(promised: Commitment, now: Commitment) {
  return Object.entries(now).flatMap(([name, value]) => {
    // It is not known again yet.
    if (value === undefined) return []
    const seen = promised[name] ?? ''
    const isOther = typeof value === 'number' ? toFen(value) > toFen(Number(seen)) : value !== seen
    if (!isOther) return []
    return seen === '' ? `${name}为${quoted(value)}` : `${name}由${quoted(seen)}变为${quoted(value)}`
  })
}

/**
 * The tap is a promise: called at the tap, before anything is waited for. The returned function compares, and asks the user where the
 * answers that came since have made it another one, so that nothing goes along that no row has shown; what he has agreed to then holds.
 * More may change before he answers. Whoever has left the page meanwhile, also from under the question, has promised nothing.
 * `seen`: what stood on the page, where not all of its rows were drawn yet.
 */
export function promise(commitment: () => Commitment, act = '提交', seen = commitment()) {
  const page = currentPage()
  const promised = { ...seen }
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
