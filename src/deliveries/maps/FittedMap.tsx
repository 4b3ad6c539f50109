import type { ComponentProps, ReactNode } from 'react';
import { Text, View } from 'react-native';
import { MapView, PROVIDER_GOOGLE } from '@/platform/map/MapView';
import { layout } from '../parts/layout';
import { mapStyles } from './MapParts';
import type { useFittedMap } from './useFittedMap';

/** A map that fills its place and follows `useFittedMap`. */
export const FittedMap = ({
  map,
  ...view
}: ComponentProps<typeof MapView> & { map: ReturnType<typeof useFittedMap> }) => (
  <MapView
    ref={map.ref}
    style={layout.fill}
    provider={PROVIDER_GOOGLE}
    showsMyLocationButton={false}
    onMapReady={map.onMapReady}
    {...view}
  />
);

/** The face of a marker. The map in a page can't draw an icon, and shows `label` for it. */
export const IconPin = ({
  color,
  label,
  children,
}: {
  color: string;
  label: string;
  children: ReactNode;
}) => (
  <View style={[mapStyles.pin, { backgroundColor: color }]}>
    {children}
    <Text style={mapStyles.unseen}>{label}</Text>
  </View>
);
