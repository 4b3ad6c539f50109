/*
 * Draws the cards that the builder's steps offer. `EntryCard` turns an entry of a list into icon,
 * title, hint and surcharge, and hands them to `ChoiceCard`, which does the drawing and also
 * serves for cards that stand for an action. Neither keeps state: the caller says what is selected
 * and handles the press.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { surchargeText } from '@/ui/amounts/percent';
import { chosenState } from '@/ui/chosenState';
import type { IconName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import type { Kind, LookupEntry } from './customDraft';

/** The icons of categories and types, by their column `icon`. */
const CATEGORY_ICONS: Readonly<Record<string, IconName>> = {
  table: 'grid-outline',
  sofa: 'bed-outline',
  bed: 'bed-outline',
  moon: 'moon-outline',
  briefcase: 'briefcase-outline',
  utensils: 'restaurant-outline',
  closet: 'albums-outline',
  layers: 'layers-outline',
  star: 'star-outline',
  tree: 'leaf-outline',
  package: 'cube-outline',
};

/**
 * One icon for all entries of the kind, whatever their own column says. Kinds left out here go by
 * the entry's icon.
 */
const ICONS: Partial<Record<Kind, IconName>> = {
  finish: 'color-palette-outline',
  supplier: 'business-outline',
};

/**
 * Tries the kind, then the entry, then falls back to the cube. A finish gets the palette, a
 * category with 'sofa' gets 'bed-outline', and one with null or a name not in the table gets
 * 'cube-outline'.
 */
const iconOf = (kind: Kind, { icon }: LookupEntry): IconName =>
  ICONS[kind] ?? CATEGORY_ICONS[icon ?? ''] ?? 'cube-outline';

interface EntryCardProps {
  kind: Kind;
  entry: LookupEntry;
  selected: boolean;
  onPress: () => void;
}

/**
 * Only categories show their description. The surcharge is passed as a child, which puts it
 * opposite the icon.
 */
export function EntryCard({ kind, entry, selected, onPress }: EntryCardProps) {
  const modifier = surchargeText(entry.cost_modifier);
  return (
    <ChoiceCard
      icon={iconOf(kind, entry)}
      title={entry.name}
      hint={kind === 'category' ? entry.description : null}
      selected={selected}
      onPress={onPress}
    >
      {modifier && <Text style={styles.modifier}>{modifier}</Text>}
    </ChoiceCard>
  );
}

interface ChoiceCardProps {
  icon: IconName;
  title: string;
  /**
   * Null, undefined and an empty text all leave the hint's line out.
   */
  hint?: string | null;
  selected?: boolean;
  /** For cards that are no entry of the list, such as "Add New". */
  dashed?: boolean;
  onPress: () => void;
  children?: React.ReactNode;
}

/**
 * The accessible name is the title alone, and the screen's tests find the cards by it.
 */
export function ChoiceCard({
  icon,
  title,
  hint,
  selected = false,
  dashed = false,
  onPress,
  children,
}: ChoiceCardProps) {
  // Later styles win: a selected card takes the brand border and background even if dashed, and a
  // press only dims what is there.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      {...chosenState(selected)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        dashed && styles.dashed,
        selected && styles.selected,
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <Ionicons name={icon} size={24} color={dashed ? onGround.accent : theme.colors.brand.primary} />
        {children}
      </View>
      <Text numberOfLines={2} style={[styles.title, dashed && { color: onGround.text }]}>
        {title}
      </Text>
      {hint ? (
        <Text numberOfLines={2} style={[styles.hint, dashed && { color: onGround.hint }]}>
          {hint}
        </Text>
      ) : null}
    </Pressable>
  );
}

/**
 * `flex: 1` lets a card fill its cell, so the two cards of a pair are equally high. `overflow:
 * 'hidden'` is needed for the rounded corners of the surcharge, as a text's background isn't
 * clipped to them on iOS.
 */
const styles = StyleSheet.create({
  card: {
    flex: 1,
    minHeight: 92,
    gap: 6,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  dashed: { borderStyle: 'dashed', borderColor: onGround.accent, backgroundColor: 'transparent' },
  selected: { borderColor: theme.colors.brand.primary, backgroundColor: theme.colors.brand.primarySoft },
  pressed: { opacity: 0.6 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: {
    fontSize: theme.fontSize.sm,
    lineHeight: 19,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  hint: { fontSize: theme.fontSize.xs, lineHeight: 16, color: theme.colors.text.secondary },
  modifier: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 11,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
    backgroundColor: theme.colors.neutral.card,
  },
});
