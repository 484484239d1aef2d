/**
 * Draws the membership pictures as SVG text: the list of member benefits, the title banner, and
 * one card for each hotel brand. This helper wraps the content of each and sets only a viewBox, so
 * the page that shows a picture decides its size. A card is chosen by the file name asked for, and
 * a name that fits neither the banner nor a brand yields undefined.
 */
const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">${content}</svg>`

const benefits = ['会员价低至9折', '延迟退房至14:00', '免费早餐1份', '住宿累积会员积分']

/** What a supplier's members get. */
export const benefitsPicture = (colour: string) => svg(340, 280, benefits.map((text, index) => `
  <g transform="translate(0 ${index * 70})">
    <rect width="340" height="60" rx="10" fill="${colour}" opacity=".1"/>
    <circle cx="32" cy="30" r="14" fill="${colour}"/>
    <path d="M25 30l5 5 9-10" fill="none" stroke="#fff" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"/>
    <text x="60" y="35" font-size="15" fill="#1f2329">${text}</text>
  </g>`).join(''))

/**
 * The position is the brand's number, counted from 01, and also decides its discount, so inserting
 * a name shifts the cards of all the names after it.
 */
const brands = '栖云 远岸 松间 长汀 望湖 青禾 临溪 知秋 北庭 南枝 东篱 西窗 听涛 半山 白鹭 拾光 和风 星野'.split(' ')

/** The member card: "img_title.png", and "img_brand01.png" and so on for each hotel brand. */
export function memberCardPicture(file: string) {
  if (file === 'img_title.png') {
    return svg(340, 84, `<rect width="340" height="84" rx="10" fill="#1f2329"/>
      <text x="20" y="38" font-size="20" font-weight="600" fill="#ffe2c7">一卡百通</text>
      <text x="20" y="62" font-size="13" fill="#fff">一次领取，同时成为多家酒店集团的会员</text>`)
  }
  // A file name that does not match gives NaN and "00" gives -1; both find no brand, just as a
  // number beyond the list does.
  const index = Number(/^img_brand(\d\d)\.png$/.exec(file)?.[1]) - 1
  const brand = brands[index]
  // The discounts take turns by position: "img_brand05.png" has index 4, and 4 % 3 = 1 picks 8.8.
  // The circle shows the brand's first character.
  return brand && svg(340, 56, `<rect width="340" height="56" rx="10" fill="#fff3e3"/>
    <circle cx="30" cy="28" r="16" fill="#bb8352"/><text x="30" y="33" font-size="15" fill="#fff" text-anchor="middle">${brand[0]}</text>
    <text x="58" y="33" font-size="15" fill="#1f2329">${brand}酒店</text>
    <text x="324" y="33" font-size="13" fill="#a85800" text-anchor="end">会员价${[8.5, 8.8, 9][index % 3]}折</text>`)
}
