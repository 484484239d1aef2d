import type { InjectionKey, ShallowRef } from 'vue'

/** Longitude and latitude in gcj02, as everywhere on the map. */
export type LngLat = [longitude: number, latitude: number]

export interface MapOptions {
  center: LngLat
  zoom: number
  /** Lowest and highest zoom. */
  zooms: [number, number]
}

/** What the user does to the map. */
export interface MapReports {
  dragstart(center: LngLat): void
  /** When the map has come to rest. */
  dragend(center: LngLat): void
  zoomend(zoom: number): void
}

export interface Marker {
  move(point: LngLat): void
  /** Those of a higher layer cover the others. */
  raise(layer: number): void
  remove(): void
}

export interface Route {
  path: LngLat[]
  /** In metres. */
  distance: number
  /** In seconds. */
  duration: number
  /** The way in stretches, each "畅通", "缓行", "拥堵" or of another kind. */
  traffic?: { status: string, path: LngLat[] }[]
}

/** The interface that every map implementation provides. Whoever zooms it leaves its centre where it is: a pin may stand there. */
export interface MapEngine {
  moveTo(center: LngLat, zoom?: number): void
  /** Fits all the points into view, with `margin` px around them. */
  fit(points: LngLat[], margin: number): void
  /** The content places itself around the point. */
  marker(point: LngLat, content: HTMLElement, onClick: () => void): Marker
  /** Draws a line along the points, or the area within them. Returns a function that removes it. */
  draw(path: LngLat[], color: string, isArea: boolean): () => void
  /** Finds a driving route. */
  findRoute(from: LngLat, to: LngLat): Promise<Route>
  destroy(): void
}

export type OpenMap = (element: HTMLElement, options: MapOptions, reports: MapReports) => MapEngine

/** The map that a marker or line stands on. */
export const mapKey: InjectionKey<ShallowRef<MapEngine | undefined>> = Symbol('map')

const radians = Math.PI / 180

/** Metres as the crow flies. */
export function distanceBetween([fromLongitude, fromLatitude]: LngLat, [toLongitude, toLatitude]: LngLat): number {
  const east = (toLongitude - fromLongitude) * Math.cos((fromLatitude + toLatitude) / 2 * radians)
  return Math.hypot(east, toLatitude - fromLatitude) * radians * 6_371_000
}

/** Whether a point lies within an outline: a ray from it to the east crosses an odd number of edges. */
export const isWithin = ([longitude, latitude]: LngLat, outline: LngLat[]) => outline.filter(([fromX, fromY], index) => {
  const [toX, toY] = outline.at(index - 1)!
  return (fromY > latitude) !== (toY > latitude) && longitude < fromX + (toX - fromX) * (latitude - fromY) / (toY - fromY)
}).length % 2 === 1
