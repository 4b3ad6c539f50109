import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type ViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '@/ui/buttons/IconButton';
import { colors } from '@/ui/theme';

interface ViewfinderProps extends ViewProps {
  title: string;
  hint: string;
  onClose: () => void;
  /** Stands at the lower edge; the children stand under the hint. */
  footer?: ReactNode;
}

const CORNERS = [
  { top: 0, left: 0, borderTopWidth: 4, borderLeftWidth: 4 },
  { top: 0, right: 0, borderTopWidth: 4, borderRightWidth: 4 },
  { bottom: 0, left: 0, borderBottomWidth: 4, borderLeftWidth: 4 },
  { bottom: 0, right: 0, borderBottomWidth: 4, borderRightWidth: 4 },
];

/** What lies over a camera that looks for codes. */
export function Viewfinder({ title, hint, onClose, footer, children, ...touches }: ViewfinderProps) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={styles.layer} {...touches}>
      <View style={[styles.band, { paddingTop: top + 8 }]}>
        <Ionicons name="qr-code-outline" size={22} color="#FFFFFF" />
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <IconButton icon="close" label="Close scanner" color="#FFFFFF" onPress={onClose} />
      </View>
      <View style={styles.middle}>
        <View style={styles.frame}>
          {CORNERS.map((corner) => (
            <View key={Object.keys(corner).join()} style={[styles.corner, corner]} />
          ))}
        </View>
        <Text style={styles.hint}>{hint}</Text>
        <View style={styles.below}>{children}</View>
      </View>
      <View style={[styles.footer, { paddingBottom: bottom + 24 }]}>{footer}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  band: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 20,
    paddingRight: 8,
    paddingBottom: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
  title: { flex: 1, fontSize: 18, fontWeight: '700', color: '#FFFFFF' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20, paddingTop: 60 },
  frame: { width: 250, height: 250 },
  corner: { position: 'absolute', width: 30, height: 30, borderColor: colors.brand.primary },
  hint: { paddingHorizontal: 24, fontSize: 16, fontWeight: '500', textAlign: 'center', color: '#FFFFFF' },
  below: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  footer: { paddingHorizontal: 48 },
});
