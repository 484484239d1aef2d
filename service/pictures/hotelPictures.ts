/*
 * Draws a hotel as an SVG picture that depends on its id, class and area. `hotelPicture` picks a
 * palette, a house for the class, an accent and a ground, and joins the strings that the helpers
 * return from back to front. Each choice passes the id with a number of its own (20 to 25, and
 * ranges from 30, 40 and 50), so that one choice does not settle another; a new choice needs a
 * number not yet in use.
 */
import { chance, oneOf } from '../machinery/chance'
import type { Hotel } from '../subjects/hotels/hotels'

interface Palette {
  /** The sky's colours, from top to bottom. */
  sky: [string, string, string]
  /** The colour of the hills or skyline behind the house. */
  far: string
  house: string
  /**
   * Covers the right 32% of a tower, and the square before the house.
   */
  shade: string
  /**
   * Also the colour of the trees and of the river's bank.
   */
  ground: string
  /** The colour of lit windows; only night scenes have it. */
  light?: string
}

/**
 * Only the fifth palette is a night scene. Its `light` fills the windows at an opacity of 0.9; the
 * others show their top sky colour at 0.55.
 */
const palettes: Palette[] = [
  { sky: ['#7db4f7', '#c9defa', '#f4e3cc'], far: '#9cc2f2', house: '#fffdf8', shade: '#dbe6f5', ground: '#8fc7a3' },
  { sky: ['#a08ff5', '#d7ccfb', '#fbe0dc'], far: '#bcaef6', house: '#fffafc', shade: '#e4dcf6', ground: '#9db9e8' },
  { sky: ['#f7a98d', '#fbd3b4', '#fdeed2'], far: '#f2b9a4', house: '#fffaf2', shade: '#f3dccb', ground: '#a8bf8b' },
  { sky: ['#56bfc9', '#a9e0de', '#eaf6df'], far: '#83cfd0', house: '#fbfffc', shade: '#d3ebe6', ground: '#6fb392' },
  { sky: ['#27386f', '#5a5f9e', '#d79a9c'], far: '#43508b', house: '#7a80b8', shade: '#666ca5', ground: '#2f3f6b', light: '#ffe0a0' },
  { sky: ['#e38fb6', '#f4bfd0', '#fdeadb'], far: '#eaa9c4', house: '#fffbfb', shade: '#f3d9e0', ground: '#a9b9dd' },
  { sky: ['#4b94dd', '#9ccbf0', '#e3f2ee'], far: '#78b0e4', house: '#fffefa', shade: '#d5e4ee', ground: '#7fc0b2' },
]

/**
 * The height at which houses and background stand. Several paths below have 236 written into them,
 * so they must change together with it.
 */
const horizon = 236

/**
 * Goes right, down and back left from the upper left corner: 84, 142, 152, 10 gives "M84
 * 142h152v10h-152Z".
 */
