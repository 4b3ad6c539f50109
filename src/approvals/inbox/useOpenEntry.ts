/*
 * Chooses the screen for a pressed line: work items open as operations, workflow approvals as the
 * matching work item or by their ids, and other entries as notifications.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { InboxItem } from './inboxRecords';

/** Opens what lies behind a line of the inbox. */
export function useOpenEntry(work: WorkItem[]) {
  const navigation = useAppNavigation();
  const openWork = (item: WorkItem) => navigation.navigate('OperationDetail', { item });

  function openItem(item: InboxItem) {
    const { instanceId, stepId, isWorkflowApproval } = item;
    if (!isWorkflowApproval || !instanceId) return navigation.navigate('NotificationDetail', { item });
    // The queue's item is preferred, so an approval opens the same screen from either kind of row.
    const known = work.find(({ source, source_id }) => source === 'approval' && source_id === stepId);
    if (known) openWork(known);
    else navigation.navigate('ApprovalDetail', { instanceId, stepId });
  }

  return { openWork, openItem };
}
