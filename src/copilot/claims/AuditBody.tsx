/*
 * Lays out what stands behind one number: its value and meaning, the records it was added up from,
 * the checks and the date it was saved. Everything comes from `audit`, and no state is kept. Parts
 * without data are left out, except the heading of the records, which stays and is followed by a
 * note when there are none. A withdrawn number is still shown, with a warning below it.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { ClaimAudit } from '@/app/assistant/assistantRecords';
import type { OpenRoute } from '@/app/navigation/openInApp';
import { eyebrow, night } from '../night';
import { claimPeriod, claimValue, leafEvidence, records, savedOn } from './claimTexts';
import { EvidenceRow } from './EvidenceRow';

/**
 * A ScrollView draws all its children at once, so this cap bounds the work for a number with very
 * many records.
 */
const LISTED = 25;

export function AuditBody({ audit, onOpen }: { audit: ClaimAudit; onOpen: OpenRoute }) {
  const { claim, definition, retraction, snapshot } = audit;
  // The checks may be absent; an empty list then hides their heading too. `checkName` serves as
  // the key of a row, so it must be unique within one audit.
  const checks = audit.definitionChecks ?? [];
  const leaves = leafEvidence(audit);
  // With 40 records this is 15 and the line "+ 15 more" follows the list; with 25 or fewer it is 0
  // or less and no line appears. The heading counts all saved records, not just the drawn ones.
  // For partial evidence these are themselves a sample, so neither count is the full total.
  const more = leaves.length - LISTED;
  const period = claimPeriod(claim);
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
      <Text style={styles.text}>{claim.label}</Text>
      <Text style={styles.value}>{claimValue(claim)}</Text>
      {period && <Text style={styles.note}>{period}</Text>}
      {definition?.basis ? (
        <>
          <Text style={styles.title}>What this number means</Text>
          <Text style={styles.text}>{definition.basis}</Text>
        </>
      ) : null}
      {retraction ? (
        <Text style={styles.withdrawn}>
          This number has been withdrawn — do not use it. {retraction.reason}
        </Text>
      ) : null}

      <Text style={styles.title}>{`Added up from these ${leaves.length} ${records(leaves.length)}`}</Text>
      {claim.evidenceStatus === 'PARTIAL' && (
        <Text style={styles.note}>Too many to list in full — these are a sample of them.</Text>
      )}
      {!leaves.length && <Text style={styles.note}>No individual records were saved with this number.</Text>}
      <View>
        {leaves.slice(0, LISTED).map((row) => (
          <EvidenceRow key={row.id} row={row} unit={claim.unit} onOpen={onOpen} />
        ))}
      </View>
      {more > 0 && <Text style={styles.note}>{`+ ${more} more ${records(more)}`}</Text>}

      {checks.length > 0 && <Text style={styles.title}>What we checked</Text>}
      {checks.map(({ checkName, description, passed }) => (
        <View key={checkName} style={styles.check}>
          <Ionicons
            accessibilityLabel={passed ? 'Passed' : 'Failed'}
            name={passed ? 'checkmark-circle' : 'close-circle'}
            size={18}
            color={passed ? night.good : night.bad}
          />
          <Text style={styles.text}>{description || checkName}</Text>
        </View>
      ))}
      {snapshot ? (
        <Text style={[styles.note, styles.saved]}>
          Saved on {savedOn(snapshot.capturedAt)} and locked — it cannot be edited afterwards.
        </Text>
      ) : null}
    </ScrollView>
  );
}

/**
 * `flexShrink` in `text` lets a long description wrap beside its icon instead of running out of
 * the row.
 */
const styles = StyleSheet.create({
  body: { gap: 6 },
  value: { fontSize: 30, fontWeight: '700', color: night.bright },
  title: { ...eyebrow, marginTop: 14 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: night.text },
  note: { fontSize: 13, lineHeight: 18, color: night.muted },
  withdrawn: {
    marginTop: 10,
    padding: 12,
    borderRadius: 10,
    color: '#FECACA',
    backgroundColor: night.badVeil,
  },
  check: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  saved: { marginTop: 14 },
});
