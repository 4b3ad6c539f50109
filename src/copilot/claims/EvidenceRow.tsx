import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import type { ClaimEvidence } from '@/app/assistant/assistantRecords';
import type { OpenRoute } from '@/app/navigation/openInApp';
import { claimSourceTarget } from '../links/claimSources';
import { night } from '../night';
import { claimDay, evidenceAmount, referenceOf } from './claimTexts';

interface EvidenceRowProps {
  row: ClaimEvidence;
  unit: string;
  onOpen: OpenRoute;
}

export function EvidenceRow({ row, unit, onOpen }: EvidenceRowProps) {
  const { canView } = useAccess();
  const source = claimSourceTarget(row.refTable);
  const target = source && row.refId && canView(source.grant, source.domain) ? source : null;
  const [reference, amount] = [referenceOf(row), evidenceAmount(row.amount, unit)];
  const content = (
    <>
      <View style={styles.words}>
        <Text numberOfLines={2} style={styles.label}>
          {row.label}
        </Text>
        <View style={styles.facts}>
          {row.effectiveDate ? <Text style={styles.fact}>{claimDay(row.effectiveDate)}</Text> : null}
          {reference && (
            <Text numberOfLines={1} style={[styles.fact, styles.reference]}>
              {reference}
            </Text>
          )}
        </View>
      </View>
      {amount && <Text style={styles.amount}>{amount}</Text>}
    </>
  );
  if (!target) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${row.label}. Open this record.`}
      style={styles.row}
      onPress={() => onOpen(target.route, { [target.param]: row.refId })}
    >
      {content}
      <Ionicons name="chevron-forward" size={16} color={night.muted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: night.line,
  },
  words: { flex: 1, gap: 2 },
  label: { fontSize: 14, color: night.text },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
  fact: { fontSize: 12, color: night.muted },
  reference: { flexShrink: 1 },
  amount: { fontSize: 14, fontWeight: '600', color: night.bright },
});