const rect = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<path d="M${x} ${y}h${width}v${height}h${-width}Z" fill="${fill}"${more}/>`

/** Body, its shaded side, and rows of windows. */
const tower = (x: number, top: number, width: number, { house, shade }: Palette) =>
  rect(x, top, width, horizon - top, house)
  + rect(x + width * 0.68, top, width * 0.32, horizon - top, shade)
  + rect(x + 7, top + 12, width - 14, horizon - top - 34, 'url(#w)')

/**
 * `y` is the lower edge, and the roof juts out by 8 on both sides: 70, 172, 76, 30 reaches from 62
 * to 154 with its tip at 108, 142.
 */
const roof = (x: number, y: number, width: number, height: number, colour: string) =>
  `<path d="M${x - 8} ${y}L${x + width / 2} ${y - height}L${x + width + 8} ${y}Z" fill="${colour}"/>`

const accents = ['#e8825c', '#4f86c6', '#c9995b', '#5a9e86', '#b4677f']

/** What a house of each class may look like. */
const houses: Record<string, ((palette: Palette, accent: string) => string)[]> = {
  经济型: [
    (palette, accent) => tower(84, 150, 152, palette) + rect(84, 142, 152, 10, accent),
    (palette, accent) =>
      tower(70, 172, 76, palette) + roof(70, 172, 76, 30, accent) + tower(150, 150, 96, palette) + roof(150, 150, 96, 36, accent),
  ],
  舒适型: [
    (palette, accent) =>
      tower(70, 160, 60, palette) + tower(124, 104, 76, palette) + tower(196, 142, 56, palette) + rect(124, 98, 76, 8, accent),
    (palette, accent) => tower(82, 118, 156, palette) + roof(120, 118, 80, 28, accent),
  ],
  高档型: [
    (palette, accent) => tower(60, 166, 200, palette) + tower(116, 70, 88, palette) + rect(150, 52, 20, 18, accent),
    (palette, accent) => tower(84, 84, 62, palette) + tower(174, 104, 62, palette) + rect(140, 150, 40, 12, accent),
  ],
  豪华型: [
    (palette, accent) => tower(52, 176, 216, palette)
      + `<path d="M112 236V96q48-62 96 0V236Z" fill="${palette.house}"/>`
      + `<path d="M112 236V96q48-62 96 0V236Z" fill="url(#w)"/>`
      + rect(52, 170, 216, 7, accent),
    (palette, accent) => [0, 1, 2].map(step =>
      tower(64 + step * 30, 164 - step * 44, 192 - step * 60, palette)
      + roof(64 + step * 30, 164 - step * 44, 192 - step * 60, 12, accent)).join(''),
  ],
}

/**
 * Seven crowns without trunks, 52 apart. They reach below the horizon, so the ground has to be
 * painted after them to cover their lower parts.
 */
const trees = (id: number, colour: string) => Array.from({ length: 7 }, (_, place) => {
  // Draws from 0 to 1 give radii from 11 to 24.
  const size = 11 + chance(id, 30 + place) * 13
  return `<circle cx="${place * 52 + chance(id, 40 + place) * 20 - 6}" cy="${horizon + 8 - size / 2}" r="${size}" fill="${colour}"/>`
}).join('')

/** What lies before the house: a garden, a river, or a square. */
const grounds: ((id: number, palette: Palette) => string)[] = [
  (id, { ground }) => `${trees(id, ground)}<path d="M0 240Q90 222 180 240T320 236V320H0Z" fill="${ground}"/>`
    + `<path d="M150 240Q168 270 120 320H206Q190 270 172 240Z" fill="#fff" opacity=".55"/>`,
  (_, { ground, sky }) => `${rect(0, horizon, 320, 84, sky[0])}${rect(0, horizon, 320, 9, ground)}`
    + `<path d="M24 262h92M150 272h120M60 288h70M190 296h84M10 306h60" `
    + `stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".5"/>`,
  (id, { ground, shade }) => `${trees(id, ground)}${rect(0, horizon, 320, 84, shade)}`
    + `<path d="M0 320 130 236h60L320 320Z" fill="#fff" opacity=".6"/>`,
]

/**
 * One closed outline of twelve flat roofs. Draws from 0 to 1 put them 24 to 108 above the horizon.
 */
function skyline(id: number, colour: string) {
  let path = `M0 ${horizon}`
  // Twelve steps of 27 make 324, a little more than the picture's width of 320, so no gap is left
  // at the right edge.
  for (let place = 0; place < 12; place++) path += `V${Math.round(horizon - 24 - chance(id, 50 + place) * 84)}h27`
  return `<path d="${path}V${horizon}Z" fill="${colour}" opacity=".7"/>`
}
const hills = (colour: string) => `<path d="M0 236V170Q50 116 104 168T206 150T320 176V236Z" fill="${colour}" opacity=".8"/>`

/** A square picture with the house in the middle, so that it can be cropped to any shape. */
export function hotelPicture({ id, kind, area }: Hotel): string {
  const palette = oneOf(palettes, id, 20)
  const { sky, far, light } = palette
  // A lake, park, university town or resort in the area's name puts hills behind the house instead
  // of a skyline.
  const isQuiet = /湖|公园|大学城|度假/.test(area.name)
  // The sky's stops lie at 0, 0.4 and 0.8. The ids "s" and "w" are what the sky and the towers
  // refer to. `kind` must be a key of `houses`, so a new class needs its entry there.
  return '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="320" viewBox="0 0 320 320"><defs>'
    + `<linearGradient id="s" x2="0" y2="1">`
    + `${sky.map((colour, place) => `<stop offset="${place * 0.4}" stop-color="${colour}"/>`).join('')}</linearGradient>`
    + `<pattern id="w" width="14" height="18" patternUnits="userSpaceOnUse">`
    + `<path d="M3 4h7v9H3Z" fill="${light ?? sky[0]}" opacity="${light ? 0.9 : 0.55}"/></pattern></defs>`
    + rect(0, 0, 320, 320, 'url(#s)')
    + `<circle cx="${40 + chance(id, 21) * 240}" cy="${46 + chance(id, 22) * 40}" r="20" fill="#fff" opacity=".75"/>`
    + (isQuiet ? hills(far) : skyline(id, far))
    + oneOf(houses[kind]!, id, 23)(palette, oneOf(accents, id, 24))
    + oneOf(grounds, id, 25)(id, palette)
    + '</svg>'
}
