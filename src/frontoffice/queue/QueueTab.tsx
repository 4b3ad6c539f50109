/*
 * Shows the queue as a paged list, with the tab row and, if a day is chosen, a tag for it above
 * the rows. The filter and the list both come from the parent's `queue`, so the tag and the rows
 * follow the same state.
 */
import { View } from 'react-native';
import { PagedList } from '@/ui/list/PagedList';
import { Notice } from '@/ui/notices/Notice';
import { common } from '../commonStyles';
import type { TabProps } from '../desk/tabProps';
import { FilterTag } from '../FilterTag';
import { dateText } from '../sessions/wording';
import { QueueRow } from './QueueRow';
import { QUEUE_STATUSES } from './queueFilter';
import type { Queue } from './useQueue';

interface QueueTabProps extends TabProps {
  queue: Queue;
  onCalendar: () => void;
  /**
   * Takes the place of the list's own refresh, so the parent decides what else is read again.
   */
  onRefresh: () => Promise<void>;
}

export function QueueTab({
  frame,
  tabRow,
  queue: { list, filter, narrow },
  onCalendar,
  onRefresh,
}: QueueTabProps) {
  // The empty notice follows the chosen status: 'pending' gives "No pending sessions".
  const { icon, none } = QUEUE_STATUSES[filter.status];
  return (
    <PagedList
      {...frame.scrollProps}
      contentContainerStyle={frame.contentInset}
      list={{ ...list, refresh: onRefresh }}
      renderItem={({ item }) => <QueueRow session={item} />}
      failedTitle="Couldn't load sessions"
      empty={<Notice icon={icon} title={none} />}
      ListHeaderComponent={
        <View style={common.head}>
          {tabRow}
          {filter.day && (
            <FilterTag
              icon="calendar-outline"
              text={dateText(filter.day)}
              onPress={onCalendar}
              clearLabel="Clear day"
              onClear={() => narrow({ day: null })}
            />
          )}
        </View>
      }
    />
  );
}
