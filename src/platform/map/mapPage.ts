import { scriptLiteral } from '../webPage/pageText';
import type { Edges, Region } from './MapView.types';
import type { Shapes } from './shapes';

export interface MapLibrary {
  script: string;
  styles: string;
}

interface MapContent extends Shapes, ReturnType<typeof firstView> {
  /** The tiles' address, with {z}, {x}, {y} and perhaps {s} in it. */
  tiles: string;
  showsUserLocation: boolean;
  covered?: Edges;
}

export function firstView(region?: Region) {
  if (!region) return { centre: [25.276987, 55.296249], zoom: 12 };
  const zoom = Math.round(Math.log2(360 / (region.latitudeDelta || 0.1)) + 1);
  return { centre: [region.latitude, region.longitude], zoom };
}

const STYLES = `
html, body, #map { margin: 0; padding: 0; width: 100%; height: 100%; }
.pin { box-sizing: border-box; width: max-content; min-width: 28px; height: 28px; padding: 0 4px;
  margin-left: 14px; transform: translateX(-50%); border: 2px solid #fff; border-radius: 14px;
  box-shadow: 0 2px 4px rgba(0, 0, 0, 0.3); color: #fff; font: bold 12px sans-serif; white-space: nowrap;
  text-shadow: 0 0 2px rgba(0, 0, 0, 0.6); display: flex; align-items: center; justify-content: center; }`;

// Labels and colours are set on elements and never become markup.
const DRAW = `
const BLUE = '#3B82F6';
const post = (message) => window.ReactNativeWebView?.postMessage(JSON.stringify(message));
const map = L.map('map', { zoomControl: false, maxZoom: 19 }).setView(content.centre, content.zoom);
// With more padding than height, the map would zoom in as far as it can.
const fit = (points, animate) => {
  const height = map.getSize().y;
  const isOpen = content.covered && height - content.covered.top - content.covered.bottom > 40;
  const { top = 0, right = 0, bottom = 0, left = 0 } = isOpen ? content.covered : {};
  const margin = Math.min(50, (height - top - bottom) / 4);
  map.fitBounds(L.latLngBounds(points), {
    paddingTopLeft: [left + 50, top + margin],
    paddingBottomRight: [right + 50, bottom + margin],
    animate,
  });
};
map.attributionControl.setPrefix(false);
L.control.zoom({ position: 'bottomright' }).addTo(map);

content.markers.forEach((marker, index) => {
  const pin = document.createElement('div');
  pin.className = 'pin';
  pin.style.backgroundColor = marker.color || BLUE;
  pin.textContent = marker.label || index + 1;
  L.marker(marker, { icon: L.divIcon({ html: pin, className: '', iconSize: [28, 28] }) }).addTo(map);
});
if (content.line.length > 1) L.polyline(content.line, { color: BLUE, weight: 4, opacity: 0.8 }).addTo(map);
for (const circle of content.circles) {
  L.circle(circle, {
    radius: circle.radius,
    weight: 2,
    color: circle.strokeColor || BLUE,
    fillColor: circle.fillColor || BLUE,
    fillOpacity: circle.fillOpacity ?? 0.15,
  }).addTo(map);
}

// Waits until the page has a size, since points can't be fitted into an empty view.
const begin = () => {
  if (!innerWidth || !innerHeight) return addEventListener('resize', begin, { once: true });
  map.invalidateSize();
  if (content.markers.length) fit(content.markers, false);
  L.tileLayer(content.tiles, { maxZoom: 19, attribution: '© OpenStreetMap' }).addTo(map);
  setTimeout(() => post({ type: 'mapReady' }), 500);
};
begin();

if (content.showsUserLocation) {
  navigator.geolocation?.getCurrentPosition(({ coords }) => {
    const here = { lat: coords.latitude, lng: coords.longitude };
    const fillColor = '#4285F4';
    L.circleMarker(here, { radius: 20, fillColor, fillOpacity: 0.15, color: fillColor, weight: 1 }).addTo(map);
    L.circleMarker(here, { radius: 8, fillColor, fillOpacity: 1, color: '#fff', weight: 3 }).addTo(map);
    if (!content.markers.length) map.setView(here, 14);
    post({ type: 'userLocation', ...here });
  });
}

const obey = ({ data }) => {
  const order = JSON.parse(data);
  if (order.fit) fit(order.fit);
  if (order.centre) map.setView(order.centre, 14);
};
window.addEventListener('message', obey);
document.addEventListener('message', obey);`;

/** The whole page of a map. It fetches nothing but tiles. */
export const mapPage = (library: MapLibrary, content: MapContent): string => `<!DOCTYPE html>
<html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>${library.styles}${STYLES}</style></head>
<body><div id="map"></div>
<script>${library.script}</script>
<script>{ const content = ${scriptLiteral(content)};${DRAW} }</script>
</body></html>`;
