/*
 * Puts together the work screen: the header with search, filter and mode switch, and beneath it
 * either the queue or the employee's tools. The search text and the initial filter flow into the
 * queue hook, whose result feeds the list, the filter menu and the subtitle. Work and tools have
 * separate reads: pulling down on the tools refreshes access alone, while reloading the queue also
 * retries access if that had failed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { MyToolsSection } from '../tools/MyToolsSection';
import { usePendingCounts } from '../tools/pendingCounts';
import { useAccessRefresh } from '../tools/useAccessRefresh';
import { FilterMenu } from './FilterMenu';
import { type Mode, ModeBump } from './ModeBump';
import { missionLine } from './queueRows';
import { useWorkQueue } from './useWorkQueue';
import { WorkList } from './WorkList';

interface WorkQueueViewProps {
  title?: string;
  showBack?: boolean;
  /**
   * Besides seeding the queue's filter, a value here turns off the mode switch and keeps the view
   * on work.
   */
  initialFilter?: string;
  withTools?: boolean;
}

/** The view that the user last chose, "work" or "tools". Kept until the app ends. */
let lastMode: Mode = 'work';

/** What the employee should do next and, on the Operations tab, every screen that they can work in. */
export function WorkQueueView({ title, showBack, initialFilter, withTools }: WorkQueueViewProps) {
  const leave = useLeaveScreen();
  const search = useHeaderSearch('Search title or reason');
  const queue = useWorkQueue(initialFilter, search.text);
  const { data: mission, failed } = queue.mission;
  // The mission is undefined until it loads, so the capability groups may be missing at first.
  const counts = usePendingCounts(mission?.capability_groups);
  const access = useAccessRefresh();
  const [menuOpen, setMenuOpen] = useState(false);
  // Starts from the module's variable, so a view that is mounted anew opens in the mode chosen
  // last.
  const [mode, setMode] = useState(lastMode);

  const hasModes = !!withTools && !initialFilter;
  // The remembered mode counts only where the switch exists. A view without modes shows work even
  // if "tools" was chosen elsewhere.
  const inTools = hasModes && mode === 'tools';
  // Both writes are needed: the variable outlives this view but causes no redraw, and the state
  // redraws but is lost on unmounting.
  const toggleMode = () => {
    lastMode = inTools ? 'work' : 'tools';
    setMode(lastMode);
  };
  const reload = () => {
    queue.mission.retry();
    if (access.error) access.refresh();
  };
  // Built once and used in two places: as the tools page, and beneath the message when the queue
  // is empty.
  const tools = <MyToolsSection counts={counts} onRetry={access.refresh} />;
  // Data is checked before failure, so after a failed refresh the line still sums up the mission
  // that was loaded last.
  const workLine = mission ? missionLine(mission) : failed ? 'Could not load' : 'Loading…';

  // While the search field is open it is passed as the header's replacement, with its own back
  // button if the view has one. Search and filter are offered only in the work view, and the
  // switch glows once the mission counts at least one piece of work.
  return (
    <FloatingScreen
      title={title || 'Work'}
      subtitle={inTools ? 'Where you can work' : workLine}
      onBack={showBack ? leave : undefined}
      replace={
        search.field && (
          <View style={styles.searchBar}>
            {showBack && (
              <Pressable accessibilityRole="button" accessibilityLabel="Go back" hitSlop={10} onPress={leave}>
                <Ionicons name="chevron-back" size={24} color="#FFFFFF" />
              </Pressable>
            )}
            <View style={styles.field}>{search.field}</View>
          </View>
        )
      }
      actions={
        <>
          {!inTools && !search.field && (
            <FloatingHeaderAction icon="search-outline" label="Search your work" onPress={search.open} />
          )}
          {!inTools && (
            <FloatingHeaderAction
              icon="funnel-outline"
              label="Filter your work"
              badge={queue.filter !== 'all'}
              onPress={() => setMenuOpen(true)}
            />
          )}
          {hasModes && !search.field && (
            <ModeBump mode={mode} hasWork={(mission?.counts.work ?? 0) > 0} onToggle={toggleMode} />
          )}
        </>
      }
    >
      {(frame) =>
        inTools ? (
          <ScrollView
            {...frame.scrollProps}
            contentContainerStyle={[styles.page, frame.contentInset]}
            refreshControl={
              <RefreshControl
                refreshing={access.loading}
                onRefresh={access.refresh}
                progressViewOffset={frame.scrollProps.progressViewOffset}
              />
            }
          >
            {tools}
          </ScrollView>
        ) : (
          <>
            <WorkList frame={frame} queue={queue} tools={tools} onReload={reload} />
            <FilterMenu
              visible={menuOpen}
              top={frame.contentInset.paddingTop}
              queue={queue}
              onClose={() => setMenuOpen(false)}
            />
          </>
        )
      }
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  searchBar: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  field: { flex: 1 },
  page: { paddingHorizontal: 16 },
});
