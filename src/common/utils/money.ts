/** Yuan; what the service sends as text counts too, and what it leaves out is 0. */
export type Amount = number | string | null | undefined

export const toFen = (yuan: Amount) => Math.round(Number(yuan) * 100) || 0
export const toYuan = (fen: number) => Math.round(fen) / 100

export const sumYuan = (...amounts: Amount[]) => toYuan(amounts.reduce<number>((fen, amount) => fen + toFen(amount), 0))
export const timesYuan = (price: Amount, count: number) => toYuan(toFen(price) * count)

/** "￥29.7", "-￥10" */
export function priceText(amount: Amount) {
  const fen = toFen(amount)
  return `${fen < 0 ? '-' : ''}￥${toYuan(Math.abs(fen))}`
}
