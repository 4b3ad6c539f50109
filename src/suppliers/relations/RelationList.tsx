/*
 * Shared by the tabs that list what belongs to a supplier: a hook reads the rows, and a component
 * shows them. A tab passes the result of useRelation whole to RelationList, which shows the state
 * of the read until there are rows, then a card for each or a notice when there are none. In view
 * mode the add button and the hint are left out.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactElement } from 'react';
import { FlatList } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import type { IconName } from '@/ui/iconName';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { type Read, useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { RELATIONS } from './relationChanges';

export interface RelationTabProps {
  supplierId: string;
  /** The tab only shows. */
  isViewMode: boolean;
  /** Under the last row, so that it scrolls clear of the screen's foot. */
  paddingBottom: number;
}

/**
 * The name travels with the read, so the log and the message on screen speak of the same thing.
 */
type RelationRead<Row> = Read<Row[]> & { what: string };

export function useRelation<Row>(
  what: string,
  supplierId: string,
  fetchRows: (supplierId: string) => Promise<Row[]>,
): RelationRead<Row> {
  // The key begins with RELATIONS, which is also what readAgain gets after a change; under another
  // prefix the tab would miss that. The name and the supplier keep the lists apart from each
  // other.
  const read = useRead({
    question: [...RELATIONS, what, supplierId],
    // Passes the supplier alone, so fetchSupplierProducts gets no page and reads all links.
    read: () => fetchRows(supplierId),
    logAs: `Failed to load ${what}:`,
  });
  return { ...read, what };
}

interface RelationListProps<Row> extends Omit<RelationTabProps, 'supplierId'> {
  rows: RelationRead<Row>;
  add: { title: string; icon?: IconName; onPress: () => void };
  /** The hint is for those who can add. */
  empty: { icon: IconName; title: string; hint: string };
  /**
   * FlatList gets no keyExtractor and falls back on the row's id, which is why each row must have
   * one.
   */
  card: (row: Row) => ReactElement;
}

/** The body of a tab: the button that adds, and a card for each row. */
export function RelationList<Row extends { id: string }>({
  rows,
  isViewMode,
  paddingBottom,
  add,
  empty,
  card,
}: RelationListProps<Row>) {
  // Past this line there are rows, perhaps old ones: a read can be ready and still carry an error.
  // The header then appears in view mode too, to say that the list is out of date.
  if (rows.status !== 'ready') return <NotReady read={rows} failedTitle={`Failed to load ${rows.what}`} />;
  return (
    <FlatList
      contentContainerStyle={[cardStyles.page, { paddingBottom }]}
      data={rows.data}
      renderItem={({ item }) => card(item)}
      ListHeaderComponentStyle={cardStyles.stack}
      ListHeaderComponent={
        !isViewMode || rows.error ? (
          <>
            <OutOfDate read={rows} flush />
            {!isViewMode && (
              <Button
                title={add.title}
                icon={<Ionicons name={add.icon ?? 'add'} size={20} color={theme.colors.text.inverse} />}
                onPress={add.onPress}
              />
            )}
          </>
        ) : null
      }
      ListEmptyComponent={
        <Notice icon={empty.icon} title={empty.title} message={isViewMode ? undefined : empty.hint} />
      }
    />
  );
}
