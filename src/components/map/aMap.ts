import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import type { LngLat, OpenMap } from './engine'

interface Point {
  lng: number
  lat: number
}
type Overlay = object
interface Marker extends Overlay {
  setPosition(point: LngLat): void
  setzIndex(layer: number): void
  on(event: 'click', run: () => void): void
}
interface MapView {
  on(event: 'dragstart' | 'dragend' | 'zoomend' | 'dblclick', run: () => void): void
  add(overlay: Overlay): void
  remove(overlay: Overlay): void
  getCenter(): Point
  getZoom(): number
  zoomIn(): void
  setZoomAndCenter(zoom: number, center: LngLat, isAtOnce: boolean, ms: number): void
  setBounds(bounds: object, isAtOnce: boolean, margins: number[]): void
  destroy(): void
}
interface Driving {
  /** Without a route there may be no result, or a mere text. */
  search(from: LngLat, to: LngLat, done: (status: string, result?: {
    routes?: { distance: number, time: number, steps: { path: Point[], tmcs?: { status: string, path: Point[] }[] }[] }[]
  }) => void): void
}

/** As much of the map service's script (2.0) as the app uses. */
interface AMap {
  Map: new (element: HTMLElement, options: object) => MapView
  Marker: new (options: object) => Marker
  Polyline: new (options: object) => Overlay
  Polygon: new (options: object) => Overlay
  Bounds: new (southWest: LngLat, northEast: LngLat) => object
  Driving: new (options: object) => Driving
}

/** ms */
const patience = 20_000
let loading: Promise<AMap> | undefined
let late: Promise<never> | undefined

const load = () => loading ??= new Promise<AMap>((resolve, reject) => {
  function fail(reason: unknown) {
    loading = late = undefined
    reject(new Error(`The map service cannot be used: ${reason}`))
  }
  const host = window as unknown as { AMap: AMap }
  Object.assign(host, {
    forceWebGL: true,
    _AMapSecurityConfig: { securityJsCode: deployment.aMapSecurityCode },
    // The plugins may come later than the script. A refused key is told here, too.
    onAMapLoaded: (refusal?: unknown) => refusal ? fail(refusal) : resolve(host.AMap),
  })
  const script = document.createElement('script')
  const options = { v: '2.0', key: deployment.aMapKey, plugin: 'AMap.Driving', callback: 'onAMapLoaded' }
  script.src = withQuery('https://webapi.amap.com/maps', options)
  script.onerror = () => fail('no answer')
  document.head.append(script)
})

/** Only the first map waits so long. A later one takes the script if it has come since. */
const tooLate = () => late ??= new Promise<never>((_, reject) => setTimeout(reject, patience, new Error('The map service is too slow')))

const asPair = ({ lng, lat }: Point): LngLat => [lng, lat]

/** The map of the map service, which needs a key. */
export async function loadAMap(): Promise<OpenMap> {
  const AMap = await Promise.race([load(), tooLate()])

  return (element, { center, zoom, zooms }, reports) => {
    const map = new AMap.Map(element, {
      center,
      zoom,
      zooms,
      mapStyle: deployment.aMapStyle || undefined,
      resizeEnable: true,
      touchZoomCenter: 1,
      doubleClickZoom: false,
      // Else the map glides on after the end of a drag is told, and the pin comes to rest on another place than that.
      jogEnable: false,
    })
    map.on('dblclick', () => map.zoomIn())
    map.on('dragstart', () => reports.dragstart(asPair(map.getCenter())))
    map.on('dragend', () => reports.dragend(asPair(map.getCenter())))
    /** Where a move leads that is under way: the map tells the zoom of the moment. */
    let nextZoom: number | undefined
    map.on('zoomend', () => {
      nextZoom = undefined
      reports.zoomend(map.getZoom())
    })
    const driving = new AMap.Driving({ policy: 0, ferry: 1, extensions: 'all' })

    return {
      moveTo(center, zoom = nextZoom ?? map.getZoom()) {
        map.setZoomAndCenter(zoom, center, false, 300)
        nextZoom = zoom
      },
      fit(points, margin) {
        const [longitudes, latitudes] = [points.map(([longitude]) => longitude), points.map(([, latitude]) => latitude)]
        const bounds = new AMap.Bounds([Math.min(...longitudes), Math.min(...latitudes)], [Math.max(...longitudes), Math.max(...latitudes)])
        map.setBounds(bounds, false, [margin, margin, margin, margin])
        nextZoom = undefined
      },
      marker(point, content, onClick) {
        const marker = new AMap.Marker({ position: point, content, anchor: 'top-left' })
        marker.on('click', onClick)
        map.add(marker)
        return {
          move: point => marker.setPosition(point),
          raise: layer => marker.setzIndex(layer),
          remove: () => map.remove(marker),
        }
      },
      draw(path, color, isArea) {
        const shape = isArea
          ? new AMap.Polygon({ path, strokeColor: color, strokeWeight: 2, fillColor: color, fillOpacity: 0.2, bubble: true })
          : new AMap.Polyline({ path, strokeColor: color, strokeWeight: 6, lineJoin: 'round', bubble: true })
        map.add(shape)
        return () => map.remove(shape)
      },
      findRoute: (from, to) => new Promise((resolve, reject) => driving.search(from, to, (status, result) => {
        const route = result?.routes?.[0]
        if (!route) return reject(new Error(`No route: ${status}`))
        const traffic = route.steps.flatMap(({ tmcs = [] }) => tmcs.map(({ status, path }) => ({ status, path: path.map(asPair) })))
        resolve({ path: route.steps.flatMap(({ path }) => path.map(asPair)), distance: route.distance, duration: route.time, traffic })
      })),
      destroy: () => map.destroy(),
    }
  }
}
