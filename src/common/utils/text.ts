/** A random version-4 identifier. */
export function getUUId(): string {
  const digits = Array.from({ length: 36 }, () => Math.floor(Math.random() * 16).toString(16))
  digits[14] = '4'
  digits[19] = ((Number(digits[19]) & 3) | 8).toString(16)
  for (const index of [8, 13, 18, 23]) digits[index] = '-'
  return digits.join('')
}

/**
 * A number's digits, in whatever way it comes: a keyboard may write them in full width, who pastes a phone number brings blanks and
 * dashes along, and the phone fills in its own with the country's code.
 */
export const digitsIn = (text: string) => text.normalize('NFKC').replace(/\D/g, '').replace(/^(00)?86(?=1\d{10}$)/, '')

/** Many an account goes by a phone number, which the contacts write with the country's code and blanks. */
export const accountNo = (text: string) =>
  /^[+\d\s()-]+$/.test(text.normalize('NFKC')) && checkPhone(digitsIn(text)) ? digitsIn(text) : text.trim()

/** What a field for so many signs takes. One more within a whole number would push out its last, so the number stays as it was held. */
export const fitted = (text: string, most: number, held = '') =>
  text.length === most + 1 && held.length === most ? held : text.slice(0, most)

/** The number of a certificate, an invoice, a taxpayer or an account, which may be copied in groups or typed in full width. */
export const certificateNo = (text: string) => text.normalize('NFKC').replace(/\s/g, '')

export const checkCard = (text: string) => /^(\d{15}|\d{18}|\d{17}[\dXx])$/.test(text)
export const checkPhone = (text: string) => /^1\d{10}$/.test(text)
export const isValidEmail = (text: string) => /^[\w.%+-]+@[A-Za-z\d.-]+\.[A-Za-z]{2,}$/.test(text)
export const checkPassword = (text: string) => text.length >= 6 && text.length <= 16

/** Names of travellers have no rule of their own. */
export const checkName = (_name?: string) => true

/** Within a name such as 买买提·艾力, an iPhone's keyboard offers a bullet, which looks the same. */
export const withNameDots = (name: string) => name.replace(/[•‧・]/g, '·')

export function checkChineseName(text: string) {
  return !/^·|·$/.test(text) && /^[\u4E00-\u9FA5A-Z]+$/i.test(text.replace(/[\s·]/g, ''))
}

/** Without the characters that mean something in a pattern. */
export const replaceRegularSymbol = (text: string) => text.replace(/[\\^$*+?']/g, '')

/** The service marks line breaks, blanks and tabs with a backslash and a letter. */
export function removeFormatStr(text?: string) {
  return (text ?? '').replaceAll('\\n\\r', '').replace(/\\[nst]/g, '').replace(/<br\s*\/?>/gi, '')
}
export function formatStr(text?: string) {
  return (text ?? '').replaceAll('\\n\\r', '\n').replaceAll('\\n', '\n').replaceAll('\\s', ' ').replaceAll('\\t', '\t')
}
