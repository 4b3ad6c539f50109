/*
 * Shows a rating as five stars, or lets one be picked when `onChange` is given. `BAND_LOOKS` holds
 * the badge words and colours for the three bands of a rating.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import type { BadgeLook } from '@/ui/cards/LookBadge';
import { chosenState } from '@/ui/chosenState';
import { counted } from '@/ui/words';
import { FC } from '../form/palette';
import type { RatingBand } from './reviews';

export const BAND_LOOKS: Readonly<Record<RatingBand, BadgeLook>> = {
  positive: { label: 'Positive', background: '#DCFCE7', color: '#15803D' },
  neutral: { label: 'Neutral', background: '#F1F5F9', color: '#475569' },
  negative: { label: 'Negative', background: '#FEE2E2', color: '#DC2626' },
};

/**
 * Each number is a star's place and also the rating that a tap on it reports.
 */
const PLACES = [1, 2, 3, 4, 5];

const Star = ({ filled, size }: { filled: boolean; size: number }) => (
  <Ionicons name={filled ? 'star' : 'star-outline'} size={size} color={filled ? '#F59E0B' : FC.inkFaint} />
);

export function Stars({
  value,
  size = 16,
  onChange,
}: {
  /**
   * Stars up to this place are filled: 3 fills three, 0 fills none, and 3.5 still fills three.
   */
  value: number;
  /**
   * Applies to the read-only row; the stars to tap are 32.
   */
  size?: number;
  onChange?: (value: number) => void;
}) {
  // The row is one element for a screen reader, which then hears the rating once and not five
  // separate icons.
  if (!onChange)
    return (
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={`${value} of 5 stars`}
        style={styles.row}
      >
        {PLACES.map((place) => (
          <Star key={place} filled={place <= value} size={size} />
        ))}
      </View>
    );
  // Filling runs up to the value, but only the star equal to it is marked as chosen: at 4, four
  // are filled and the fourth is chosen.
  return (
    <View style={[styles.row, styles.wide]}>
      {PLACES.map((place) => (
        <Pressable
          key={place}
          accessibilityRole="button"
          accessibilityLabel={counted(place, 'star')}
          {...chosenState(place === value)}
          hitSlop={6}
          onPress={() => onChange(place)}
        >
          <Star filled={place <= value} size={32} />
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 2 },
  wide: { gap: 12, justifyContent: 'center' },
});
