import { chance } from '../machinery/chance'
import { abroadCities } from '../subjects/cities/abroadCities'
import { cities, type Point } from '../subjects/cities/cities'
import { placesIn, type Town } from '../subjects/hotels/places'

/** A tile's width and height in px. */
const tileSize = 512

/** East and south, in px of zoom 14: about 8 m each. Streets keep their place at every zoom. */
type Spot = [x: number, y: number]
const worldSize = 256 * 2 ** 14

function spotOf({ longitude, latitude }: Point): Spot {
  const sine = Math.sin(latitude * Math.PI / 180)
  return [(longitude / 360 + 0.5) * worldSize, (0.5 - Math.log((1 + sine) / (1 - sine)) / 4 / Math.PI) * worldSize]
}

/** Bends the straight street grid so that it looks natural. */
const bend = ([x, y]: Spot): Spot => [
  x + 340 * Math.sin(y / 2900 + x / 7000) + 70 * Math.sin(y / 610 + x / 1500),
  y + 340 * Math.sin(x / 2600 - y / 8000) + 70 * Math.sin(x / 570 - y / 1700),
]
/** Roughly undoes the bending. */
function unbend(spot: Spot): Spot {
  let [x, y] = spot
  for (let round = 0; round < 6; round++) {
    const [bentX, bentY] = bend([x, y])
    x += spot[0] - bentX
    y += spot[1] - bentY
  }
  return [x, y]
}

function pointOf([x, y]: Spot): Point {
  return { longitude: (x / worldSize - 0.5) * 360, latitude: Math.atan(Math.sinh(Math.PI * (1 - 2 * y / worldSize))) * 180 / Math.PI }
}

/** The spacing of the streets at the zoom of a pick-up, and of those among them that never end. */
const [streetStep, roadStep] = [8, 32]

export function nearestStreet(point: Point): Point {
  const [x, y] = unbend(spotOf(point))
  return pointOf(bend([x, Math.round(y / streetStep) * streetStep]))
}

/** The grid line between two coordinates that is the widest road, if there is one. */
function widestBetween(one: number, other: number) {
  for (let step = 2 ** 14; step >= streetStep; step /= 2) {
    const line = Math.ceil(Math.min(one, other) / step) * step
    if (line <= Math.max(one, other)) return line
  }
  return other
}

/** A way along the drawn streets: to the widest road between the two points, along it, and on to the end. */
export function streetRoute(from: Point, to: Point): Point[] {
  const [[startX, startY], [endX, endY]] = [unbend(spotOf(from)), unbend(spotOf(to))]
  const reach = Math.sign(endY - startY) * Math.min(Math.abs(endY - startY) / 2, roadStep * 4)
  const [firstRow, lastRow] = [widestBetween(startY + reach, startY), widestBetween(endY - reach, endY)]
  const column = widestBetween(startX, endX)
  const corners: Spot[] = [[startX, startY], [startX, firstRow], [column, firstRow], [column, lastRow], [endX, lastRow], [endX, endY]]
  const bends = corners.slice(1).flatMap(([x, y], index) => {
    const [lastX, lastY] = corners[index]!
    const parts = Math.min(60, Math.ceil(Math.hypot(x - lastX, y - lastY) / roadStep))
    return Array.from({ length: parts }, (_, part): Spot => [lastX + (x - lastX) * part / parts, lastY + (y - lastY) * part / parts])
  })
  return [from, ...bends.slice(1).map(spot => pointOf(bend(spot))), to]
}

const towns: Town[] = [...cities, ...abroadCities]

interface Label {
  name: string
  spot: Spot
}
const labelled = (places: (Point & { name: string })[]): Label[] => places.map(place => ({ name: place.name, spot: spotOf(place) }))
const names = { towns: labelled(towns), places: labelled(towns.flatMap(town => [...placesIn(town).areas, ...placesIn(town).stations])) }

/** The length of one side of a park. */
const park = 128

