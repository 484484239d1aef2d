/**
 * Draws the rules for changing a train ticket as grey cards, one below the other. Each rule is a
 * title followed by its lines, which are broken by hand to fit the width.
 */
const rules = [
  ['改签次数', '一张车票只可改签一次，改签后仍可退票。'],
  ['改签范围', '可改日期、车次、座席；出发城市不变。', '变更到站须在开车前48小时以上办理。'],
  ['改签费用', '开车前48小时以上免费；不足48小时改至其他日期，', '按两张车票中较低票价的5%收取。'],
  ['票价差额', '新票价高于原票价时补足差额，低于时退还差额。'],
]

/** The railway's rules for changing a ticket, which the travel service publishes as a picture. */
export function trainChangeRulesPicture() {
  // Each card takes 84 and a gap of 8, so four fill 4 * 92 = 368, the fixed height below; another
  // rule needs a greater height there.
  const texts = rules.map(([title, ...lines], place) => `<g transform="translate(0 ${place * 92})">`
    + `<rect width="343" height="84" rx="10" fill="#f5f5f5"/>`
    + `<text x="14" y="26" font-size="15" font-weight="600" fill="#1f2329">${title}</text>`
    + `${lines.map((line, row) => `<text x="14" y="${49 + row * 20}" font-size="13" fill="#4e545e">${line}</text>`).join('')}</g>`)
  return '<svg xmlns="http://www.w3.org/2000/svg" width="343" height="368" viewBox="0 0 343 368" font-family="sans-serif">'
    + `${texts.join('')}</svg>`
}
