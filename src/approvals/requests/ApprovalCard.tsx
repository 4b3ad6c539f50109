/*
 * Draws one approval request as a card to tap, with its priority as a coloured bar, its source,
 * rule and level, the main facts, and how long ago it was submitted. It keeps no state and changes
 * nothing: a tap hands the item back to the parent. Parts the item lacks are replaced by a general
 * value or left out.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { IconTile } from '@/ui/cards/IconTile';
import { theme } from '@/ui/theme';
import { formatRelativeTime } from '@/ui/time/dates';
import { keyInWords } from '@/ui/words';
import { PRIORITY_LOOKS } from '../approvalLook';
import type { WorkflowApprovalItem } from './approvalQueue';
import { iconOfSource } from './sourceFilters';

/**
 * The item is passed back with the tap, so a list can give the same handler to all its cards.
 */
interface ApprovalCardProps {
  item: WorkflowApprovalItem;
  onPress: (item: WorkflowApprovalItem) => void;
}

export function ApprovalCard({ item, onPress }: ApprovalCardProps) {
  // The number and the amount are each shown if present. The test on the amount is for truthiness,
  // so 0 gets no fact here, whereas NotificationFacts prints it.
  const { summary } = item;
  // A priority without a look gives a grey bar, and a source type that yields no words is titled
  // "Approval". With currentLevel 2 and totalLevels 3 the badge reads "Level 2/3". The amount uses
  // a ternary and not &&, since && would leave a bare 0 as a child of the View, and React Native
  // takes text inside a Text alone.
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onPress(item)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={[styles.bar, { backgroundColor: PRIORITY_LOOKS[item.priority]?.color ?? '#6B7280' }]} />
      <View style={styles.body}>
        <View style={styles.head}>
          <IconTile
            icon={`feather:${iconOfSource(item.sourceType)}`}
            color={theme.colors.brand.primary}
            background={theme.colors.brand.primarySoft}
          />
          <View style={styles.titles}>
            <Text style={styles.title}>{keyInWords(item.sourceType) || 'Approval'}</Text>
            <Text numberOfLines={2} style={styles.rule}>
              {item.ruleName}
            </Text>
          </View>
          <Text style={styles.level}>
            Level {item.currentLevel}/{item.totalLevels}
          </Text>
        </View>
        <View style={styles.facts}>
          {summary.entityNumber ? <IconFact icon="feather:hash">{summary.entityNumber}</IconFact> : null}
          {summary.amount ? (
            <IconFact icon="feather:dollar-sign">{formatCurrency(summary.amount, summary.currency)}</IconFact>
          ) : null}
          <IconFact icon="feather:user">{item.submittedBy.name}</IconFact>
        </View>
        <View style={styles.foot}>
          <Text style={styles.quiet}>{formatRelativeTime(item.submittedAt)}</Text>
          <Text style={styles.review}>Tap to review</Text>
          <Feather name="chevron-right" size={16} color={theme.colors.brand.primary} />
        </View>
      </View>
    </Pressable>
  );
}

/**
 * The styles below use these short names; the component above reads the theme directly.
 */
const { colors, fontSize, fontWeight, spacing } = theme;
/**
 * The bar has a width but no height: as a child of a row it stretches to the height of the card,
 * and the card's hidden overflow clips it to the rounded corners. In the head and the foot, the
 * part with flex 1 takes up the spare width and pushes what follows to the right edge. The level
 * badge hides its overflow so that its background follows the rounded corners on iOS too.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    overflow: 'hidden',
    marginHorizontal: spacing.md,
    marginBottom: spacing.sm,
    borderRadius: theme.card.radius,
    borderWidth: 1,
    borderColor: theme.card.borderColor,
    backgroundColor: colors.neutral.white,
  },
  pressed: { opacity: 0.7 },
  bar: { width: 4 },
  body: { flex: 1, padding: 14, gap: spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titles: { flex: 1 },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, color: colors.text.primary },
  rule: { fontSize: fontSize.sm, color: colors.text.secondary },
  level: {
    overflow: 'hidden',
    paddingHorizontal: spacing.xs,
    paddingVertical: spacing.xxs,
    borderRadius: theme.radius.sm,
    fontSize: fontSize.xs,
    fontWeight: fontWeight.medium,
    color: colors.text.secondary,
    backgroundColor: colors.neutral.card,
  },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.md, rowGap: spacing.xxs },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  quiet: { flex: 1, fontSize: fontSize.xs, color: colors.text.secondary },
  review: { fontSize: fontSize.xs, fontWeight: fontWeight.medium, color: colors.brand.primary },
});
