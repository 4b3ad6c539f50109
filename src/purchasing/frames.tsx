/*
 * Gives purchasing's screens their common layout: a scrolling page with an optional bar of
 * buttons, a padded list of cards, and a menu whose options carry coloured dots. Each component is
 * a thin layer over a shared one from the `ui` folder: it settles a few props itself and passes
 * the rest on. None of them keeps state, so rows, selection and scroll key come from the caller.
 */
import type { ReactElement, ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Dot } from '@/ui/cards/Dot';
import { onGround } from '@/ui/ink';
import { OptionMenu } from '@/ui/list/OptionMenu';
import { ReadList, type ReadListProps } from '@/ui/list/ReadList';
import { BottomActionBar, type HeaderContent } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';

interface PageProps extends HeaderContent {
  /** Stands in a bar at the bottom. */
  footer?: ReactNode;
  /** Another one starts at the top again, with the header shown. */
  scrollKey?: string | number;
  children: ReactNode;
}

/** Cards that scroll between the header and a bar of buttons. */
export const Page = ({ footer, scrollKey, children, ...header }: PageProps) => (
  <FloatingScreen key={scrollKey} {...header}>
    {({ scrollProps: { onScroll, scrollEventThrottle }, contentInset }) => (
      <>
        <ScrollView
          onScroll={onScroll}
          scrollEventThrottle={scrollEventThrottle}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[cardStyles.page, contentInset]}
        >
          {children}
        </ScrollView>
        {footer && <BottomActionBar>{footer}</BottomActionBar>}
      </>
    )}
  </FloatingScreen>
);

/**
 * `data` and `renderItem` are taken out because `CardList` fills them from `rows` and `card`. It
 * spreads the remaining props first, so its own head and footer settings win over any passed
 * along.
 */
interface CardListProps<Row> extends Omit<ReadListProps<Row>, 'data' | 'renderItem'> {
  /**
   * With no rows, `foot` is hidden too, so no total stands under an empty list.
   */
  rows: Row[];
  card: (row: Row) => ReactElement;
  /** What the rows come to. */
  foot?: string;
  /** Keeps the last row clear of an `AddButton`. */
  underButton?: boolean;
}

/** A list of purchasing's cards, which have no margins of their own. */
export const CardList = <Row extends { id: string }>({
  rows,
  card,
  head,
  foot,
  underButton,
  ...list
}: CardListProps<Row>) => (
  <ReadList
    {...list}
    data={rows}
    renderItem={({ item }) => <View style={styles.listed}>{card(item)}</View>}
    head={<View style={[cardStyles.stack, styles.listed]}>{head}</View>}
    ListFooterComponent={foot && rows.length ? <Text style={styles.foot}>{foot}</Text> : null}
    ListFooterComponentStyle={underButton ? styles.underButton : undefined}
  />
);

export interface DotFilter {
  key: string;
  label: string;
  dot: string;
}

interface DotMenuProps<Filter> extends MenuPlace {
  filters: readonly Filter[];
  selected: Filter;
  onSelect: (filter: Filter) => void;
}

/**
 * `OptionMenu` reports a key, so the filter is looked up again and the caller gets the whole
 * object. Keys must differ: of two alike, the first is found. A key that matches none hands back
 * the current selection.
 */
export const DotMenu = <Filter extends DotFilter>({
  filters,
  selected,
  onSelect,
  ...menu
}: DotMenuProps<Filter>) => (
  <OptionMenu
    {...menu}
    options={filters.map(({ key, label, dot }) => ({ key, label, icon: <Dot color={dot} size={10} /> }))}
    selected={selected.key}
    onSelect={(key) => onSelect(filters.find((filter) => filter.key === key) ?? selected)}
  />
);

/**
 * `listed` pads the head as well as the cards, and its 12 at the bottom is the gap between one
 * card and the next.
 */
const styles = StyleSheet.create({
  listed: { paddingHorizontal: 16, paddingBottom: 12 },
  underButton: { paddingBottom: 72 },
  foot: { paddingVertical: 8, fontSize: 13, textAlign: 'center', color: onGround.hint },
});
