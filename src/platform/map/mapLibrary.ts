import type { MapLibrary } from './mapPage';

/** The build puts the file's text in the place of each call: see scripts/packedText.js. */
declare function packedText(file: string): string;

export const mapLibrary: MapLibrary = {
  script: packedText('leaflet/dist/leaflet.js'),
  styles: packedText('leaflet/dist/leaflet.css'),
};
