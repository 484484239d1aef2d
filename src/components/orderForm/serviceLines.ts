/** The service parts lines by a backslash and an "n". */
export const linesOf = (text: string | string[] = []) => (typeof text === 'string' ? text.split('\\n') : text).filter(Boolean)

export const hasMarkup = (line: string) => /<\/?[a-z][^>]*>|&#?\w+;/i.test(line)

/** The same for a line with markup, whose tags and entities may hold digits too. */
export const markAmountsIn = (line: string) => line.replace(
  /(<[^>]*>|&#?\w+;)|￥?\d+(?:\.\d+)?[元万]?/g,
  (piece, markup?: string) => markup ?? `<span style="color: #bb8352">${piece}</span>`,
)

/** A line in pieces, so that its amounts can be drawn in another colour. */
export const markAmounts = (line: string) =>
  line.split(/(￥?\d+(?:\.\d+)?[元万]?)/).map((text, index) => ({ text, isAmount: index % 2 === 1 })).filter(({ text }) => text)
