/*
 * Takes what the route hook returns and turns it into a progress bar, a badge for waiting proofs,
 * a notice about the age of the data, and a card for each refused proof. The badge and the refused
 * cards appear only when there is something to show.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { onGround } from '@/ui/ink';
import { OutOfDate } from '@/ui/read/ReadView';
import { pendingSyncText } from '../handover/DaySummaryCard';
import { RefusedProofCard } from '../proof/RefusedProofCard';
import { layout, TONES } from '../styles';
import type { useDriverRoute } from './useDriverRoute';

/** Above the route: how many stops are done, the proofs that still wait to be sent, and those that the backend has refused. */
export function RouteStatus({
  route: { read, stops, pendingSyncCount, refused },
}: {
  route: ReturnType<typeof useDriverRoute>;
}) {
  // Stops whose proof still waits on the phone are already marked as delivered by the hook, so
  // they count here too. The one whose sheet is open doesn't, though its proof is in
  // pendingSyncCount.
  const delivered = stops.filter(({ status }) => status === 'delivered').length;
  // With 3 of 7 delivered this gives 43. Without stops it divides by 1 instead of 0 and gives 0.
  const percent = Math.round((delivered / (stops.length || 1)) * 100);
  return (
    <View style={styles.status}>
      <ProgressBar label="Stops delivered" percent={percent} color={onGround.accent} track={onGround.veil} />
      {pendingSyncCount > 0 && (
        <View style={layout.centred}>
          <LookBadge look={{ ...TONES.due, icon: 'cloud-off', label: pendingSyncText(pendingSyncCount) }} />
        </View>
      )}
      <OutOfDate read={read} flush />
      {refused.length > 0 && (
        <ScrollView nestedScrollEnabled style={styles.refused} contentContainerStyle={layout.stack}>
          {refused.map((proof) => (
            <RefusedProofCard
              key={proof.id}
              proof={proof}
              customer={stops.find(({ id }) => id === proof.deliveryId)?.customer_name}
            />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  status: { gap: 8, paddingHorizontal: 16, paddingBottom: 10 },
  refused: { flexGrow: 0, maxHeight: 190 },
});
