import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { distanceInMetres, distanceText } from '@/platform/location/distance';
import type { Coordinate } from '@/platform/location/position';
import { Marker, Polyline } from '@/platform/map/MapView';
import { FullSheet } from '@/ui/asking/FullSheet';
import { IconButton } from '@/ui/buttons/IconButton';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button } from '@/ui/kit';
import { Loading } from '@/ui/notices/Notice';
import { durationText } from '../maps/distance';
import { MAP_CENTRE } from '../maps/drivingRoute';
import { FittedMap, iconPin } from '../maps/FittedMap';
import { MapBanner, mapStyles, RecenterButton } from '../maps/MapParts';
import { mapLink } from '../maps/mapLink';
import { useFittedMap } from '../maps/useFittedMap';
import { callCustomer, openMaps } from '../notes/contact';
import { layout, TONES, texts } from '../styles';
import { usePreviewRoute } from './usePreviewRoute';

interface RouteDestination {
  name: string;
  address?: string | null;
  coordinates?: Coordinate | null;
  phone?: string | null;
}

interface RouteMapModalProps {
  visible: boolean;
  onClose: () => void;
  destination: RouteDestination;
  title?: string;
  showDirectionsButton?: boolean;
}

type Preview = ReturnType<typeof usePreviewRoute>;

const REGION = { ...MAP_CENTRE, latitudeDelta: 0.1, longitudeDelta: 0.1 };

/** The drive from here to one place, before it is handed to the maps app. */
export function RouteMapModal({
  visible,
  onClose,
  destination,
  title = 'Route to Destination',
  showDirectionsButton = true,
}: RouteMapModalProps) {
  const { bottom } = useSafeAreaInsets();
  const { name, address, coordinates: point, phone } = destination;
  const preview = usePreviewRoute(visible, point);
  if (!visible) return null;

  const openOutside = () =>
    openMaps(mapLink({ point, address }, preview.position), 'Error', 'No destination available');
  return (
    <FullSheet
      title={title}
      onClose={onClose}
      action={
        <IconButton look="quiet" label="Open in maps" icon="feather:external-link" onPress={openOutside} />
      }
    >
      <PreviewMap destination={destination} preview={preview} />
      <View style={[mapStyles.panel, { paddingBottom: bottom + 16 }]}>
        <View style={layout.row}>
          <View style={layout.fill}>
            <Text style={texts.heading}>{name}</Text>
            {address ? (
              <IconFact icon="feather:map-pin" lines={2}>
                {address}
              </IconFact>
            ) : null}
            {point && (
              <Text style={texts.small}>{`${point.latitude.toFixed(6)}, ${point.longitude.toFixed(6)}`}</Text>
            )}
          </View>
          {phone ? (
            <IconButton
              label={`Call ${name}`}
              icon="feather:phone"
              {...TONES.good}
              onPress={() => callCustomer(phone)}
            />
          ) : null}
        </View>
        <Drive preview={preview} />
        {showDirectionsButton && <Button title="Get Directions" size="lg" onPress={openOutside} />}
      </View>
    </FullSheet>
  );
}

function Drive({ preview }: { preview: Preview }) {
  const { route, calculating } = preview;
  const [from, to] = preview.ends;
  if (!from || !to) return null;
  if (calculating)
    return (
      <View style={layout.row}>
        <ActivityIndicator size="small" />
        <Text style={texts.small}>Calculating route...</Text>
      </View>
    );
  const distance = route
    ? `${distanceText(route.distance)} ·`
    : `Approx. ${distanceText(distanceInMetres(from, to))} (straight line)`;
  return (
    <View style={layout.row}>
      <IconFact icon="feather:navigation">{distance}</IconFact>
      {route && <IconFact icon="feather:clock">{durationText(route.duration)}</IconFact>}
    </View>
  );
}

function PreviewMap({ destination, preview }: { destination: RouteDestination; preview: Preview }) {
  const { position, locating, ends, route, calculating } = preview;
  const point = destination.coordinates;
  const line = route?.line ?? (calculating ? [] : ends);

  const map = useFittedMap(ends, JSON.stringify(ends));

  return (
    <View style={layout.fill}>
      <FittedMap map={map} initialRegion={REGION} showsCompass>
        {position && (
          <Marker
            coordinate={position}
            title="Your Location"
            description="Current position"
            anchor={{ x: 0.5, y: 0.5 }}
          >
            {iconPin('#3B82F6', 'You', <Feather name="navigation" size={14} color="#FFFFFF" />)}
          </Marker>
        )}
        {point && (
          <Marker
            coordinate={point}
            title={destination.name}
            description={destination.address ?? ''}
            anchor={{ x: 0.5, y: 1 }}
          >
            {iconPin('#EF4444', '●', <Feather name="map-pin" size={14} color="#FFFFFF" />)}
          </Marker>
        )}
        {line.length > 1 && (
          <Polyline coordinates={line} strokeColor="#3B82F6" strokeWidth={4} lineDashPattern={[10, 5]} />
        )}
      </FittedMap>
      {!locating && !point && (
        <MapBanner text="Destination coordinates not available. Only your location is shown." />
      )}
      {!locating && point && (
        <View style={[layout.row, styles.chips]}>
          <LookBadge
            look={
              position
                ? { ...TONES.good, icon: 'navigation', label: 'You' }
                : { ...TONES.plain, icon: 'slash', label: 'No GPS' }
            }
          />
          <LookBadge look={{ ...TONES.bad, icon: 'map-pin', label: 'Dest' }} />
        </View>
      )}
      {map.canFit && <RecenterButton onPress={map.fit} />}
      {locating && (
        <View style={mapStyles.cover}>
          <Loading label="Getting your location..." />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ chips: { position: 'absolute', top: 12, left: 12 } });
