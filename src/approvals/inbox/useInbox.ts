import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { fetchMyMission } from '@/app/assistant/assistant';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { useRefreshOnReturn } from '@/ui/list/usePagedList';
import { loadInbox } from './inboxLoad';
import type { InboxItem } from './inboxRecords';
import { countsOf, groupInbox, type InboxTab, sectionsOf } from './inboxSections';
import { markAllAsRead, markItemAsRead } from './inboxStatus';

const MISSION = ['me', 'mission'];
const NOTHING: InboxItem[] = [];

/** The inbox with its tabs. A load that fails leaves the entries of the one before. */
export function useInbox() {
  const { user, companyId } = useAuth();
  const cache = useQueryClient();
  const [tab, setTab] = useState<InboxTab>('all');
  const [refreshing, setRefreshing] = useState(false);

  const key = ['inbox', companyId, user?.id];
  const inbox = useQuery({
    queryKey: key,
    queryFn: () => loadInbox(companyId ?? '', user?.id ?? ''),
    enabled: !!companyId && !!user,
    retry: false,
    networkMode: 'always',
  });
  const mission = useQuery({
    queryKey: MISSION,
    queryFn: fetchMyMission,
    staleTime: 60_000,
    networkMode: 'always',
  });

  // Of two loads that overlap the later one counts.
  const reload = async () => {
    await inbox.refetch();
  };
  const reloadAll = async () => {
    await Promise.all([reload(), cache.invalidateQueries({ queryKey: MISSION })]);
  };
  const refresh = async () => {
    setRefreshing(true);
    await reloadAll();
    setRefreshing(false);
  };
  useRefreshOnReturn({ refresh: reload });
  useNoticeArrival(reloadAll);

  const items = inbox.data ?? NOTHING;
  const groups = useMemo(() => groupInbox(items, mission.data), [items, mission.data]);
  const failed = inbox.isError;
  const sections = sectionsOf(tab, groups, {
    items,
    failed,
    mission: mission.data,
    missionLoading: mission.isPending,
    missionFailed: mission.isError,
  });

  const change = (update: (item: InboxItem) => InboxItem) =>
    cache.setQueryData<InboxItem[]>(key, (before) => before?.map(update));

  return {
    loading: inbox.isPending && !failed,
    failed,
    items,
    mission: mission.data,
    sections,
    counts: countsOf(groups),
    tab,
    setTab,
    refreshing,
    refresh,
    reloadAll,
    markRead: (id: string) => {
      void markItemAsRead(id);
      change((item) => (item.id === id ? { ...item, isRead: true } : item));
    },
    markAllRead: async () => {
      if ((await markAllAsRead()) > 0)
        change((item) => (item.isWorkflowApproval ? item : { ...item, isRead: true }));
    },
  };
}
