/*
 * Turns the route's `from` and `to` days into a period for a list, and shows it in a banner that
 * can remove it. `usePeriodFilter` gives the days, their ISO bounds and the texts;
 * `PeriodFilterBanner` holds no state and takes those texts, with `clear` fitting its `onClear`.
 */
import Feather from '@expo/vector-icons/Feather';
import { useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { PeriodParams } from '@/app/navigation/route';
import { dayOf, shortDay } from '../time/dates';

/** "1 Mar – 31 Mar", or the one day. */
export function formatRange(from: string, to: string): string {
  return from === to ? shortDay(from) : `${shortDay(from)} – ${shortDay(to)}`;
}

/** The first and the last moment of a day on this phone. */
const dayStartIso = (day: string): string => new Date(`${day}T00:00:00.000`).toISOString();
/**
 * Without a zone suffix the string is read as local time: two hours ahead of UTC, '2025-03-31'
 * ends at 2025-03-31T21:59:59.999Z. `toISOString` throws on an invalid date, so the day must be
 * checked first.
 */
const dayEndIso = (day: string): string => new Date(`${day}T23:59:59.999`).toISOString();

/** The period that a list was opened for, until it is cleared. */
export function usePeriodFilter() {
  // The cast checks nothing, and a list opened without parameters has none, hence the `{}` and the
  // tests on both days below.
  const { from, to, periodLabel } = (useRoute().params ?? {}) as NonNullable<PeriodParams>;
  const [cleared, setCleared] = useState(false);
  // All or nothing: a missing or unusable day on either side drops the whole period, so a list is
  // never bounded on one side only.
  const period = !cleared && from && to && dayOf(from) && dayOf(to) ? { from, to } : null;
  return {
    active: period !== null,
    from: period?.from,
    to: period?.to,
    fromIso: period ? dayStartIso(period.from) : undefined,
    toIso: period ? dayEndIso(period.to) : undefined,
    label: periodLabel ?? 'Selected period',
    rangeText: period ? formatRange(period.from, period.to) : '',
    // Hides the period in this component's state alone; the route keeps its parameters.
    clear: () => setCleared(true),
  };
}

interface PeriodFilterBannerProps {
  active: boolean;
  label: string;
  /**
   * When empty, the dot after the label is left out too.
   */
  rangeText: string;
  onClear: () => void;
}

export function PeriodFilterBanner({ active, label, rangeText, onClear }: PeriodFilterBannerProps) {
  // Callers can render the banner unconditionally, since it takes no room without a period.
  if (!active) return null;
  return (
    <View style={styles.banner}>
      <Feather name="calendar" size={14} color="#15803D" />
      <Text numberOfLines={1} style={styles.text}>
        <Text style={styles.strong}>{label}</Text>
        {rangeText ? ` · ${rangeText}` : ''}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Show all — remove the period filter"
        hitSlop={8}
        onPress={onClear}
        style={styles.clear}
      >
        <Text style={styles.clearLabel}>Show all</Text>
        <Feather name="x" size={13} color="#15803D" />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginTop: 10,
    marginHorizontal: 16,
    paddingHorizontal: 12,
    paddingVertical: 9,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: '#BBF7D0',
    backgroundColor: '#DCFCE7',
  },
  text: { flex: 1, fontSize: 12.5, color: '#166534' },
  strong: { fontWeight: '700' },
  clear: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  clearLabel: { fontSize: 12.5, fontWeight: '700', color: '#15803D' },
});
