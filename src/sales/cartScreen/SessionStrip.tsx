/*
 * Draws the session rows above the cart: chips with facts on the running session, and tabs for
 * changing to another cart. Both read the session from its context, and the caller adds what only
 * the cart knows. A tap on a tab goes to `switchSession`, and the marked tab follows from the
 * context's session id.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { useSession } from '../sessions/SessionContext';
import { cartTabs } from '../sessions/sessionState';

/** The running session in a few chips. */
export function SessionStrip({ lineCount }: { lineCount: number }) {
  const { customerCode, sessionNumber, durationMinutes } = useSession();
  // Each text is also its React key, so the texts must differ; the units keep 3 minutes and 3
  // lines apart. A missing customer code is skipped, while a missing session number still gets a
  // chip.
  const facts = [customerCode, sessionNumber || 'Session', `${durationMinutes} min`, `${lineCount} items`];
  return (
    <View style={styles.strip}>
      {facts.map((fact) =>
        fact ? (
          <Text key={fact} style={styles.chip}>
            {fact}
          </Text>
        ) : null,
      )}
    </View>
  );
}

export function SessionTabs({ hasLinesWithoutSession }: { hasLinesWithoutSession: boolean }) {
  const session = useSession();
  const { sessionId, switchSession } = session;
  const tabs = cartTabs(session, hasLinesWithoutSession);
  // A single tab would offer nothing to switch to.
  if (tabs.length < 2) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.tabs}
      style={styles.tabRow}
    >
      {tabs.map(({ id, name, number }) => {
        const selected = id === sessionId;
        return (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={`${name}, ${number}`}
            {...chosenState(selected)}
            onPress={() => {
              // Tapping the tab already open must not start a switch.
              if (!selected) switchSession(id);
            }}
            style={[styles.tab, selected && styles.selected]}
          >
            <Text numberOfLines={2} style={styles.tabName}>
              {name}
            </Text>
            <Text style={[styles.tabNumber, selected && styles.selectedText]}>{number}</Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

/**
 * The negative margin of `tabRow` cancels the list's side padding, so tabs can scroll to the
 * screen's edge, and `tabs` puts the same space back inside. `flexGrow: 0` keeps the horizontal
 * scroller from stretching in height.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', flexWrap: 'wrap', gap: theme.spacing.xs },
  chip: {
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: theme.fontSize.xs,
    fontWeight: theme.fontWeight.medium,
    color: onGround.text,
    backgroundColor: onGround.veil,
  },
  tabRow: { flexGrow: 0, marginHorizontal: -theme.spacing.md },
  tabs: { gap: theme.spacing.xs, paddingHorizontal: theme.spacing.md },
  tab: {
    minWidth: 112,
    maxWidth: 180,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: theme.radius.md,
    backgroundColor: onGround.veil,
  },
  selected: { backgroundColor: theme.colors.brand.primary },
  tabName: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: onGround.text,
  },
  tabNumber: { fontSize: theme.fontSize.xs, color: onGround.hint },
  selectedText: { color: onGround.text },
});
