import type { ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Coordinate } from '../location/position';

export interface Region extends Coordinate {
  latitudeDelta: number;
  longitudeDelta: number;
}

export type Edges = Record<'top' | 'right' | 'bottom' | 'left', number>;

export interface MapHandle {
  fitToCoordinates(points: Coordinate[], options?: { edgePadding?: Edges; animated?: boolean }): void;
  animateToRegion(region: Region): void;
}

export interface MapViewProps {
  ref?: Ref<MapHandle>;
  style?: StyleProp<ViewStyle>;
  provider?: 'google';
  initialRegion?: Region;
  /** How far the screen's own pieces lie over the map's edges: the view is fitted into the rest. */
  mapPadding?: Edges;
  showsUserLocation?: boolean;
  showsMyLocationButton?: boolean;
  showsCompass?: boolean;
  scrollEnabled?: boolean;
  zoomEnabled?: boolean;
  rotateEnabled?: boolean;
  pitchEnabled?: boolean;
  /** On the page map it comes again whenever what is drawn has changed. */
  onMapReady?: () => void;
  /** Markers, lines and circles themselves, or lists of them: the page map looks into no fragment or component. */
  children?: ReactNode;
}

export interface MarkerProps {
  coordinate: Coordinate;
  title?: string;
  description?: string;
  anchor?: { x: number; y: number };
  tracksViewChanges?: boolean;
  zIndex?: number;
  /** A view in place of the pin. The page map takes its background colour and the text directly in it. */
  children?: ReactNode;
}

export interface PolylineProps {
  coordinates: Coordinate[];
  strokeColor?: string;
  strokeWidth?: number;
  lineDashPattern?: number[];
}

export interface CircleProps {
  center: Coordinate;
  /** In metres. */
  radius: number;
  fillColor?: string;
  strokeColor?: string;
  strokeWidth?: number;
  fillOpacity?: number;
}
