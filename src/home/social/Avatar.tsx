/*
 * Shows a person as a photo or as initials on a gradient, alone or in an overlapping row.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { Image, StyleSheet, Text, View } from 'react-native';
import { getInitials } from '@/ui/display';
import { feedColors } from '../feedTheme';
import { hashOf, keyed } from '../values';

/**
 * The name's hash modulo the length picks a pair, so adding or removing one changes the colours of
 * many names.
 */
const PALETTE = [
  ['#46D7A0', '#0D6B50'],
  ['#60A5FA', '#1D4ED8'],
  ['#F472B6', '#BE185D'],
  ['#FBBF24', '#B45309'],
  ['#A78BFA', '#6D28D9'],
  ['#38BDF8', '#0369A1'],
] as const;

interface AvatarProps {
  name?: string | null;
  photoUrl?: string | null;
  size?: number;
  borderColor?: string;
  rounded?: number;
}

/** A photo, or initials on colours that stay with the name. */
export function Avatar({ name, photoUrl, size = 32, borderColor, rounded = size / 2 }: AvatarProps) {
  // Shared by the photo and the gradient, so both take the same space. Without a border colour the
  // border has no width.
  const shape = {
    width: size,
    height: size,
    borderRadius: rounded,
    borderColor,
    borderWidth: borderColor ? 1.5 : 0,
  };
  if (photoUrl) return <Image source={{ uri: photoUrl }} style={shape} />;
  // A missing or blank name becomes a question mark. Trimming first gives a name with stray outer
  // spaces the same colours.
  const person = name?.trim() || '?';
  return (
    <LinearGradient
      colors={PALETTE[hashOf(person) % PALETTE.length] ?? PALETTE[0]}
      style={[styles.face, shape]}
    >
      <Text style={[styles.initials, { fontSize: Math.max(10, Math.round(size * 0.38)) }]}>
        {getInitials(person.replace(/\s+/g, ' '))}
      </Text>
    </LinearGradient>
  );
}

/**
 * Each face after the first moves left by the overlap and covers part of the one before; the
 * border in the background colour keeps them apart.
 */
export function AvatarRow({ names, size, overlap }: { names: string[]; size: number; overlap: number }) {
  return (
    <View style={styles.row}>
      {keyed(names).map(([at, name]) => (
        <View key={at} style={at > 0 && { marginLeft: -overlap }}>
          <Avatar name={name} size={size} borderColor={feedColors.background} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  face: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  initials: { fontWeight: '700', color: '#FFFFFF' },
  row: { flexDirection: 'row' },
});
