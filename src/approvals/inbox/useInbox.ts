/*
 * Joins two reads, the inbox entries and the assistant's work queue, into the state of the inbox
 * screen. Both flow through `groupInbox`, whose groups give the tab counts and the sections of the
 * chosen tab. Marking as read goes to the backend and is also applied to the held entries, so the
 * list changes without a reload.
 */
import { useMemo, useState } from 'react';
import { MISSION, useMission } from '@/app/assistant/useMission';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { loadInbox } from './inboxLoad';
import type { InboxItem } from './inboxRecords';
import { countsOf, groupInbox, type InboxTab, sectionsOf } from './inboxSections';
import { markAllAsRead, markItemAsRead } from './inboxStatus';

/**
 * One shared array, so the memo below does not regroup on each render while there is no data.
 */
const NOTHING: InboxItem[] = [];

/** The entries of the inbox and its tabs. After a failed load the earlier entries stay. */
export function useInbox() {
  const { user, companyId } = useAuth();
  const [tab, setTab] = useState<InboxTab>('all');

  const inbox = useRead({
    question: ['inbox', companyId],
    read: () => loadInbox(companyId ?? '', user?.id ?? ''),
    enabled: !!companyId && !!user,
  });
  const mission = useMission();

  // Runs when a notice arrives and reloads the entries quietly, unlike `refresh`.
  const reloadAll = async () => {
    await Promise.all([inbox.refresh({ quiet: true }), readAgain(MISSION)]);
  };
  const refresh = async () => {
    await Promise.all([inbox.refresh(), mission.refresh()]);
  };
  useNoticeArrival(reloadAll);

  const items = inbox.data ?? NOTHING;
  const groups = useMemo(() => groupInbox(items, mission.data), [items, mission.data]);
  const { failed, error } = inbox;
  const sections = sectionsOf(tab, groups, {
    items,
    failed,
    error,
    mission: mission.data,
    missionLoading: mission.status === 'loading',
    missionFailed: mission.failed,
  });

  const change = (update: (item: InboxItem) => InboxItem) => inbox.change((before) => before.map(update));

  return {
    loading: inbox.status === 'loading' && !failed,
    failed,
    error,
    items,
    mission: mission.data,
    sections,
    counts: countsOf(groups),
    tab,
    setTab,
    refreshing: inbox.refreshing || mission.refreshing,
    refresh,
    reloadAll,
    // The row changes at once, without waiting for the answer. `markItemAsRead` catches its own
    // failures, so the dropped promise cannot reject.
    markRead: (id: string) => {
      void markItemAsRead(id);
      change((item) => (item.id === id ? { ...item, isRead: true } : item));
    },
    // Waits for the count, as 0 stands for a failure as well as for nothing unread. Workflow
    // approvals keep their state.
    markAllRead: async () => {
      if ((await markAllAsRead()) > 0)
        change((item) => (item.isWorkflowApproval ? item : { ...item, isRead: true }));
    },
  };
}
