// biome-ignore-all lint/suspicious/noArrayIndexKey: the parts of an answer have no ids, and never move.
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { OpenRoute } from '@/app/navigation/openInApp';
import { ClaimAuditSheet } from '../claims/ClaimAuditSheet';
import { night } from '../night';
import type { Block, Metric } from './answerFormat';
import { look } from './blockStyles';
import { Suggestion } from './Suggestion';

/**
 * Draws a card for each metric. One with a `claimId` also gets a Verify chip, which puts that id
 * into `verifying` and so opens the audit sheet.
 */
export function MetricBlock({ block, onNavigate }: { block: Block<'metrics'>; onNavigate?: OpenRoute }) {
  // The claim whose sheet is open, or null. The cards share this one state, so no more than one
  // sheet is open at a time, and closing it unmounts it.
  const [verifying, setVerifying] = useState<string | null>(null);
  return (
    <View style={look.stack}>
      {block.items.map(({ label, value, delta, source, claimId }, index) => (
        <View key={index} style={look.card}>
          <Text style={look.muted}>{label}</Text>
          <View style={look.wrap}>
            <Text style={styles.value}>{value}</Text>
            {delta && <DeltaPill {...delta} />}
          </View>
          <View style={[look.row, styles.foot]}>
            <Text style={look.source}>{source}</Text>
            {claimId ? (
              <Suggestion
                icon="checkmark-circle-outline"
                text="Verify"
                accessibilityLabel="Verify this number"
                onPress={() => setVerifying(claimId)}
              />
            ) : null}
          </View>
        </View>
      ))}
      {verifying && (
        <ClaimAuditSheet claimId={verifying} onClose={() => setVerifying(null)} onNavigate={onNavigate} />
      )}
    </View>
  );
}

/** The change against the period before: green when it is good news, whether it went up or down. */
function DeltaPill({ direction, good, value }: NonNullable<Metric['delta']>) {
  // The colour follows `good` alone and the icon follows `direction` alone. A cost that went down,
  // with `good` true, gets a down arrow in the good colour.
  const color = good ? night.good : night.bad;
  // Any direction other than up or down gets the minus sign.
  const icon = direction === 'up' ? 'arrow-up' : direction === 'down' ? 'arrow-down' : 'remove';
  return (
    <View style={[look.row, styles.pill, { backgroundColor: good ? night.goodVeil : night.badVeil }]}>
      <Ionicons name={icon} size={12} color={color} />
      <Text style={[styles.change, { color }]}>{value}</Text>
    </View>
  );
}

/**
 * `value` may shrink, so a long figure wraps inside the card rather than running past its edge.
 */
const styles = StyleSheet.create({
  value: { flexShrink: 1, fontSize: 26, fontWeight: '700', color: night.bright },
  foot: { justifyContent: 'space-between' },
  pill: { gap: 2, paddingHorizontal: 8, paddingVertical: 3, borderRadius: 10 },
  change: { fontSize: 12, fontWeight: '600' },
});
