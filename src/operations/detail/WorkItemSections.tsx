/*
 * Holds the text sections that explain a work item, and the `Line` of body text that the
 * neighbouring cards use too. `Reasons` tells why the item is in the queue, and `Authority` tells
 * whether the user can act on it. Both read only the item, so they need no loading state.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { Section } from '@/ui/cards/Panel';
import { refusalOf } from '../items/workItems';

export const Line = ({ children }: { children: ReactNode }) => <Text style={styles.line}>{children}</Text>;

/** Why the assistant service has put the item into the user's queue. */
export function Reasons({ item: { why, matched_rule } }: { item: WorkItem }) {
  // The set drops repeated reasons, because the text is also the React key: "Overdue", "Level 1",
  // "Overdue" gives two lines.
  return (
    <Section title="WHY THIS IS HERE">
      {[...new Set(why)].map((reason) => (
        <Line key={reason}>{reason}</Line>
      ))}
      {matched_rule ? (
        <Text style={styles.rule}>Ranked by your role’s priority policy · rule “{matched_rule}”</Text>
      ) : null}
    </Section>
  );
}

/** Whether the user may do the work, and why not. */
export function Authority({ item }: { item: WorkItem }) {
  const { executable, source, capability } = item;
  // Used only if the item is executable, with the capability in brackets where there is one.
  // Otherwise the service's reason for refusal takes its place.
  const allowed = source === 'approval' ? 'You can decide this request.' : 'You can do this work.';
  return (
    <Section title="AUTHORITY">
      <View style={styles.authority}>
        <Ionicons
          name={executable ? 'checkmark-circle' : 'lock-closed'}
          size={18}
          color={executable ? '#15803D' : '#B45309'}
        />
        <Line>
          {executable
            ? allowed + (capability ? `  (${capability})` : '')
            : refusalOf(item, 'You cannot action this yet.')}
        </Line>
      </View>
    </Section>
  );
}

/**
 * React Native doesn't shrink text in a row by default; `flexShrink` lets a long line wrap beside
 * the icon.
 */
const styles = StyleSheet.create({
  line: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: '#334155' },
  rule: { fontSize: 12, lineHeight: 17, color: '#64748B' },
  authority: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
