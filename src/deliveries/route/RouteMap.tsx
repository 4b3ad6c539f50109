/*
 * Draws the route on a map: the shop, the driver, a numbered pin for each stop that has a
 * position, and the line through them. One list of points feeds both the fitting of the map and
 * the request for the line. The line is tied to the ids of the located stops, so a moving driver
 * shifts his own marker without asking for a new route. The recenter button fits the map again,
 * and the banner shows loading first, then an error.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Coordinate } from '@/platform/location/position';
import { Marker, Polyline } from '@/platform/map/MapView';
import { MaterialIcon } from '@/ui/MaterialIcon';
import { MAP_CENTRE } from '../maps/drivingRoute';
import { FittedMap, iconPin } from '../maps/FittedMap';
import { MapBanner, mapStyles, RecenterButton } from '../maps/MapParts';
import { useFittedMap } from '../maps/useFittedMap';
import { CURRENT_COLOR, pointOf, type RouteStop, stopColor } from './routeStops';
import { useShopPosition } from './usePositions';
import { useRouteLine } from './useRouteLine';

const REGION = { ...MAP_CENTRE, latitudeDelta: 0.15, longitudeDelta: 0.15 };

/** The map in a page takes a marker's text as its label, and numbers a marker that has none. */
const MARKS: Partial<Record<RouteStop['status'], string>> = { delivered: '✓', failed: '✕' };

interface RouteMapProps {
  stops: RouteStop[];
  current?: RouteStop;
  driver?: Coordinate;
  /** Stands over the map. */
  children?: ReactNode;
}

export function RouteMap({ stops, current, driver, children }: RouteMapProps) {
  const shop = useShopPosition();
  // A stop without a usable position gets no pin and no place in the line, but it still counts in
  // stops.length below.
  const located = stops.flatMap((stop) => {
    const point = pointOf(stop);
    return point ? [{ stop, point }] : [];
  });
  // The order matters, since the line runs through the points as listed: driver, shop, then the
  // stops in the order given.
  const points = [driver, shop, ...located.map(({ point }) => point)].filter((point) => point !== undefined);
  // Holds ids in order, such as "7,3,9". A new status or a moved driver leaves it the same, while
  // a reordered, added or removed stop changes it.
  const locatedKey = located.map(({ stop }) => stop.id).join();
  const { line, error, loading } = useRouteLine(points, locatedKey);

  const map = useFittedMap(points, stops.length ? `stops ${locatedKey}` : '');

  return (
    <View style={styles.map}>
      <FittedMap map={map} initialRegion={REGION} showsUserLocation>
        {shop && (
          <Marker coordinate={shop} title="Shop">
            {iconPin('#06301E', '⌂', <MaterialIcon name="store" size={16} color="#FFFFFF" />)}
          </Marker>
        )}
        {driver && (
          <Marker coordinate={driver} title="You">
            {iconPin('#8B5CF6', 'You', <Feather name="truck" size={14} color="#FFFFFF" />)}
          </Marker>
        )}
        {located.map(({ stop, point }) => {
          const color = stopColor(stop, current);
          // A delivered or failed stop shows its mark, any other its number. The label is part of
          // the marker's key below, so a new number alone also makes a new marker.
          const label = MARKS[stop.status] ?? stop.route_sequence;
          // Android draws a marker once, as a picture: one that looks different is another marker.
          return (
            <Marker key={`${stop.id} ${color} ${label}`} coordinate={point} title={stop.customer_name}>
              <View style={[mapStyles.pin, { backgroundColor: color }]}>
                <Text style={mapStyles.pinLabel}>{label}</Text>
              </View>
            </Marker>
          );
        })}
        {line.length > 0 && <Polyline coordinates={line} strokeColor={CURRENT_COLOR} strokeWidth={4} />}
      </FittedMap>
      {loading ? <MapBanner busy text="Loading route..." /> : error ? <MapBanner text={error} /> : null}
      <RecenterButton onPress={map.fit} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ map: { flex: 1, minHeight: 160 } });
