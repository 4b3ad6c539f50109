/*
 * Shows the user's tasks as cards that can be filtered by status. The hook supplies the read and
 * the menu of moves; the screen drops cancelled tasks, counts the rest and keeps just the chosen
 * filter as state. Once the read is ready the list appears, with pills, totals and the out-of-date
 * note scrolling along as its header; before that, the same frame holds the loading or failure
 * view.
 */
import { useMemo, useState } from 'react';
import { FlatList, RefreshControl, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { countTasks } from '../tasks/tasks';
import { TaskCard } from './TaskCard';
import { TaskFilters, TaskSummary } from './TaskFilters';
import { FILTER_LOOKS, type TaskFilter } from './taskLook';
import { useMyTasks } from './useMyTasks';

export function TasksScreen() {
  const leave = useLeaveScreen();
  const { tasks, offerMoves } = useMyTasks(useRouteParams('Tasks')?.taskId);
  const [filter, setFilter] = useState<TaskFilter>('all');
  // Cancelled tasks go before anything is counted, so they appear in no total. The memo keeps the
  // same array until the data changes, and a list that has not been read counts as empty.
  const listed = useMemo(
    () => tasks.data?.filter(({ status }) => status !== 'cancelled') ?? [],
    [tasks.data],
  );
  // The total comes from the list's length, not from adding up the statuses. A task whose status
  // has no pill of its own is therefore still counted and listed under All.
  const counts = { ...countTasks(listed), all: listed.length };
  const refresh = () => void tasks.refresh();

  const ready = tasks.status === 'ready';
  // Used as the subtitle only while the list is not ready; anything but a failure reads as
  // loading.
  const waiting = tasks.status === 'failed' ? 'Could not load' : 'Loading…';
  // The subtitle counts To Do and In Progress together as active: 2 and 1, with 4 done, give "3
  // active • 4 completed".
  return (
    <FloatingScreen
      title="My Tasks"
      subtitle={ready ? `${counts.todo + counts.in_progress} active • ${counts.done} completed` : waiting}
      onBack={leave}
      actions={
        ready && <FloatingHeaderAction icon="refresh-outline" label="Refresh tasks" onPress={refresh} />
      }
    >
      {({ scrollProps, contentInset }) =>
        ready ? (
          <FlatList
            {...scrollProps}
            data={filter === 'all' ? listed : listed.filter(({ status }) => status === filter)}
            renderItem={({ item }) => <TaskCard task={item} onPress={() => offerMoves(item)} />}
            contentContainerStyle={contentInset}
            refreshControl={
              <RefreshControl
                refreshing={tasks.refreshing}
                onRefresh={refresh}
                progressViewOffset={scrollProps.progressViewOffset}
              />
            }
            ListHeaderComponent={
              <View>
                <TaskFilters counts={counts} selected={filter} onSelect={setFilter} />
                <TaskSummary counts={counts} />
                <OutOfDate read={tasks} />
              </View>
            }
            ListEmptyComponent={
              <Notice
                icon="checkbox-outline"
                title="No Tasks"
                message={
                  filter === 'all' ? 'You have no assigned tasks' : `No ${FILTER_LOOKS[filter].label} tasks`
                }
              />
            }
          />
        ) : (
          <NotReady read={tasks} loading="Loading tasks..." failedTitle="Could not load your tasks" />
        )
      }
    </FloatingScreen>
  );
}
