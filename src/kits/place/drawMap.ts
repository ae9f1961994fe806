import {
  circle, divIcon, icon, layerGroup, map as openMap, marker, point, polyline, tileLayer,
  type LatLngExpression, type LayerGroup, type Point,
} from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { mapTiles } from '@/config'
import type { MapCircle, MapLine, MapMarker, MapPoint } from './map'

const at = ({ latitude, longitude }: MapPoint): LatLngExpression => [Number(latitude), Number(longitude)]

const pin = '<svg viewBox="0 0 30 40"><path d="M15 1a14 14 0 0 1 14 14c0 9-8 14-14 24C9 29 1 24 1 15A14 14 0 0 1 15 1z"/>'
  + '<circle cx="15" cy="15" r="5.5"/></svg>'

/** Its foot stands on the place. */
function iconOf({ picture, width = picture ? 50 : 30, height = picture ? 50 : 40 }: MapMarker) {
  const size = { iconSize: point(width, height), iconAnchor: point(width / 2, height) }
  return picture ? icon({ iconUrl: picture, ...size }) : divIcon({ className: 'map-pin', html: pin, ...size })
}

/** Arrowheads along a way on the screen, one every so many px. */
export function arrowheads(way: readonly Point[], size: number, every = 44): Point[][] {
  const heads: Point[][] = []
  let next = every / 2
  for (const [index, end] of way.entries()) {
    const start = way[index - 1] ?? end
    const length = start.distanceTo(end)
    const ahead = end.subtract(start).divideBy(length).multiplyBy(size)
    const aside = point(-ahead.y, ahead.x)
    for (; next <= length; next += every) {
      const middle = start.add(end.subtract(start).multiplyBy(next / length))
      const back = middle.subtract(ahead.divideBy(2))
      heads.push([back.add(aside), middle.add(ahead.divideBy(2)), back.subtract(aside)])
    }
    next -= length
  }
  return heads
}

/** The map in a box, and what is drawn on it; each call draws its kind anew. */
export function drawMap(box: HTMLElement, center: MapPoint, zoom: number) {
  // With its keyboard a touched map takes the focus, and the page jumps to it under the finger.
  const map = openMap(box, { attributionControl: false, zoomControl: false, keyboard: false, minZoom: 3, maxZoom: 18 })
    .setView(at(center), zoom)
  if (mapTiles.address) tileLayer(mapTiles.address, { maxZoom: 18 }).addTo(map)

  const [ground, ways, people] = [layerGroup(), layerGroup(), layerGroup()].map(layer => layer.addTo(map)) as
    [LayerGroup, LayerGroup, LayerGroup]
  const own = layerGroup().addTo(map)

  const resized = new ResizeObserver(() => map.invalidateSize({ pan: false }))
  resized.observe(box)

  /** They keep their distance on the screen, so each zoom has its own. */
  let drawHeads = () => {}
  map.on('zoomend', () => drawHeads())

  return {
    move: (to: MapPoint, level: number) => map.setView(at(to), level),
    circles(list: readonly MapCircle[]) {
      ground.clearLayers()
      for (const each of list) {
        circle(at(each), {
          radius: each.radius, color: each.color ?? 'var(--brand)', weight: each.strokeWidth ?? 2,
          fillColor: each.fillColor ?? '#ed6a0c20', fillOpacity: 1, interactive: false,
        }).addTo(ground)
      }
    },
    lines(list: readonly MapLine[]) {
      ways.clearLayers()
      for (const { points, color = 'var(--brand)', width = 6 } of list) {
        polyline(points.map(at), { color, weight: width, interactive: false }).addTo(ways)
      }
      const heads = polyline([], { color: '#fff', weight: 1.5, interactive: false }).addTo(ways)
      const withArrows = list.filter(({ arrows }) => arrows)
      drawHeads = () => void heads.setLatLngs(withArrows.flatMap(({ points, width = 6 }) =>
        arrowheads(points.map(each => map.project(at(each))), width * 0.4).map(head => head.map(corner => map.unproject(corner)))))
      drawHeads()
    },
    markers(list: readonly MapMarker[], tapped: (marker: MapMarker) => void) {
      people.clearLayers()
      for (const each of list) {
        marker(at(each), { icon: iconOf(each), alt: each.name ?? '', title: each.name }).on('click', () => tapped(each)).addTo(people)
      }
    },
    own(position?: MapPoint) {
      own.clearLayers()
      if (position) marker(at(position), { icon: divIcon({ className: 'map-own', iconSize: [18, 18] }), interactive: false }).addTo(own)
    },
    close() {
      resized.disconnect()
      map.remove()
    },
  }
}