/** Streets, parks and rivers are made up; the names stand where their places lie. */
export function mapTile(zoom: number, column: number, row: number): string {
  const scale = 2 ** (zoom - 14)
  const side = tileSize / scale
  const [left, top] = [column * side, row * side]
  const [middleX, middleY] = unbend([left + side / 2, top + side / 2])
  const draw = (spot: Spot) => {
    const [x, y] = bend(spot)
    return `${Math.round((x - left) * scale)} ${Math.round((y - top) * scale)}`
  }
  const isNear = ([x, y]: Spot, margin: number) =>
    Math.abs(x - left - side / 2) < side / 2 + margin && Math.abs(y - top - side / 2) < side / 2 + margin
  /** The grid lines that cross the tile, at the given spacing. */
  const lines = (middle: number, step: number) => {
    const reach = Math.ceil(side * 0.75 / step) + 1
    return Array.from({ length: 2 * reach + 1 }, (_, index) => (Math.round(middle / step) + index - reach) * step)
  }

  const block = 2 ** Math.max(3, 20 - zoom)
  const columns = lines(middleX, block)
  const rows = lines(middleY, block)
  const isRoad = (line: number) => line % (4 * block) === 0
  const along = (spots: Spot[]) => `M${spots.map(draw).join('L')}`
  /** Small streets end here and there. */
  const broken = (spots: Spot[]) => spots.map((spot, index) => `${index && chance(...spot, 1) > 0.2 ? 'L' : 'M'}${draw(spot)}`).join('')
  const ways = (isWanted: (line: number) => boolean) => [
    ...columns.filter(isWanted).map(x => rows.map((y): Spot => [x, y])),
    ...rows.filter(isWanted).map(y => columns.map((x): Spot => [x, y])),
  ]
  const streets = ways(line => !isRoad(line)).map(broken).join('')
  const roads = ways(isRoad).map(along).join('')

  const parkColumns = zoom > 10 ? lines(middleX, park) : []
  const parks = parkColumns.flatMap(x => lines(middleY, park).filter(y => chance(x, y) < 0.06).map(y =>
    `${along([[x, y], [x + park, y], [x + park, y + park], [x, y + park]])}Z`)).join('')

  const rivers = towns.map(spotOf).filter(spot => isNear(spot, 8000)).map((spot) => {
    const [x, y] = unbend(spot)
    return along(Array.from({ length: 161 }, (_, index) => (index - 80) * 100)
      .map(south => [x + 245 + 170 * Math.sin(south / 640), y + south]))
  }).join('')

  const around = names[zoom > 10 ? 'places' : 'towns'].filter(({ spot }) => isNear(spot, 160 / scale))
  /** Where labels would overlap, only the first is drawn. */
  const isFree = ({ spot: [x, y] }: Label, index: number) =>
    !around.slice(0, index).some(({ spot }) => Math.abs(spot[0] - x) * scale < 80 && Math.abs(spot[1] - y) * scale < 24)
  const text = ({ name, spot: [x, y] }: Label) =>
    `<text x="${Math.round((x - left) * scale)}" y="${Math.round((y - top) * scale)}">${name}</text>`

  const isCity = zoom > 7
  const roadWidth = zoom > 15 ? 14 : 9
  const path = (d: string, colour: string, width: number) => `<path d="${d}" stroke="${colour}" stroke-width="${width}"/>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${tileSize}" height="${tileSize}">`
    + `<path d="M0 0H${tileSize}V${tileSize}H0Z" fill="#f2f1ec"/>`
    + '<g fill="none" stroke-linejoin="round" stroke-linecap="round">'
    + `<path d="${parks}" fill="#dcebd3"/>`
    + (isCity ? path(streets, '#fff', roadWidth / 2) : '')
    + (zoom > 8 ? path(rivers, '#bcd9f2', Math.max(3, 46 * scale)) : '')
    + (isCity ? path(roads, '#e3dfd5', roadWidth + 2) + path(roads, '#fff', roadWidth) : '')
    + '</g><g font-family="PingFang SC,Noto Sans CJK SC,Noto Sans SC,sans-serif" font-size="13" text-anchor="middle" '
    + 'fill="#6d7480" stroke="#fff" stroke-width="3" paint-order="stroke" stroke-linejoin="round">'
    + around.filter(isFree).map(text).join('')
    + '</g></svg>'
}
