import { useState } from 'react';
import { whyFailed } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { useSheet } from '@/ui/asking/useSheet';
import { Segments } from '@/ui/fields/Segments';
import { Loading } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { MessageCard, NOT_LOADING } from '../cards';
import { ListShell } from '../form/ListShell';
import { formatFollowupWhen } from '../overview/formats';
import type { FollowupRecord, FollowupStatus } from '../records';
import { CompleteSheet } from './CompleteSheet';
import { FollowupCard } from './FollowupCard';
import { fetchFollowupsByStatus } from './followups';

const TABS = [
  { value: 'pending', label: 'Pending' },
  { value: 'completed', label: 'Completed' },
] as const;

const NONE = {
  pending: { title: 'Nothing pending', message: `Nothing is scheduled and waiting. ${NOT_LOADING}` },
  completed: { title: 'Nothing completed yet', message: 'Completed follow-ups will collect here.' },
};

function countsOf(rows: FollowupRecord[], tab: FollowupStatus): string {
  const late = rows.filter(
    (row) => tab === 'pending' && formatFollowupWhen(row.scheduled_date).overdue,
  ).length;
  return `${rows.length} ${tab}${late ? ` · ${late} overdue` : ''}`;
}

export function FollowupsScreen() {
  const { companyId = '' } = useAuth();
  const [tab, setTab] = useState<FollowupStatus>('pending');
  const [sheet, openSheet] = useSheet<FollowupRecord>();
  const followups = useRead({
    question: ['crm', 'followups', companyId, tab],
    read: () => fetchFollowupsByStatus(companyId, tab),
    enabled: !!companyId,
    staleTime: 30_000,
    retries: 2,
  });
  const { data: rows, error } = followups;

  return (
    <ListShell
      title="Follow-ups"
      subtitle={rows ? countsOf(rows, tab) : error ? 'Counts unavailable' : 'Loading…'}
      read={followups}
      rows={rows}
      card={(row) => <FollowupCard followup={row} onComplete={() => openSheet(row)} />}
    >
      <Segments options={TABS} selected={tab} onSelect={setTab} />
      {followups.status === 'loading' && !!companyId && <Loading />}
      {!!error && (
        <MessageCard
          title="Could not load follow-ups"
          message={whyFailed(error, 'This is a connection problem, not an empty list. Pull to refresh.')}
          onRetry={followups.retry}
        />
      )}
      {rows?.length === 0 && !error && <MessageCard {...NONE[tab]} />}
      {sheet && <CompleteSheet key={sheet.id} followup={sheet.subject} onClose={sheet.close} />}
    </ListShell>
  );
}
