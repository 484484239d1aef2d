/** The service parts lines by a backslash and an "n". */
export const linesOf = (text: string | string[] = []) => (typeof text === 'string' ? text.split('\\n') : text).filter(Boolean)

/** A line in pieces, so that its amounts can be drawn in another colour. */
export const markAmounts = (line: string) =>
  line.split(/(￥?\d+(?:\.\d+)?[元万]?)/).map((text, index) => ({ text, isAmount: index % 2 === 1 })).filter(({ text }) => text)
