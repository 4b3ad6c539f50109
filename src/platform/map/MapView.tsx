import { Component, type ComponentType, type ReactNode, useState } from 'react';
import type { CircleProps, MapViewProps, MarkerProps, PolylineProps } from './MapView.types';
import { loadNativeMap } from './nativeMap';
import { WebViewMapView } from './WebViewMapView';

// This module runs when a map is first drawn.
const native = loadNativeMap();

/** Markers and lines of the map in a web page are never rendered. It only reads their props. */
const Unseen = () => null;

export const Marker: ComponentType<MarkerProps> = native.Marker ?? Unseen;
export const Polyline: ComponentType<PolylineProps> = native.Polyline ?? Unseen;
export const Circle: ComponentType<CircleProps> = native.Circle ?? Unseen;
export const PROVIDER_GOOGLE = native.PROVIDER_GOOGLE;

/** The phone's own map where there is one that works, else a map in a page. */
export function MapView(props: MapViewProps) {
  const page = <WebViewMapView {...props} />;
  if (!native.default) return page;
  return (
    <MapErrorBoundary fallback={page}>
      <NativeMapView {...props} />
    </MapErrorBoundary>
  );
}

/** Android's map takes no padding until it is ready: a change before that ends the whole app. */
function NativeMapView({ mapPadding, onMapReady, ...props }: MapViewProps) {
  const [isReady, setReady] = useState(false);
  const begin = () => {
    setReady(true);
    onMapReady?.();
  };
  const Native = native.default;
  return Native && <Native {...props} mapPadding={isReady ? mapPadding : undefined} onMapReady={begin} />;
}

export default MapView;

class MapErrorBoundary extends Component<{ fallback: ReactNode; children: ReactNode }> {
  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: Error) {
    console.warn('[MapViewWrapper] Native map crashed, falling back to WebView:', error.message);
  }

  override render() {
    return this.state.hasError ? this.props.fallback : this.props.children;
  }
}
