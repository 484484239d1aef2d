/** What stays of a typed amount: digits and one point, which is not the first character; two decimals at most. */
export function formatAmountInput(typed: string | number = '') {
  const [whole = '', ...rest] = String(typed).replace(/[^\d.]/g, '').replace(/^\./, '').split('.')
  return rest.length ? `${whole}.${rest.join('').slice(0, 2)}` : whole
}
