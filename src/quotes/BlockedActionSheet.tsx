/*
 * Shows a bottom sheet built wholly from the explanation it is given: title, reason, what to do,
 * and optionally a policy and a button leading elsewhere. It keeps no state, so the parent opens
 * it by passing an explanation and must clear that in `onClose`.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { BlockedExplanation, BlockedTarget } from './rules/blockedExplanations';

interface BlockedActionSheetProps {
  /** Open exactly while there is one. */
  explanation: BlockedExplanation | null;
  onClose: () => void;
  /**
   * Takes screen and params as separate arguments, spread from one `BlockedTarget` tuple.
   */
  onNavigate: (...target: BlockedTarget) => void;
}

/** Says why an action on a quote was refused, and leads to where it can be settled. */
export function BlockedActionSheet({ explanation, onClose, onNavigate }: BlockedActionSheetProps) {
  // Nothing is mounted without an explanation, so the code below can read its fields freely.
  if (!explanation) return null;
  const { title, because, whatToDo, policy, goTo } = explanation;
  // Asks the parent to close the sheet before navigating; otherwise it could still be open when
  // the user comes back.
  const follow = () => {
    if (!goTo) return;
    onClose();
    // An array literal loses the link between a screen and its own params, so the assertion
    // restores the tuple type. The compiler doesn't check that the two belong together.
    onNavigate(...([goTo.mobile.screen, goTo.mobile.params] as BlockedTarget));
  };
  return (
    <BottomSheet firm onClose={onClose}>
      <SheetHead
        title={title}
        leading={<Ionicons name="lock-closed" size={20} color={theme.colors.semantic.warning} />}
      />
      <SheetBody>
        <Text style={styles.because}>{because}</Text>
        <View style={styles.box}>
          <Text style={styles.boxLabel}>WHAT TO DO</Text>
          <Text style={styles.because}>{whatToDo}</Text>
        </View>
        {policy ? <Text style={styles.policy}>{policy}</Text> : null}
      </SheetBody>
      {goTo && (
        <Button
          size="lg"
          // Keeps an order's number on one line.
          title={goTo.label.replaceAll('-', '\u2011')}
          label={goTo.label}
          iconAfter="arrow-forward"
          color={theme.colors.text.primary}
          onPress={follow}
        />
      )}
      <Button title="Close" variant="ghost" onPress={onClose} />
    </BottomSheet>
  );
}

/**
 * `because` also styles the text inside the box, so a change to it affects both paragraphs.
 */
const styles = StyleSheet.create({
  because: { fontSize: theme.fontSize.sm, lineHeight: 21, color: theme.colors.text.secondary },
  box: {
    gap: 6,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.surface,
  },
  boxLabel: {
    fontSize: 11,
    fontWeight: theme.fontWeight.bold,
    letterSpacing: 1.2,
    color: theme.colors.text.muted,
  },
  policy: { fontSize: theme.fontSize.xs, lineHeight: 17, color: theme.colors.text.muted },
});
