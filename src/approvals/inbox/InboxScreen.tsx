import { useRef } from 'react';
import { type ScrollView, SectionList } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { FilterChips } from '@/ui/list/FilterChips';
import { Loading } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { SectionFoot, SectionHead, StaleBanner } from './InboxSectionParts';
import type { InboxItem } from './inboxRecords';
import type { InboxRow, InboxSection, InboxTab } from './inboxSections';
import { MissionApprovalRow } from './MissionApprovalRow';
import { NotificationRow } from './NotificationRow';
import { useInbox } from './useInbox';
import { useInlineDecisions } from './useInlineDecisions';
import { useOpenEntry } from './useOpenEntry';

const TABS: readonly { key: InboxTab; label: string }[] = [
  { key: 'all', label: 'All' },
  { key: 'approval', label: 'Approvals' },
  { key: 'message', label: 'Messages' },
  { key: 'system', label: 'System' },
];

/** Everything that waits for the employee: approvals first, then notices. */
export function InboxScreen() {
  const inbox = useInbox();
  const { running, errors, ask } = useInlineDecisions(inbox.items, inbox.reloadAll);
  const { openWork, openItem } = useOpenEntry(inbox.mission?.work_items ?? []);
  const leave = useLeaveScreen();
  const tabs = useRef<ScrollView>(null);

  const open = (item: InboxItem) => {
    openItem(item);
    if (!item.isRead) inbox.markRead(item.id);
  };
  const renderRow = ({ mission, item }: InboxRow) =>
    mission ? (
      <MissionApprovalRow
        item={mission}
        running={running[mission.source_id] ?? null}
        error={errors[mission.source_id]}
        onOpen={openWork}
        onDecide={ask}
      />
    ) : (
      <NotificationRow item={item} onPress={open} />
    );

  const header = { title: 'Inbox', subtitle: 'Messages & Notifications', onBack: leave, tabScreen: true };
  if (inbox.loading)
    return (
      <NoticeScreen {...header}>
        <Loading label="Loading inbox…" />
      </NoticeScreen>
    );
  return (
    <FloatingScreen
      {...header}
      actions={
        <>
          <FloatingHeaderAction icon="checkmark-done" label="Mark all as read" onPress={inbox.markAllRead} />
          <FloatingHeaderAction
            icon="options-outline"
            label="Filters"
            onPress={() => tabs.current?.scrollTo({ x: 0, animated: true })}
          />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <SectionList<InboxRow, InboxSection>
          {...scrollProps}
          contentContainerStyle={contentInset}
          sections={inbox.sections}
          keyExtractor={({ key }) => key}
          stickySectionHeadersEnabled={false}
          windowSize={7}
          refreshing={inbox.refreshing}
          onRefresh={inbox.refresh}
          ListHeaderComponent={
            <>
              <FilterChips
                strip={tabs}
                chips={TABS.map((tab) => ({ ...tab, count: inbox.counts[tab.key] }))}
                selected={inbox.tab}
                onSelect={inbox.setTab}
              />
              {inbox.failed && <StaleBanner error={inbox.error} onRetry={inbox.refresh} />}
            </>
          }
          renderSectionHeader={({ section }) => (
            <SectionHead section={section} onViewAll={inbox.tab === 'all' ? inbox.setTab : undefined} />
          )}
          renderSectionFooter={({ section }) => <SectionFoot section={section} />}
          renderItem={({ item }) => renderRow(item)}
        />
      )}
    </FloatingScreen>
  );
}
