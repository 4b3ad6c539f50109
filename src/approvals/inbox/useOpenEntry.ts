import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { operationsRoutes } from '@/operations/routes';
import type { InboxItem } from './inboxRecords';

/** Opens what lies behind a line of the inbox. */
export function useOpenEntry(items: InboxItem[], work: WorkItem[]) {
  const navigation = useAppNavigation();
  const approvalAt = (step: string) => items.find(({ stepId }) => stepId === step);

  function openWork(item: WorkItem) {
    const approval = approvalAt(item.source_id);
    // Without a screen for work items an approval still has its own.
    if (!operationsRoutes.OperationDetail.screen && approval?.instanceId)
      navigation.navigate('ApprovalDetail', { instanceId: approval.instanceId, stepId: item.source_id });
    else navigation.navigate('OperationDetail', { item });
  }

  function openItem(item: InboxItem) {
    const { instanceId, stepId, isWorkflowApproval } = item;
    if (!isWorkflowApproval || !instanceId) return navigation.navigate('NotificationDetail', { item });
    const known = work.find(({ source, source_id }) => source === 'approval' && source_id === stepId);
    if (known) openWork(known);
    else navigation.navigate('ApprovalDetail', { instanceId, stepId });
  }

  return { openWork, openItem };
}
