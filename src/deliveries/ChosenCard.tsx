import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { layout } from './styles';

const MARKS = {
  checkbox: ['square-outline', 'checkbox'],
  radio: ['radio-button-off', 'radio-button-on'],
} as const;

interface ChosenCardProps {
  kind: keyof typeof MARKS;
  chosen: boolean;
  /** Missing when the choice has been made: the card then shows a green tick. */
  onPress?: () => void;
  children: ReactNode;
}

/** A card of a list that is chosen with a tap. */
export function ChosenCard({ kind, chosen, onPress, children }: ChosenCardProps) {
  const { semantic, text } = theme.colors;
  const card = (
    <Card style={[layout.listCard, styles.card, chosen && layout.chosen]}>
      <Ionicons
        name={onPress ? MARKS[kind][chosen ? 1 : 0] : 'checkmark-circle'}
        size={22}
        color={onPress ? (chosen ? semantic.info : text.muted) : semantic.success}
      />
      <View style={styles.content}>{children}</View>
    </Card>
  );
  if (!onPress) return card;
  return (
    <Pressable accessibilityRole={kind} aria-checked={chosen} onPress={onPress}>
      {card}
    </Pressable>
  );
}

/** The ids with this one added, or taken out. */
export const toggled = (ids: string[], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 12, padding: 14, borderWidth: 2 },
  content: { flex: 1, gap: 4 },
});
