/*
 * Lists the approval steps that wait for the signed-in user and opens the request behind the one
 * pressed. The rows come through `usePagedList`, and the source chips filter the loaded rows
 * without asking the backend again. The list is also refreshed when a notice arrives. A failed
 * load is handed to the list as ready, so that `NothingWaits` can tell by the error whether
 * nothing waits or nothing could be read.
 */
import { useState } from 'react';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { FilterChips } from '@/ui/list/FilterChips';
import { PagedList } from '@/ui/list/PagedList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { counted } from '@/ui/words';
import { ApprovalCard } from './ApprovalCard';
import { getMyWorkflowApprovals, type WorkflowApprovalItem } from './approvalQueue';
import { APPROVAL_SOURCE_FILTERS } from './sourceFilters';

/** Every approval step that waits for the signed-in user. */
export function ApprovalsScreen() {
  const { user, companyId } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [source, setSource] = useState('all');
  // `question` names what the answer depends on, the company and the user. An answer of at most
  // 100 rows can't fill a page of 101, so it never looks like a full page with more to follow.
  const list = usePagedList({
    question: [companyId, user?.id],
    // At most 100 wait, and they come in one answer.
    pageSize: 101,
    // Without a company or a user the answer is an empty list, not an error. A failed read throws
    // in `getMyWorkflowApprovals`, and that is how the list gets its error.
    load: async () => (companyId && user ? getMyWorkflowApprovals(companyId, user.id) : []),
  });
  useRefreshOnReturn(list);
  useNoticeArrival(() => list.refresh({ quiet: true }));

  // Serves both the rows shown and the count on each chip. The counts are taken from all loaded
  // rows, so they don't change with the chosen source. A row whose type has no chip is found under
  // 'all' alone.
  const ofSource = (key: string) =>
    key === 'all' ? list.rows : list.rows.filter(({ sourceType }) => sourceType === key);
  // Ignores the chosen source: with 7 rows loaded, 2 of them expenses, the subtitle still counts 7
  // when the expenses are picked.
  const waiting = list.rows.length;
  const open = ({ instanceId, stepId }: WorkflowApprovalItem) =>
    navigation.navigate('ApprovalDetail', { instanceId, stepId });

  // The subtitle goes by the real status, so a failed load doesn't claim that 0 items wait. In the
  // `list` prop the spread must come first, or it would overwrite the filtered rows and the
  // changed status.
  return (
    <FloatingScreen
      title="Pending Approvals"
      subtitle={list.status !== 'ready' ? ' ' : `${counted(waiting, 'item')} waiting`}
      onBack={leave}
    >
      {({ scrollProps, contentInset }) => (
        <PagedList
          {...scrollProps}
          contentContainerStyle={contentInset}
          list={{
            ...list,
            rows: ofSource(source),
            status: list.status === 'failed' ? 'ready' : list.status,
          }}
          ListHeaderComponent={
            <FilterChips
              chips={APPROVAL_SOURCE_FILTERS.map((chip) => ({ ...chip, count: ofSource(chip.key).length }))}
              selected={source}
              onSelect={setSource}
            />
          }
          loading={<Loading label="Loading approvals..." />}
          empty={<NothingWaits error={list.error} onRetry={list.retry} />}
          renderItem={({ item }) => <ApprovalCard item={item} onPress={open} />}
        />
      )}
    </FloatingScreen>
  );
}

function NothingWaits({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  if (!error)
    return (
      <Notice
        icon="checkmark-circle-outline"
        title="All Caught Up!"
        message="No pending approvals at the moment"
      />
    );
  // A missing network gets fixed advice; any other error goes through `messageOf`, with a general
  // text to fall back on.
  return (
    <Notice
      icon="feather:wifi-off"
      iconColor="#F87171"
      title="Couldn't Load Approvals"
      message={
        isNoNetwork(error)
          ? 'Check your network and try again.'
          : messageOf(error, 'Failed to load approvals')
      }
      actionLabel="Try Again"
      onAction={onRetry}
    />
  );
}
