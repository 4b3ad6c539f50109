import Ionicons from '@expo/vector-icons/Ionicons';
import { useSyncExternalStore } from 'react';
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { theme } from './theme';

export interface Choice<Value> {
  title: string;
  message?: string;
  options: readonly { label: string; value: Value }[];
  /** The value that holds now; its row carries a check mark. */
  selected?: Value;
}

interface Question {
  choice: Choice<unknown>;
  answer: (value: unknown) => void;
}

let waiting: readonly Question[] = [];
const listeners = new Set<() => void>();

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
    const question: Question = {
      choice,
      answer: (value) => {
        update(waiting.filter((other) => other !== question));
        resolve(value as Value | null);
      },
    };
    update([...waiting, question]);
  });
}

/** Draws the question that `choose` asks; stands once, at the top of the app. */
export function ChoiceSheetHost() {
  const question = useSyncExternalStore(
    subscribe,
    () => waiting[0],
    () => undefined,
  );
  if (!question) return null;
  return <ChoiceSheet {...question} />;
}

function ChoiceSheet({ choice, answer }: Question) {
  const { bottom } = useSafeAreaInsets();
  const cancel = () => answer(null);
  return (
    <Modal
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={cancel}
    >
      <Pressable accessible={false} style={styles.backdrop} onPress={cancel} />
      <View accessibilityViewIsModal style={[styles.sheet, { paddingBottom: Math.max(bottom, 16) }]}>
        <Text accessibilityRole="header" style={styles.title}>
          {choice.title}
        </Text>
        {choice.message ? <Text style={styles.message}>{choice.message}</Text> : null}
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
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: theme.colors.neutral.overlay },
  sheet: {
    marginTop: 'auto',
    maxHeight: '80%',
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
    paddingTop: theme.spacing.lg,
    borderTopLeftRadius: theme.radius.xl,
    borderTopRightRadius: theme.radius.xl,
    backgroundColor: theme.colors.neutral.white,
  },
  title: {
    paddingHorizontal: theme.spacing.lg,
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  message: {
    paddingHorizontal: theme.spacing.lg,
    marginTop: theme.spacing.xxs,
    fontSize: theme.fontSize.sm,
    lineHeight: 20,
    color: theme.colors.text.secondary,
  },
  options: { flexGrow: 0, marginTop: theme.spacing.xs },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: theme.spacing.sm,
    minHeight: 52,
    paddingHorizontal: theme.spacing.lg,
    paddingVertical: theme.spacing.xs,
  },
  optionLabel: { flexShrink: 1, fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  cancel: {
    minHeight: 48,
    marginTop: theme.spacing.xs,
    marginHorizontal: theme.spacing.lg,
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
