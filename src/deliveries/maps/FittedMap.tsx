import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { MapView, PROVIDER_GOOGLE } from '@/platform/map/MapView';
import { mapStyles } from './MapParts';
import type { useFittedMap } from './useFittedMap';

/** A map that fills its place and follows `useFittedMap`. */
export const FittedMap = ({
  map,
  ...view
}: ComponentProps<typeof MapView> & { map: ReturnType<typeof useFittedMap> }) => (
  <MapView
    ref={map.ref}
    style={styles.map}
    provider={PROVIDER_GOOGLE}
    showsMyLocationButton={false}
    onMapReady={map.onMapReady}
    {...view}
  />
);

/**
 * The face of a marker; the map in a page can't draw an icon, and shows `label` for it. Not a component: that map reads
 * colour and label off the elements that it is given, without rendering them.
 */
export const iconPin = (color: string, label: string, icon: ReactNode) => (
  <View style={[mapStyles.pin, { backgroundColor: color }]}>
    {icon}
    <Text style={mapStyles.unseen}>{label}</Text>
  </View>
);

const styles = StyleSheet.create({
  // Android's map crashes the app when it is lower than the room that `useFittedMap` keeps free.
  map: { flex: 1, minHeight: 160 },
});
