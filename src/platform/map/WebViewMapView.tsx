import { useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { setting } from '@/app/settings';
import { readMessage } from '../webPage/pageText';
import { WebPage } from '../webPage/WebPage';
import type { WebPageHandle } from '../webPage/WebPage.types';
import { loadMapLibrary } from './loadMapLibrary';
import type { MapViewProps } from './MapView.types';
import { firstView, type MapLibrary, mapPage } from './mapPage';
import { shapesIn } from './shapes';

const PUBLIC_TILES = 'https://tile.openstreetmap.org/{z}/{x}/{y}.png';

export function WebViewMapView(props: MapViewProps) {
  const { ref, style, initialRegion, mapPadding, showsUserLocation = false, onMapReady, children } = props;
  const page = useRef<WebPageHandle>(null);
  const [library, setLibrary] = useState<MapLibrary>();

  useEffect(() => {
    loadMapLibrary().then(setLibrary, (error) => console.warn('[MapViewWrapper] No map library:', error));
  }, []);

  useImperativeHandle(ref, () => {
    const tell = (order: object) => page.current?.postMessage(JSON.stringify(order));
    return {
      fitToCoordinates(points) {
        if (points.length) tell({ fit: points.map(({ latitude, longitude }) => [latitude, longitude]) });
      },
      animateToRegion: ({ latitude, longitude }) => tell({ centre: [latitude, longitude] }),
    };
  }, []);

  // Compared as text, since a screen hands over new children with every draw, and the page is large.
  const content = JSON.stringify({
    ...shapesIn(children),
    ...firstView(initialRegion),
    tiles: setting('mapTilesUrl') || PUBLIC_TILES,
    showsUserLocation,
    covered: mapPadding,
  });
  const html = useMemo(() => library && mapPage(library, JSON.parse(content)), [library, content]);

  return (
    <View style={[style, styles.frame]}>
      {html ? (
        <WebPage
          ref={page}
          title="Map"
          html={html}
          mayLocate={showsUserLocation}
          onMessage={(text) => readMessage(text).type === 'mapReady' && onMapReady?.()}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden', backgroundColor: '#f1f5f9' } });
