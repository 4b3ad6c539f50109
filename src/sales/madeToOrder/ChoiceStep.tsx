/*
 * Shows one step of the builder as a single list with two possible sources of rows. While the
 * search over everything has text, `matchRows` supplies entries of any kind and a press goes to
 * `choose`; otherwise `choiceRows` lays out this step's own entries as pairs of cards and a press
 * goes to `take`. Draft, lists, errors and opened groups live in the builder and outlast the step.
 * Only the step's own search text is kept here.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useMemo, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { SearchField } from '@/ui/fields/SearchField';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import { LoadFailed, Notice } from '@/ui/notices/Notice';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { ChosenChips, Match, SearchEverything } from './BuilderSearch';
import { ChoiceCard, EntryCard } from './ChoiceCard';
import { type Cell, type ChoiceRow, choiceRows, matchRows } from './choiceRows';
import type { Kind } from './customDraft';
import { firstOpenStep, STEP_TITLES, stepAfter } from './customSteps';
import type { CustomBuilder } from './useCustomBuilder';

interface ChoiceStepProps {
  kind: Kind;
  builder: CustomBuilder;
  frame: ScreenFrame;
  onAddNew: () => void;
}

const SEARCH: Record<Kind, string> = {
  category: 'Search categories...',
  subcategory: 'Search types...',
  material: 'Search materials...',
  finish: 'Search finishes...',
  supplier: 'Search suppliers...',
};

/**
 * The notice for a list without entries, and the label of its way on. Kinds left out have no
 * notice: unless their read failed, their empty list goes through `choiceRows` like a full one.
 */
const EMPTY: Partial<Record<Kind, [title: string, skip: string]>> = {
  subcategory: ['No subcategories found', 'Skip to Material'],
  material: ['No materials configured', 'Skip to Finish'],
  finish: ['No finishes configured', 'Skip to Supplier'],
};

