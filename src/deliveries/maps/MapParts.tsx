import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { theme } from '@/ui/theme';
import { texts } from '../styles';

/** A line over the top of a map: what is being waited for, or what went wrong. */
export const MapBanner = ({ text, busy = false }: { text: string; busy?: boolean }) => (
  <View style={[mapStyles.banner, !busy && mapStyles.warning]}>
    {busy && <ActivityIndicator size="small" />}
    <Text style={[texts.small, mapStyles.bannerText]}>{text}</Text>
  </View>
);

const ON_MAP = { color: theme.colors.semantic.info, background: theme.colors.neutral.white };

export const RecenterButton = ({ onPress }: { onPress: () => void }) => (
  <View style={mapStyles.recenter}>
    <IconButton label="Recenter map" icon="feather:crosshair" {...ON_MAP} onPress={onPress} />
  </View>
);

export const mapStyles = StyleSheet.create({
  pin: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    borderWidth: 2,
    borderColor: '#FFFFFF',
  },
  pinLabel: { fontSize: 12, fontWeight: '700', color: '#FFFFFF' },
  /** The label of a marker on the map in a page, which can't draw its icon. */
  unseen: { display: 'none' },
  banner: {
    position: 'absolute',
    top: 12,
    left: 12,
    maxWidth: '76%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: theme.colors.neutral.white,
  },
  warning: { backgroundColor: theme.colors.semantic.warningSoft },
  bannerText: { flexShrink: 1 },
  recenter: { position: 'absolute', top: 12, right: 12, borderRadius: 22, ...theme.shadow.modal },
  /** Stands below a map. */
  panel: { gap: 10, padding: 16, backgroundColor: theme.colors.neutral.white },
  /** Covers a map. */
  cover: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'center',
    padding: 24,
    backgroundColor: 'rgba(255, 255, 255, 0.6)',
  },
});
