/**
 * Draws a fixed picture of the price guarantee: a blue heading with a shield, and below it one
 * white card for each rule. In a rule, the first string is the card's title and the others are its
 * lines, broken by hand because SVG text does not wrap.
 */
const rules = [
  ['适用范围', '带有“贵就赔”标识、且在差标内的酒店订单。'],
  ['如何申请', '入住前发现同酒店、同房型、同条件的更低公开价，', '点击“申请赔付”，向客服提供价格截图。'],
  ['如何赔付', '客服核实后，于离店后赔付差价。'],
]

/** The rules of the price guarantee, which the travel service publishes as a picture. */
export function priceGuaranteePicture() {
  // The cards start at 116, 220 and 324, and the last ends at 416 of 436. Lines stand at 52 and 73
  // in a card 92 high, so two are the limit.
  const cards = rules.map(([title, ...lines], place) => `<g transform="translate(12 ${116 + place * 104})">`
    + `<rect width="351" height="92" rx="10" fill="#fff"/>`
    + `<text x="16" y="28" font-size="15" font-weight="600" fill="#1f2329">${title}</text>`
    + `${lines.map((line, row) => `<text x="16" y="${52 + row * 21}" font-size="13" fill="#4e545e">${line}</text>`).join('')}</g>`)
  return '<svg xmlns="http://www.w3.org/2000/svg" width="375" height="436" viewBox="0 0 375 436" font-family="sans-serif">'
    + '<rect x="12" y="4" width="351" height="100" rx="10" fill="#057bff"/>'
    + '<text x="32" y="52" font-size="28" font-weight="700" fill="#fff">贵就赔</text>'
    + '<text x="32" y="80" font-size="14" fill="#fff">品质入住，最低价出行</text>'
    + '<path d="M306 22l28 10v22q0 22-28 34-28-12-28-34V32Z" fill="#fff" opacity=".9"/>'
    + `<path d="M293 54l10 10 17-19" fill="none" stroke="#057bff" stroke-width="5" stroke-linecap="round"/>${cards.join('')}</svg>`
}
