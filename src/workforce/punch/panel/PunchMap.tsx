import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Coordinate } from '@/platform/location/position';
import { Circle, MapView, Marker, Polyline } from '@/platform/map/MapView';
import type { FeatherName } from '@/ui/iconName';
import type { Site } from '@/workforce/records';

const SMALLEST_SPAN = 0.005;
/** Room at the sides of the map for the site's name, which is wider than its marker. */
const LABEL_ROOM = 40;

function regionAround(here: Coordinate, there = here) {
  const span = (axis: keyof Coordinate) => Math.max(2.5 * Math.abs(here[axis] - there[axis]), SMALLEST_SPAN);
  return {
    latitude: (here.latitude + there.latitude) / 2,
    longitude: (here.longitude + there.longitude) / 2,
    latitudeDelta: span('latitude'),
    longitudeDelta: span('longitude'),
  };
}

/** A plain function, since the browser's map finds only markers that are its direct children. */
const pin = (coordinate: Coordinate, label: string, icon: FeatherName, color: string, zIndex: number) => (
  <Marker coordinate={coordinate} anchor={{ x: 0.5, y: 0.8 }} tracksViewChanges={false} zIndex={zIndex}>
    <View style={[styles.pin, { backgroundColor: color }]}>
      <Feather name={icon} size={16} color="#FFFFFF" />
      <Text numberOfLines={1} style={styles.label}>
        {label}
      </Text>
    </View>
  </Marker>
);

interface PunchMapProps {
  position: Coordinate;
  site: Site | null | undefined;
  radius: number | null | undefined;
  /** How far the cards and the panel reach over the map. */
  covered: { top: number; bottom: number };
}

/** The map in the background, with the worker and the work location. It doesn't move once it is drawn. */
export function PunchMap({ position, site, radius, covered }: PunchMapProps) {
  const office =
    site?.latitude && site.longitude
      ? { latitude: Number(site.latitude), longitude: Number(site.longitude) }
      : undefined;
  const [region] = useState(() => regionAround(position, office));
  return (
    <MapView
      style={styles.map}
      initialRegion={region}
      mapPadding={{ ...covered, left: LABEL_ROOM, right: LABEL_ROOM }}
      scrollEnabled={false}
      zoomEnabled={false}
      rotateEnabled={false}
      pitchEnabled={false}
      showsMyLocationButton={false}
    >
      {office && radius ? (
        <Circle
          center={office}
          radius={Number(radius)}
          fillColor="rgba(59,130,246,0.15)"
          strokeColor="#3B82F6"
          strokeWidth={2}
        />
      ) : null}
      {pin(position, 'You', 'user', '#3B82F6', 1)}
      {office && pin(office, site?.name || 'Office', 'briefcase', '#EF4444', 2)}
      {office && (
        <Polyline
          coordinates={[position, office]}
          strokeColor="#6366F1"
          strokeWidth={2}
          lineDashPattern={[10, 6]}
        />
      )}
    </MapView>
  );
}

const styles = StyleSheet.create({
  map: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  pin: { maxWidth: 140, alignItems: 'center', paddingHorizontal: 10, paddingVertical: 6, borderRadius: 22 },
  label: { fontSize: 11, fontWeight: '600', color: '#FFFFFF' },
});
