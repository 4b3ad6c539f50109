/*
 * Lets any code ask the user to pick an option and await the answer, without rendering anything
 * itself. `choose` puts a question into a queue held by this module, and the host, subscribed to
 * that queue, draws the first one. An answer takes the question out, which brings up the next, and
 * settles the promise. Without a mounted host nothing is drawn and the promise stays pending.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useSyncExternalStore } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from './BottomSheet';
import { theme } from './theme';

/**
 * Labels serve as React keys, so they must differ within one choice. An option whose own value is
 * null could not be told from a cancelled question.
 */
export interface Choice<Value> {
  title: string;
  message?: string;
  options: readonly { label: string; value: Value }[];
  /** The value that holds now; its row carries a check mark. */
  selected?: Value;
}

/**
 * The queue mixes choices of different value types, so the type is dropped here and restored by
 * the cast in `choose`.
 */
interface Question {
  choice: Choice<unknown>;
  answer: (value: unknown) => void;
}

/**
 * The first entry is the one on screen. The array is replaced, not altered, on each change.
 */
let waiting: readonly Question[] = [];
const listeners = new Set<() => void>();

/**
 * The queue must be set before the listeners run, because React reads `waiting[0]` again when it
 * is notified.
 */
function update(questions: readonly Question[]) {
  waiting = questions;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Asks for one of any number of options; null when the user chooses none. Questions are put one after another. */
export function choose<Value>(choice: Choice<Value>): Promise<Value | null> {
  return new Promise((resolve) => {
    // A fresh object for each call: the same choice asked twice makes two entries, and answering
    // one leaves the other.
    const question: Question = {
      choice,
      answer: (value) => {
        // Taken out by identity. A second tap on a closing sheet finds nothing to remove, and
        // settling a promise again has no effect.
        update(waiting.filter((other) => other !== question));
        resolve(value as Value | null);
      },
    };
    update([...waiting, question]);
  });
}

/** Draws the question that `choose` asks; stands once, at the top of the app. */
export function ChoiceSheetHost() {
  // The snapshot is the question itself, whose identity holds while others queue up behind it, so
  // adding a second question does not redraw the first.
  const question = useSyncExternalStore(
    subscribe,
    () => waiting[0],
    () => undefined,
  );
  if (!question) return null;
  return <ChoiceSheet {...question} />;
}

function ChoiceSheet({ choice, answer }: Question) {
  // Closing the sheet and pressing Cancel both end here, so the caller gets null either way and
  // the queue moves on.
  const cancel = () => answer(null);
  return (
    <BottomSheet visible onClose={cancel}>
      <View>
        <Text accessibilityRole="header" style={styles.title}>
          {choice.title}
        </Text>
        {choice.message ? <Text style={styles.message}>{choice.message}</Text> : null}
      </View>
      <ScrollView style={styles.options}>
        {choice.options.map(({ label, value }) => (
          <Pressable
            key={label}
            accessibilityRole="button"
            accessibilityLabel={label}
            accessibilityState={{ selected: value === choice.selected }}
            onPress={() => answer(value)}
            style={({ pressed }) => [styles.option, pressed && styles.pressed]}
          >
            <Text style={styles.optionLabel}>{label}</Text>
            {value === choice.selected && (
              <Ionicons name="checkmark" size={20} color={theme.colors.brand.primary} />
            )}
          </Pressable>
        ))}
      </ScrollView>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Cancel"
        onPress={cancel}
        style={({ pressed }) => [styles.cancel, pressed && styles.pressed]}
      >
        <Text style={styles.cancelLabel}>Cancel</Text>
      </Pressable>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  message: {
    marginTop: theme.spacing.xxs,
    fontSize: theme.fontSize.sm,
    lineHeight: 20,
    color: theme.colors.text.secondary,
  },
  options: { flexGrow: 0 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: theme.spacing.sm,
    minHeight: 52,
    paddingVertical: theme.spacing.xs,
  },
  optionLabel: { flexShrink: 1, fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  cancel: {
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.button.radius,
    backgroundColor: theme.colors.neutral.card,
  },
  cancelLabel: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
  },
  pressed: { opacity: 0.6 },
});
