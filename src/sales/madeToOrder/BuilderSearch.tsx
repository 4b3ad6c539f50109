/*
 * Draws the parts of the builder that reach across all its lists: the field that searches them
 * together, a row for an entry found, and the chips of the choices made so far. None of them keeps
 * state. Text and draft come from the custom builder, and changes go back through its callbacks,
 * so a caller can spread the whole builder into the field and the chips.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { chosenState } from '@/ui/chosenState';
import { SearchField } from '@/ui/fields/SearchField';
import { Badge } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { KINDS, type Kind, type LookupEntry } from './customDraft';
import type { CustomBuilder } from './useCustomBuilder';

/** Looks through all lists at once. */
export function SearchEverything({ search, setSearch }: Pick<CustomBuilder, 'search' | 'setSearch'>) {
  // The text lives in the builder, so mounting this field anew for another step doesn't by itself
  // lose it.
  return (
    <SearchField
      accessibilityLabel="Search everything"
      placeholder="Search everything... categories, materials, finishes"
      value={search}
      onChangeText={setSearch}
    />
  );
}

interface MatchProps {
  kind: Kind;
  entry: LookupEntry;
  selected: boolean;
  onPress: () => void;
}

/**
 * Rows of different kinds stand together in the results, so the kind is part of both the spoken
 * label and the badge. Teak from the materials is read out as "Teak, material", and a type can
 * name its category in the line below.
 */
export function Match({ kind, entry, selected, onPress }: MatchProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${entry.name}, ${kind}`}
      {...chosenState(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.match, selected && styles.selected, pressed && styles.pressed]}
    >
      <View style={styles.names}>
        <Text style={styles.name}>{entry.name}</Text>
        {entry.parent_name ? <Text style={styles.parent}>{`in ${entry.parent_name}`}</Text> : null}
      </View>
      <Badge label={kind} style={styles.kind} />
      {selected && <Ionicons name="checkmark" size={20} color={theme.colors.brand.primary} />}
    </Pressable>
  );
}

/**
 * The `Record` type demands a label for each kind, so a new kind doesn't compile until it is named
 * here. Users see 'subcategory' as "Type".
 */
const CHIP_LABELS: Record<Kind, string> = {
  category: 'Category',
  subcategory: 'Type',
  material: 'Material',
  finish: 'Finish',
  supplier: 'Supplier',
};

/** A chip for each choice so far, with a cross that clears it. */
export function ChosenChips({ draft, choose }: Pick<CustomBuilder, 'draft' | 'choose'>) {
  // The chips follow the order of `KINDS`, not the order of choosing. Kinds without a choice are
  // dropped here, so the name read below is there for each chip.
  const chosen = KINDS.filter((kind) => draft.choices[kind]);
  if (chosen.length === 0) return null;
  return (
    <View style={styles.chips}>
      {chosen.map((kind) => (
        <View key={kind} style={styles.chip}>
          <Text style={styles.chipText}>{`${CHIP_LABELS[kind]}: ${draft.choices[kind]?.name}`}</Text>
          <IconButton
            small
            icon="close"
            label={`Clear ${CHIP_LABELS[kind]}`}
            color={theme.colors.brand.primaryDark}
            onPress={() => choose(kind, null)}
          />
        </View>
      ))}
    </View>
  );
}

/**
 * `maxWidth` on the chip and `flexShrink` on its text make a long name wrap, which keeps the cross
 * inside the row.
 */
const styles = StyleSheet.create({
  match: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    minHeight: 48,
    paddingHorizontal: theme.spacing.sm,
    paddingVertical: 6,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  selected: { borderColor: theme.colors.brand.primary, backgroundColor: theme.colors.brand.primarySoft },
  kind: { alignSelf: 'center' },
  names: { flex: 1 },
  name: { fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  parent: { fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    paddingLeft: 10,
    borderRadius: 15,
    backgroundColor: theme.colors.brand.primarySoft,
  },
  chipText: { flexShrink: 1, fontSize: theme.fontSize.xs, color: theme.colors.brand.primaryDark },
  pressed: { opacity: 0.6 },
});
