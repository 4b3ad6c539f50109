/*
 * Draws the queue as one flat list in which band headings, work items and workflow groups are all
 * rows, already put in order by the queue. Pressing an item opens its detail screen, a long press
 * expands it in place, and pressing a group narrows the queue to that group. The head above and
 * the message for an empty list read the same queue, and every way to retry runs the one onReload.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { Button } from '@/ui/kit';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { CommandListRow } from '../CommandListRow';
import { MessageCard } from '../MessageCard';
import { BandHeading } from './BandHeading';
import { QueueHead } from './QueueHead';
import type { CardPlace, QueueRow } from './queueRows';
import type { WorkQueue } from './useWorkQueue';
import { WorkItemRow } from './WorkItemRow';

interface WorkListProps {
  frame: ScreenFrame;
  queue: WorkQueue;
  /** The employee's screens, shown in place of an empty list. */
  tools: ReactNode;
  onReload: () => void;
}

export function WorkList({ frame, queue, tools, onReload }: WorkListProps) {
  const navigation = useAppNavigation();
  // The key of the expanded row, or null. With a single key, expanding one row closes the other.
  const [expanded, setExpanded] = useState<string | null>(null);
  const open = (item: WorkItem) => navigation.navigate('OperationDetail', { item });

  const list = useRef<FlatList<QueueRow>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter, group or search starts at the top of the list.
  useEffect(() => {
    // The effect watches the group's key rather than the group object, so a new object for the
    // same group does not move the list.
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [queue.filter, queue.group?.key, queue.search]);

  // Bands and items return early, which leaves groups for the code below and lets TypeScript
  // accept row.group there.
  function renderRow(row: QueueRow) {
    if (row.kind === 'band') return <BandHeading band={row.band} overdue={row.overdue} />;
    if (row.kind === 'item')
      return (
        <View style={cornersOf(row)}>
          <WorkItemRow
            item={row.item}
            expanded={row.key === expanded}
            showDivider={!row.last}
            onPress={() => open(row.item)}
            onLongPress={() => setExpanded(row.key === expanded ? null : row.key)}
          />
        </View>
      );
    const { icon, bg, fg, label, count, urgent, anyExecutable } = row.group;
    // A group of 5 with 2 urgent reads "5 pending · 2 urgent", and with none urgent just "5
    // pending". A group in which nothing can be executed is disabled.
    return (
      <View style={cornersOf(row)}>
        <CommandListRow
          icon={icon}
          iconBg={bg}
          iconFg={fg}
          title={label}
          subtitle={`${count} pending${urgent > 0 ? ` · ${urgent} urgent` : ''}`}
          disabled={!anyExecutable}
          showDivider={!row.last}
          onPress={() => queue.selectGroup(row.key)}
        />
      </View>
    );
  }

  return (
    <FlatList
      ref={list}
      {...frame.scrollProps}
      data={queue.rows}
      // A small window, since every letter that is typed into the search draws these rows again.
      windowSize={7}
      renderItem={({ item }) => renderRow(item)}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.list, frame.contentInset]}
      ListHeaderComponent={<QueueHead queue={queue} onOpen={open} onReload={onReload} />}
      ListEmptyComponent={<EmptyQueue queue={queue} tools={tools} onReload={onReload} />}
      refreshControl={
        <RefreshControl
          refreshing={queue.mission.reading}
          onRefresh={onReload}
          progressViewOffset={frame.scrollProps.progressViewOffset}
        />
      }
    />
  );
}

/**
 * Explains why there are no rows; the order of the checks matters. Failure comes first, so that a
 * failed load is not mistaken for an empty queue.
 */
function EmptyQueue({ queue: { mission, search, filter }, tools, onReload }: Omit<WorkListProps, 'frame'>) {
  if (mission.failed)
    return (
      <MessageCard
        tone="failure"
        title="Could not load your work"
        text="This is a load failure, not an empty queue. Pull to retry."
      >
        <Button title="Retry" variant="danger" size="sm" loading={mission.reading} onPress={onReload} />
      </MessageCard>
    );
  // Nothing has loaded or failed yet, so no claim about the queue can be made.
  if (!mission.data) return null;
  // Comes before the filter check: with both a search and a filter set, the message names the
  // search.
  if (search) return <MessageCard title={`No matches for "${search}"`} />;
  if (filter !== 'all') return <MessageCard title="Nothing in this filter" />;
  // Reached only when the mission has loaded with no search and no filter, so the queue really is
  // empty and the tools are offered in its place.
  return (
    <View>
      <MessageCard
        title="Nothing waiting for you"
        text="No work has been routed to your role yet — that is a complete answer, not a loading state. These are the screens you can open."
      />
      {tools}
    </View>
  );
}

/**
 * A card is made of separate list rows, so the first rounds the top and the last the bottom; a
 * lone row gets all four corners. Clipping keeps the row's square background inside the curve, and
 * the last row's margin parts one card from the next.
 */
const cornersOf = ({ first, last }: CardPlace) => [first && styles.first, last && styles.last];

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16 },
  first: { borderTopLeftRadius: 16, borderTopRightRadius: 16, overflow: 'hidden' },
  last: { borderBottomLeftRadius: 16, borderBottomRightRadius: 16, overflow: 'hidden', marginBottom: 12 },
});