/** One question of the builder: cards to choose from, or what the search over all lists has found. */
export function ChoiceStep({ kind, builder, frame, onAddNew }: ChoiceStepProps) {
  const { draft, lists, search, goTo, take, choose } = builder;
  const { category } = draft.choices;
  // Nothing here clears this text when `kind` changes. The screen keys the component by step
  // instead, so words typed for materials don't filter the finishes.
  const [ownSearch, setOwnSearch] = useState('');
  const othersOpen = builder.othersOpen[kind] ?? false;

  // Types belong to a category, so with Sofas chosen a type whose parent is Beds is left out.
  // Without a category no type with a parent fits, and the strict comparison keeps out those with
  // a null parent too.
  const entries = useMemo(
    () =>
      kind === 'subcategory'
        ? lists.subcategory.filter(({ parent_id }) => parent_id === category?.id)
        : lists[kind],
    [kind, lists, category],
  );
  // Null means that no search over everything is running, an empty array that it found nothing.
  // The `??` below depends on this: a search without results must not fall back to the cards.
  const matches = useMemo(() => (search ? matchRows(lists, search) : null), [lists, search]);
  // A failed read counts only while there is nothing to show. It is asked before `empty` in the
  // list's empty component, so a list that couldn't be read isn't reported as having no entries.
  const unread = entries.length === 0 && builder.errors[kind];
  const empty = entries.length === 0 ? EMPTY[kind] : undefined;
  // Groups the chosen category allows. In the screen's test Sofas allow only 'Fabric', so Teak of
  // the group 'Wood' is found under "Other Materials (1)".
  const groups = { material: category?.allowed_material_groups, finish: category?.allowed_finish_groups };
  // An empty or unread list must give no rows at all, because `FlatList` shows
  // `ListEmptyComponent` only then.
  const rows =
    matches ??
    (empty || unread
      ? []
      : choiceRows({
          kind,
          entries,
          search: ownSearch,
          groups: kind === 'material' || kind === 'finish' ? groups[kind] : null,
          categoryName: category?.name,
          othersOpen,
        }));

  // A cell is an entry or one of two action cards. An odd number of cards leaves the last row's
  // second cell undefined.
  const cardOf = (cell: Cell | undefined) => {
    if (!cell) return null;
    if (cell === 'add') return <ChoiceCard dashed icon="add" title="Add New" onPress={onAddNew} />;
    if (cell === 'skip') return <SkipCard onPress={() => goTo(stepAfter(kind))} />;
    const selected = draft.choices[kind]?.id === cell.id;
    return <EntryCard kind={kind} entry={cell} selected={selected} onPress={() => take(kind, cell)} />;
  };

  // Rows are told apart by the property they carry, and what remains at the end is a pair of
  // cards. A match brings its own kind, which may differ from this step's, so its selection and
  // its press go by `item.kind`.
  const renderItem = ({ item }: { item: ChoiceRow }) => {
    if ('label' in item) return <SectionHeading title={item.label} />;
    if ('match' in item) {
      const selected = draft.choices[item.kind]?.id === item.match.id;
      const onPress = () => choose(item.kind, item.match);
      return <Match kind={item.kind} entry={item.match} selected={selected} onPress={onPress} />;
    }
    if ('others' in item) {
      // Only materials and finishes are given groups above, hence the two wordings.
      const title = `Other ${kind === 'finish' ? 'Finishes' : 'Materials'} (${item.others})`;
      return <OthersRow title={title} open={othersOpen} onPress={() => builder.toggleOthers(kind)} />;
    }
    // Both cells are drawn even if one is empty, so a lone card keeps to its half of the row.
    return (
      <View style={styles.pair}>
        <View style={styles.cell}>{cardOf(item.cells[0])}</View>
        <View style={styles.cell}>{cardOf(item.cells[1])}</View>
      </View>
    );
  };

  // The header is passed as an element. An inline component function would be a new type on each
  // render, and the search field would be mounted anew and lose its focus while typing. With
  // 'handled', a tap on a card counts while the keyboard is open instead of only closing it.
  return (
    <FlatList
      {...frame.scrollProps}
      data={rows}
      keyExtractor={(row) => row.key}
      renderItem={renderItem}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, frame.contentInset]}
      ListHeaderComponentStyle={styles.head}
      ListHeaderComponent={
        <>
          <SearchEverything {...builder} />
          {!matches && <ChosenChips {...builder} />}
          {!matches && !empty && (
            <SearchField
              accessibilityLabel={SEARCH[kind]}
              placeholder={SEARCH[kind]}
              value={ownSearch}
              onChangeText={setOwnSearch}
            />
          )}
        </>
      }
      ListEmptyComponent={
        unread ? (
          <LoadFailed error={unread} onRetry={() => void builder.load()} />
        ) : empty ? (
          <Notice
            icon="albums-outline"
            title={empty[0]}
            actionLabel={empty[1]}
            onAction={() => goTo(stepAfter(kind))}
          />
        ) : null
      }
      ListFooterComponent={
        matches && matches.length > 1 ? (
          <Button
            title={`Continue → ${STEP_TITLES[firstOpenStep(draft)]}`}
            fullWidth
            onPress={builder.continueSearch}
          />
        ) : null
      }
    />
  );
}

/**
 * The hint speaks of the supplier, so a 'skip' cell on another step would need other words.
 */
const SkipCard = ({ onPress }: { onPress: () => void }) => (
  <ChoiceCard
    dashed
    icon="play-skip-forward-outline"
    title="Skip Selection"
    hint="Choose supplier later"
    onPress={onPress}
  />
);

/**
 * Only reports the press. The entries come and go because `othersOpen` changes and the rows are
 * built again.
 */
function OthersRow({ title, open, onPress }: { title: string; open: boolean; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-expanded={open}
      onPress={onPress}
      style={({ pressed }) => [styles.others, pressed && styles.pressed]}
    >
      <Text style={styles.othersTitle}>{title}</Text>
      <Ionicons name={open ? 'chevron-up' : 'chevron-down'} size={18} color={onGround.hint} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: theme.spacing.xs, paddingHorizontal: theme.spacing.md },
  head: { gap: theme.spacing.sm, paddingTop: theme.spacing.md, paddingBottom: theme.spacing.xxs },
  pair: { flexDirection: 'row', gap: theme.spacing.xs },
  cell: { flex: 1 },
  others: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 48,
    paddingHorizontal: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: onGround.veil,
  },
  othersTitle: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: onGround.text,
  },
  pressed: { opacity: 0.6 },
});
