/** What else a keyboard offers for a digit, a point or a comma, and the currency. */
const plain = (typed: string) => typed
  .replace(/[０-９]/g, digit => String.fromCharCode(digit.charCodeAt(0) - 0xFEE0))
  .replace(/[。．]/g, '.')
  .replace(/，/g, ',')
  .replace(/[\s￥¥]|元$/g, '')

/** A typed amount as the app keeps it, with two decimals at most. Empty when it can't be read: it is never guessed. */
export function formatAmountInput(typed: string | number = '') {
  const [, whole, point = '', cents = ''] = /^(\d*|\d{1,3}(?:,\d{3})+)(?:(\.)(\d*))?$/.exec(plain(String(typed))) ?? []
  if (whole === undefined) return ''
  return `${whole.replace(/,/g, '') || point && '0'}${point}${cents.slice(0, 2)}`
}

/** Nobody can type an amount below 0, but a red invoice has one: what the service has told stays until he types another. */
export const amountNow = (typed: string, told?: string | number) =>
  formatAmountInput(typed) || (typed === String(told) && Number(typed) ? typed : '')
