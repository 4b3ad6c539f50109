/*
 * Shows a person's photo, and falls back to initials on a coloured ground when there is no address
 * or loading fails. Both forms share one shape, so the layout doesn't move when one replaces the
 * other.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Image, StyleSheet, Text } from 'react-native';
import { hashOf } from '../hashOf';
import { theme } from '../theme';
import { getInitials } from '../words';
import type { Tone } from './LookBadge';

/**
 * The name's hash picks a pair by its remainder, so a change in the number or order of pairs gives
 * people other colours.
 */
const PALETTE = [
  ['#46D7A0', '#0D6B50'],
  ['#60A5FA', '#1D4ED8'],
  ['#F472B6', '#BE185D'],
  ['#FBBF24', '#B45309'],
  ['#A78BFA', '#6D28D9'],
  ['#38BDF8', '#0369A1'],
] as const;

export const SOFT_GREEN: Tone = {
  color: theme.colors.brand.primaryDark,
  background: theme.colors.brand.primarySoft,
};

interface AvatarProps {
  name?: string | null;
  photoUrl?: string | null;
  size?: number;
  borderColor?: string;
  rounded?: number;
  /** Without one it takes colours that stay with the name. */
  tone?: Tone;
  letters?: 1 | 2;
}

/** A photo, or initials where there is none or it cannot be loaded. */
export function Avatar({
  name,
  photoUrl,
  size = 32,
  borderColor,
  rounded = size / 2,
  tone,
  letters = 2,
}: AvatarProps) {
  // Holds the address that failed instead of a mere flag, so a different `photoUrl` is tried again
  // without a reset.
  const [broken, setBroken] = useState<string>();
  const shape = {
    width: size,
    height: size,
    borderRadius: rounded,
    borderColor,
    borderWidth: borderColor ? 1.5 : 0,
  };
  if (photoUrl && photoUrl !== broken)
    return (
      <Image
        source={{ uri: photoUrl }}
        resizeMethod="resize"
        style={shape}
        onError={() => setBroken(photoUrl)}
      />
    );
  // A missing or blank name becomes "?", which feeds both the hash and the initials.
  const person = name?.trim() || '?';
  // Scales with the size but stays readable: 32 gives 12, while 20 would give 8 and is raised to
  // 10.
  const fontSize = Math.max(10, Math.round(size * 0.38));
  return (
    <LinearGradient
      aria-hidden
      colors={
        tone ? [tone.background, tone.background] : (PALETTE[hashOf(person) % PALETTE.length] ?? PALETTE[0])
      }
      style={[styles.face, shape]}
    >
      <Text allowFontScaling={false} style={[styles.initials, { fontSize, color: tone?.color ?? '#FFFFFF' }]}>
        {getInitials(person, letters)}
      </Text>
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  face: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  initials: { fontWeight: '700' },
});
