/*
 * Reads the suggested actions and lists them, numbered, in the order they came. The read decides
 * what is drawn: a failure with a retry, a spinner, nothing for an empty list, or the card.
 * Pressing "Open" closes the sheet and hands the action's subject to the guide.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { getNextBestActions } from '@/app/assistant/assistant';
import type { NextBestAction } from '@/app/assistant/assistantRecords';
import { openGuide } from '@/app/navigation/openInApp';
import { useRead } from '@/ui/read/useRead';
import { look } from '../answer/blockStyles';
import { Suggestion } from '../answer/Suggestion';
import { night } from '../night';

/**
 * The const assertion keeps the icon names as literal types, which the icon's name property asks
 * for. A kind that is not listed gets a plain circle.
 */
const ICONS = new Map([
  ['approval', 'checkmark-done-circle-outline'],
  ['sop_execution', 'clipboard-outline'],
  ['commitment', 'calendar-outline'],
  ['follow_up', 'call-outline'],
] as const);

async function readNextActions() {
  const actions = await getNextBestActions(3);
  // The answer is checked at run time, so that another shape becomes a failed read with a retry
  // instead of breaking the list while it is drawn.
  if (!Array.isArray(actions)) throw new Error('The next actions are no list');
  return actions;
}

/** The user's three most urgent actions, at the top of the assistant. Those about a purchase order open a guided procedure. */
export function NextActions({ onClose }: { onClose: () => void }) {
  const actions = useRead({ question: ['me', 'next-actions'], read: readNextActions });

  function open({ kind, subject_type, subject_id, title }: NextBestAction) {
    // The sheet is closed first, so that the guide does not open beneath it.
    onClose();
    // An approval leads to one guide and every other kind to the second. The kind alone can
    // decide, since the button is drawn only for purchase orders.
    const sopKey = kind === 'approval' ? 'po_approval' : 'grn_receiving';
    openGuide({ sopKey, subjectType: subject_type, subjectId: subject_id, subjectLabel: title });
  }

  if (actions.error)
    return (
      <View style={[look.row, styles.place]}>
        <Text style={[look.muted, styles.title]}>Couldn't load your priority actions.</Text>
        <Suggestion text="Retry" onPress={actions.retry} />
      </View>
    );
  if (!actions.data) return <ActivityIndicator color={night.accent} style={styles.place} />;
  // An empty list is an answer and not a wait. It passes the check above, because an empty array
  // is truthy, and then takes no room in the sheet.
  if (!actions.data.length) return null;
  return (
    <View style={[look.card, styles.place]}>
      <Text style={look.title}>Your top priority actions:</Text>
      {actions.data.map((action, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: several actions can be about one record.
        <View key={index} style={[look.row, styles.row]}>
          <Text style={styles.number}>{index + 1}</Text>
          <Ionicons name={ICONS.get(action.kind) ?? 'ellipse-outline'} size={18} color={night.accent} />
          <Text numberOfLines={2} style={[look.text, styles.title]}>
            {action.title}
          </Text>
          {action.subject_type === 'purchase_order' && (
            <Suggestion text="Open" onPress={() => open(action)} />
          )}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { marginHorizontal: 16, marginTop: 12, marginBottom: 6 },
  row: { minHeight: 28, gap: 8 },
  number: { width: 10, fontSize: 13, fontWeight: '700', color: night.muted },
  title: { flex: 1 },
});
