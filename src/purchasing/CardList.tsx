import type { ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { onGround } from '@/ui/ink';
import { ReadList, type ReadListProps } from '@/ui/list/ReadList';

interface CardListProps<Row> extends Omit<ReadListProps<Row>, 'data' | 'renderItem'> {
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

const styles = StyleSheet.create({
  listed: { paddingHorizontal: 16, paddingBottom: 12 },
  underButton: { paddingBottom: 72 },
  foot: { paddingVertical: 8, fontSize: 13, textAlign: 'center', color: onGround.hint },
});
