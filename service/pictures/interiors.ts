/*
 * Puts together an SVG picture of a hotel room, lobby or restaurant. `interiorPicture` picks
 * colours and a view by the seeds, paints wall and floor, and lets the scene add its furniture,
 * which may be mirrored. The furniture helpers return strings and have their heights fixed, so a
 * scene only places them from left to right.
 */
import { oneOf } from '../machinery/chance'

/** Rooms and halls of a hotel, drawn from a few pieces of furniture. */

interface Colours {
  wall: string
  floor: string
  wood: string
  /**
   * Curtains, the bed's cover, the vases and the top of the lobby's counter.
   */
  accent: string
}

const palettes: Colours[] = [
  { wall: '#f3ebe0', floor: '#c9a57f', wood: '#8d6748', accent: '#4f86c6' },
  { wall: '#e4edf3', floor: '#a9b4c0', wood: '#5d6b7c', accent: '#e8a05c' },
  { wall: '#e6efe6', floor: '#cdb591', wood: '#7c6a4d', accent: '#5a9e86' },
  { wall: '#f4e7e6', floor: '#b99a8c', wood: '#75524d', accent: '#b4677f' },
]
/**
 * The sky's upper and lower colour behind the windows.
 */
const views = [['#7db4f7', '#e3f2ee'], ['#f7a98d', '#fdeed2'], ['#5a5f9e', '#d79a9c']]

const box = (x: number, y: number, width: number, height: number, fill: string, round = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`

/**
 * The skyline's first blocks take 14 + 16 + 12 + 18 = 60, and the last fills the rest, so a window
 * must be wider than 60.
 */
const windowAt = (x: number, width: number, { accent }: Colours) => box(x, 44, width, 132, 'url(#v)')
  + `<path d="M${x} 176v-40h14v-22h16v34h12v-48h18v56h${width - 60}v20Z" fill="#fff" opacity=".45"/>`
  + box(x + width / 2 - 1, 44, 3, 132, '#fff') + box(x - 14, 34, 20, 176, accent, 5) + box(x + width - 6, 34, 20, 176, accent, 5)

const lamp = (x: number, { wood }: Colours) => box(x - 16, 196, 32, 36, wood, 3) + box(x - 1.5, 172, 3, 24, wood)
  + `<circle cx="${x}" cy="162" r="30" fill="#fff3c9" opacity=".55"/><path d="M${x - 15} 174l6-24h18l6 24Z" fill="#ffe0a0"/>`

const pillow = (x: number, width: number) => box(x, 170, width, 26, '#f7f4ee', 9)

/**
 * Above 100 a bed gets two pillows: at 150 each is 59 wide, with 12 free at the sides and 8
 * between. At 90 it gets one of 70.
 */
const bed = (x: number, width: number, { wood, accent }: Colours) => box(x, 142, width, 70, wood, 8)
  + (width > 100 ? pillow(x + 12, width / 2 - 16) + pillow(x + width / 2 + 4, width / 2 - 16) : pillow(x + 10, width - 20))
  + `<path d="M${x} 192h${width}l10 44v28H${x - 10}v-28Z" fill="#fff"/>` + box(x - 10, 230, width + 20, 20, accent)

const plant = (x: number) => `<path d="M${x} 212q-34-30-20-62 18 20 20 44 0-40 16-62 14 44-16 80Z" fill="#6fb392"/>`
  + box(x - 12, 208, 24, 32, '#fff', 5)

const table = (x: number, { wood, accent }: Colours) => box(x - 52, 186, 10, 70, wood, 4) + box(x + 42, 186, 10, 70, wood, 4)
  + box(x - 52, 224, 104, 8, wood) + box(x - 34, 204, 68, 44, '#fff', 5) + box(x - 5, 186, 10, 18, accent, 5)
  + box(x - 1, 0, 2, 86, wood) + `<path d="M${x - 20} 104a20 20 0 0 1 40 0Z" fill="#ffe0a0"/>`

/**
 * Within a scene, later pieces cover earlier ones. The keys make up the type `Scene`.
 */
const scenes = {
  大床: (colours: Colours) => windowAt(300, 100, colours) + box(130, 62, 70, 52, '#fff', 3) + box(136, 68, 58, 40, 'url(#v)')
    + lamp(56, colours) + lamp(272, colours) + bed(90, 150, colours),
  双床: (colours: Colours) => windowAt(150, 150, colours) + lamp(225, colours) + bed(100, 90, colours) + bed(260, 90, colours) + plant(46),
  大堂: (colours: Colours) => windowAt(40, 100, colours) + box(200, 56, 190, 110, colours.wood, 6)
    + `<circle cx="295" cy="104" r="24" fill="none" stroke="#ffe0a0" stroke-width="5"/>`
    + box(180, 184, 230, 66, '#fff', 6) + box(174, 178, 242, 12, colours.accent, 4) + plant(150),
  // The tables are 104 wide and 130 apart, which leaves 26 between them.
  餐厅: (colours: Colours) => windowAt(70, 310, colours) + [95, 225, 355].map(x => table(x, colours)).join(''),
}
export type Scene = keyof typeof scenes

/** The same seeds give the same picture. */
export function interiorPicture(scene: Scene, ...seeds: number[]): string {
  const colours = oneOf(palettes, ...seeds, 1)
  const [sky, haze] = oneOf(views, ...seeds, 2)
  // Mirroring turns x into 450 - x, so a bed from 90 to 240 then stands from 210 to 360. Wall and
  // floor span the full width and need no mirroring.
  return '<svg xmlns="http://www.w3.org/2000/svg" width="450" height="300" viewBox="0 0 450 300">'
    + `<linearGradient id="v" x2="0" y2="1"><stop stop-color="${sky}"/><stop offset="1" stop-color="${haze}"/></linearGradient>`
    + box(0, 0, 450, 300, colours.wall) + box(0, 222, 450, 78, colours.floor)
    + `<g transform="${oneOf(['', 'matrix(-1 0 0 1 450 0)'], ...seeds, 3)}">${scenes[scene](colours)}</g></svg>`
}
