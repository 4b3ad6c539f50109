import Ionicons from '@expo/vector-icons/Ionicons';
import { Image, StyleSheet, View } from 'react-native';
import type { IconName } from '../iconName';
import { colors, radius } from '../theme';

interface ProductPictureProps {
  url?: string | null;
  size: number;
  /** Stands in for a missing picture. */
  icon?: IconName;
  color?: string;
  fill?: string;
}

/** A product's photo, or an icon of the same size where it has none. */
export function ProductPicture({
  url,
  size,
  icon = 'cube-outline',
  color = colors.text.muted,
  fill = colors.neutral.card,
}: ProductPictureProps) {
  return (
    <View style={[styles.box, { width: size, height: size, backgroundColor: fill }]}>
      {url ? (
        // Without the method, Android unpacks the photo in full, however small it is shown.
        <Image
          source={{ uri: url }}
          resizeMethod="resize"
          resizeMode="cover"
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Ionicons name={icon} size={size * 0.42} color={color} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.md, overflow: 'hidden' },
});
