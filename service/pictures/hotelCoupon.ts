/**
 * Draws the pictures of the coupon page as SVG text. Small helpers return SVG elements, the table
 * `pictures` puts them together with a size when the module loads, and `hotelCouponPicture` looks
 * up a file name and wraps the parts in an `svg` element. Parts are painted in their order, so a
 * later one covers an earlier one.
 */
const text = (x: number, y: number, size: number, fill: string, content: string) =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-weight="600" text-anchor="middle">${content}</text>`

/**
 * The square is half a radius wide and centred: a radius of 28 at 32, 32 gives a square of 14 that
 * starts at 25, 25.
 */
const coin = (x: number, y: number, radius: number) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="#ffc94d" stroke="#f0a020" stroke-width="3"/>`
  + `<rect x="${x - radius / 4}" y="${y - radius / 4}" width="${radius / 2}" height="${radius / 2}" rx="2" fill="#f0a020"/>`

type Picture = [width: number, height: number, ...parts: string[]]

/**
 * The amount shown is a tenth of the minimum: 500 gives ￥50 on the left and 满500元可用 on the right.
 */
const coupon = (minimum: number): Picture => [
  528,
  136,
  '<rect width="528" height="136" rx="20" fill="#fff"/><path d="M200 16v104" stroke="#fbc88f" stroke-width="2" stroke-dasharray="6 6"/>',
  text(100, 90, 60, '#fa2c2c', `<tspan font-size="28">￥</tspan>${minimum / 10}`),
  text(364, 60, 32, '#1f2329', '酒店满减礼券'),
  text(364, 102, 24, '#a85800', `满${minimum}元可用`),
]

/**
 * The keys are the file names without ".png".
 */
const pictures: Record<string, Picture> = {
  background: [
    750,
    1624,
    '<linearGradient id="glow" x2="0" y2="1"><stop stop-color="#ffd9a8"/><stop offset=".7" stop-color="#fff3e3"/></linearGradient>',
    '<path d="M0 0h750v1624H0Z" fill="url(#glow)"/><circle cx="375" cy="700" r="440" fill="#fff" opacity=".3"/>',
  ],
  word: [640, 208, text(320, 100, 76, '#d4380d', '住酒店 先领券'), text(320, 166, 30, '#a85800', '企业员工专享 · 每月可领')],
  coupon_500: coupon(500),
  coupon_300: coupon(300),
  coupon_100: coupon(100),
  coin: [64, 64, coin(32, 32, 28)],
  coin_couple: [88, 88, coin(58, 30, 24), coin(32, 56, 28)],
  ingot: [
    104,
    104,
    '<circle cx="52" cy="46" r="22" fill="#f0a020"/>',
    '<path d="M4 40q48 28 96 0-6 44-30 44H34Q10 84 4 40Z" fill="#ffc94d" stroke="#f0a020" stroke-width="3" stroke-linejoin="round"/>',
  ],
  redenvelop: [
    624,
    416,
    '<rect width="624" height="416" rx="32" fill="#f5483b"/>',
    '<path d="M0 32Q0 0 32 0h560q32 0 32 32v40Q312 220 0 72Z" fill="#ff6b57"/>',
    '<circle cx="312" cy="146" r="52" fill="#ffd77a"/>',
    text(312, 164, 50, '#d4380d', '券'),
  ],
  button: [416, 104, '<rect width="416" height="104" rx="52" fill="#ffe3a3"/>', text(208, 66, 38, '#b02a08', '立即领取')],
}

/** The pictures of the page on which hotel coupons are claimed: "word.png" */
export function hotelCouponPicture(file: string): string | undefined {
  const picture = pictures[file.replace(/\.png$/, '')]
  // An unknown name finds nothing, but one such as "constructor" finds what the object inherits.
  // That is no array, so it gives undefined too.
  if (!Array.isArray(picture)) return undefined
  const [width, height, ...parts] = picture
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" `
    + `font-family="PingFang SC, Noto Sans CJK SC, sans-serif">${parts.join('')}</svg>`
}
