import { divIcon, map as createMap, marker as createMarker, polygon, polyline, tileLayer } from 'leaflet'
import { deployment } from '@/common/deployment'
import { sendHttp } from '@/kit/http'
import { distanceBetween, type LngLat, type OpenMap } from './engine'
import './drawnMap.css'

const onMap = ([longitude, latitude]: LngLat): [number, number] => [latitude, longitude]

/** m/s of a car in a city */
const speed = 8

/** A map with tiles from the local travel service; without that service the background is blank. */
export const openDrawnMap: OpenMap = (element, { center, zoom, zooms: [minZoom, maxZoom] }, reports) => {
  const map = createMap(element, {
    center: onMap(center),
    zoom,
    minZoom,
    maxZoom,
    zoomControl: false,
    attributionControl: false,
    touchZoom: 'center',
    doubleClickZoom: 'center',
    scrollWheelZoom: 'center',
  })
  tileLayer(`${deployment.imageUrl}map/{z}/{x}/{y}`, { tileSize: 512, minZoom, maxZoom }).addTo(map)

  const currentCenter = (): LngLat => {
    const { lng, lat } = map.getCenter()
    return [lng, lat]
  }
  map.on('dragstart', () => reports.dragstart(currentCenter()))
  map.on('dragend', () => map.once('moveend', () => reports.dragend(currentCenter())))
  map.on('zoomend', () => reports.zoomend(map.getZoom()))

  const sizes = new ResizeObserver(() => map.invalidateSize())
  sizes.observe(element)

  return {
    moveTo: (center, zoom = map.getZoom()) => void map.setView(onMap(center), zoom),
    // At once: while a zoom is animated, the map ignores a finger that comes to drag it.
    fit: (points, margin) => void map.fitBounds(points.map(onMap), { padding: [margin, margin], animate: false }),
    marker(point, content, onClick) {
      const marker = createMarker(onMap(point), { icon: divIcon({ html: content, className: '', iconSize: undefined }), keyboard: false })
      marker.on('click', onClick).addTo(map)
      return {
        move: point => void marker.setLatLng(onMap(point)),
        // Within a layer, markers further south cover the others.
        raise: layer => void marker.setZIndexOffset(layer * 10_000),
        remove: () => void marker.remove(),
      }
    },
    draw(path, color, isArea) {
      const points = path.map(onMap)
      const shape = isArea
        ? polygon(points, { color, weight: 2, interactive: false })
        : polyline(points, { color, weight: 6, interactive: false })
      shape.addTo(map)
      return () => void shape.remove()
    },
    /** Along the drawn streets; without the service, with a single turn. */
    async findRoute(from, to) {
      const corner: LngLat = [to[0], from[1]]
      const url = `${deployment.imageUrl}map/route?from=${from}&to=${to}`
      const reply = await sendHttp({ url, method: 'GET', timeout: 3000 }).reply.catch(() => {})
      const path = Array.isArray(reply) ? reply as LngLat[] : [from, corner, to]
      const distance = Math.round(path.slice(1).reduce((sum, point, index) => sum + distanceBetween(path[index]!, point), 0))
      return { path, distance, duration: Math.round(distance / speed) }
    },
    destroy() {
      sizes.disconnect()
      // The library ends a running zoom by a timer, also on a map that is gone.
      Object.assign(map, { _animatingZoom: false })
      map.remove()
    },
  }
}
