/*
 * Tells in one line how the search for a position stands: still looking, found with its accuracy,
 * or not found. The last two come with a button to try again.
 */
import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { theme } from '@/ui/theme';
import { workforceStyles } from '@/workforce/workforceStyles';
import type { Whereabouts } from '../usePosition';

/**
 * In metres; exactly 100 doesn't count as poor yet.
 */
const POOR_BEYOND = 100;
const { primary } = theme.colors.brand;

export function PositionRow({ position, error, locating, refresh, refreshing }: Whereabouts) {
  // Comes first, so neither an error nor the refresh button is shown during the search.
  if (locating)
    return (
      <View style={[workforceStyles.row, styles.row]}>
        <ActivityIndicator color={primary} />
        <Text style={workforceStyles.hint}>Getting location...</Text>
      </View>
    );
  const accuracy = position?.accuracy ?? 0;
  const isPoor = accuracy > POOR_BEYOND;
  // Null means no warning: ±35m is green, ±150m amber with "(poor)" added, and no position at all
  // red.
  const warning = position ? (isPoor ? '#F59E0B' : null) : '#EF4444';
  return (
    <View style={[workforceStyles.row, styles.row]}>
      <Feather name={position ? 'map-pin' : 'alert-triangle'} size={14} color={warning ?? '#10B981'} />
      <Text style={[workforceStyles.hint, warning ? { color: warning } : null]}>
        {position
          ? `GPS: ±${Math.round(accuracy)}m${isPoor ? ' (poor)' : ''}`
          : error || 'Location unavailable'}
      </Text>
      <IconButton
        small
        icon="feather:refresh-cw"
        label="Refresh location"
        color={primary}
        busy={refreshing}
        onPress={refresh}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { minHeight: 24, justifyContent: 'center' } });
