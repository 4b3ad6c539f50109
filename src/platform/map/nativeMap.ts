import type { ComponentType } from 'react';
import { hasMapKey, isDevelopmentClient } from '../build';
import type { CircleProps, MapViewProps, MarkerProps, PolylineProps } from './MapView.types';

export interface NativeMap {
  default?: ComponentType<MapViewProps>;
  Marker?: ComponentType<MarkerProps>;
  Polyline?: ComponentType<PolylineProps>;
  Circle?: ComponentType<CircleProps>;
  PROVIDER_GOOGLE?: 'google';
}

/** Empty where the build has no map of the phone's own. */
export function loadNativeMap(): NativeMap {
  if (isDevelopmentClient || !hasMapKey) return {};
  try {
    return require('react-native-maps');
  } catch (error) {
    console.warn('[MapViewWrapper] The native map module is not available:', error);
    return {};
  }
}
