import {
  circle, control, divIcon, gridLayer, icon, layerGroup, map as openMap, marker, point, polyline, tileLayer,
  type LatLngExpression, type LayerGroup, type Map as LeafletMap, type Marker, type Point,
} from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { mapTiles } from '@/config'
import type { Position } from '@/phone/location'
import type { MapCircle, MapLine, MapMarker, MapPoint } from './map'

const at = ({ latitude, longitude }: MapPoint): LatLngExpression => [Number(latitude), Number(longitude)]

const pin = '<svg viewBox="0 0 30 40"><path d="M15 1a14 14 0 0 1 14 14c0 9-8 14-14 24C9 29 1 24 1 15A14 14 0 0 1 15 1z"/>'
  + '<circle cx="15" cy="15" r="5.5"/></svg>'

/** The icon is anchored at its bottom centre. */
function iconOf({ picture, width = picture ? 50 : 30, height = picture ? 50 : 40 }: MapMarker) {
  const size = { iconSize: point(width, height), iconAnchor: point(width / 2, height) }
  return picture ? icon({ iconUrl: picture, ...size }) : divIcon({ className: 'map-pin', html: pin, ...size })
}

/** Arrowheads along a path in screen coordinates, one per `every` px. */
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

/** The most markers rendered at a time, and the most added per frame, so that slow phones stay responsive. */
const most = { drawn: 120, joining: 12 }

/** Renders only markers in view. If there are too many, one marker represents its closest neighbours until the user zooms in. */
function drawMarkers(map: LeafletMap, layer: LayerGroup) {
  let all: Marker[] = []
  let frame = 0

  function choose(): Marker[] {
    const view = map.getBounds().pad(0.2)
    const seen = all.filter(each => view.contains(each.getLatLng()))
    let chosen = seen
    for (let apart = 12; chosen.length > most.drawn; apart *= 1.25) {
      const fields = new Map(seen.toReversed().map(each => [String(map.project(each.getLatLng()).divideBy(apart).round()), each]))
      chosen = [...fields.values()]
    }
    return chosen
  }

  function draw() {
    cancelAnimationFrame(frame)
    const chosen = new Set(choose())
    layer.eachLayer(drawn => void (chosen.has(drawn as Marker) || layer.removeLayer(drawn)))
    const missing = [...chosen].filter(each => !layer.hasLayer(each))
    const add = () => {
      missing.splice(0, most.joining).forEach(each => layer.addLayer(each))
      if (missing.length) frame = requestAnimationFrame(add)
    }
    add()
  }
  map.on('moveend', draw)
  map.on('unload', () => cancelAnimationFrame(frame))

  return (list: readonly MapMarker[], tapped: (marker: MapMarker) => void) => {
    layer.clearLayers()
    all = list.map(each => marker(at(each), { icon: iconOf(each), alt: each.name ?? '', title: each.name }).on('click', () => tapped(each)))
    draw()
  }
}

/** The callbacks of a map whose centre is being picked. */
export interface CenterEvents {
  moving: () => void
  moved: (center: Position) => void
}

/** A tap moves the centre there. A grid and a scale make movement visible where the map has no tiles. */
function followCenter(map: LeafletMap, { moving, moved }: CenterEvents) {
  gridLayer({ className: 'map-grid', zIndex: 0, updateWhenIdle: false }).addTo(map)
  control.scale({ imperial: false }).addTo(map)
  map.on('click', ({ latlng }) => map.panTo(latlng))
  map.on('movestart', moving)
  map.on('moveend', () => {
    const { lat, lng } = map.getCenter().wrap()
    moved({ latitude: lat, longitude: lng })
  })
}

/** Zooming keeps the centre where it is. */
const aroundCenter = { touchZoom: 'center', scrollWheelZoom: 'center', doubleClickZoom: false } as const

/** Creates a map in `box`. Each returned drawing method replaces all shapes of its kind. */
export function drawMap(box: HTMLElement, center: MapPoint, zoom: number, picking?: CenterEvents) {
  // With keyboard support on, a touched map takes the focus and the page scrolls to it under the user's finger.
  const map = openMap(box, {
    attributionControl: false, zoomControl: false, keyboard: false, minZoom: 3, maxZoom: 18, ...picking && aroundCenter,
  }).setView(at(center), zoom)
  if (picking) followCenter(map, picking)
  if (mapTiles.address) tileLayer(mapTiles.address, { maxZoom: 18 }).addTo(map)

  const [ground, ways, people] = [layerGroup(), layerGroup(), layerGroup()].map(layer => layer.addTo(map)) as
    [LayerGroup, LayerGroup, LayerGroup]
  const own = layerGroup().addTo(map)

  const resized = new ResizeObserver(() => map.invalidateSize({ pan: Boolean(picking) }))
  resized.observe(box)

  /** Arrowheads are spaced in screen pixels, so they are redrawn after each zoom. */
  let drawHeads = () => {}
  map.on('zoomend', () => drawHeads())

  return {
    move: (to: MapPoint, level: number) => map.setView(at(to), level),
    zoomBy: (levels: number) => map.setZoom(map.getZoom() + levels),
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
    markers: drawMarkers(map, people),
    own(position?: MapPoint) {
      own.clearLayers()
      if (position) marker(at(position), { icon: divIcon({ className: 'map-own', iconSize: [18, 18] }), interactive: false }).addTo(own)
    },
    close() {
      resized.disconnect()
      // Leaflet doesn't cancel the timer that ends a zoom animation. It throws on a removed map unless this flag is off.
      Object.assign(map, { _animatingZoom: false })
      map.remove()
    },
  }
}

