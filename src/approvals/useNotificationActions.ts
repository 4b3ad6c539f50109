/*
 * Carries out what a user can do with one notice: approve, reject, view its record, start a
 * session or archive it. `run` takes the type of the action, passes it to `decide`, `viewRecord`
 * or the navigator, and reports what they throw. A notice that stands for a workflow approval is
 * not decided here, as `decide` opens the approval's own screen for it; the rest are decided as
 * invoices.
 */
import { useEffect, useState } from 'react';
import { useAccess } from '@/app/access';
import { messageOf } from '@/app/failures';
import { useAppNavigation } from '@/app/navigation';
import { useAuth } from '@/app/useAuth';
import { useLeaveScreen } from '@/app/useLeaveScreen';
import { useSingleRun } from '@/app/useSingleRun';
import { showAlert } from '@/ui/alerts';
import { approveInvoice, rejectInvoice } from './inboxActions';
import type { InboxItem } from './inboxRecords';
import { archiveInboxItem, markItemAsRead } from './inboxStatus';

const RECORD_SCREENS = {
  sales_order: 'Orders',
  customer: 'Customers',
  delivery: 'Deliveries',
  sales_session: 'SalesBucket',
} as const;

const isRecordScreen = (entityType: string): entityType is keyof typeof RECORD_SCREENS =>
  entityType in RECORD_SCREENS;

/** The approval that a notice asks for, which is decided on its own screen. */
function approvalOf(item: InboxItem) {
  // The item's own ids come first and bring the step along. A context of type `approval_workflow`
  // gives the request's id alone.
  if (item.isWorkflowApproval && item.instanceId) return { instanceId: item.instanceId, stepId: item.stepId };
  const { entityType, entityId } = item.context ?? {};
  return entityType === 'approval_workflow' && entityId ? { instanceId: entityId } : null;
}

/** What can be done with one notice. Opening it marks it read. */
export function useNotificationActions(item: InboxItem | undefined) {
  const { user, companyId } = useAuth();
  const { canView } = useAccess();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  // The item sets this on the first render only. After that, only `archive` changes it.
  const [archived, setArchived] = useState(item?.isArchived ?? false);
  // The effect depends on this id and not on the item, so a new object for the same unread notice
  // does not mark it again. Null, for no item or a read one, sends nothing.
  const unreadId = item && !item.isRead ? item.id : null;
  useEffect(() => {
    if (unreadId) void markItemAsRead(unreadId);
  }, [unreadId]);

  function viewRecord() {
    const { entityType = '', entityNumber = '' } = item?.context ?? {};
    if (entityType === 'invoice') return showAlert('Navigate', `View Invoice ${entityNumber}`);
    if (!isRecordScreen(entityType)) return showAlert('Info', 'Detail view coming soon');
    const screen = RECORD_SCREENS[entityType];
    if (!canView(screen)) return showAlert('Info', 'Your role cannot open this screen.');
    // Only the screen's name is passed on, not the id of the record.
    navigation.navigate(screen);
  }

  async function decide(action: 'approve' | 'reject') {
    if (!item || !user || !companyId) return;
    const approval = approvalOf(item);
    if (approval) return navigation.navigate('ApprovalDetail', approval);
    const record = { invoiceId: item.context?.entityId ?? '', userId: user.id, companyId };
    // The conditional evaluates one branch, so just one of the two requests is sent. Its answer
    // comes back together with the words for success and failure.
    const [done, failed, answer] =
      action === 'approve'
        ? ['Approved', 'Approval failed', await approveInvoice(record)]
        : [
            'Rejected',
            'Rejection failed',
            await rejectInvoice({ ...record, reason: 'Rejected from notification detail' }),
          ];
    // After a refusal the user stays on the screen and can try again.
    if (!answer.success) return showAlert('Error', answer.message || failed);
    showAlert(done, answer.message || `${done} successfully`);
    leave();
  }

  const [run, busy] = useSingleRun(async (type: string) => {
    if (!user || !companyId) return;
    try {
      // The `await` matters: without it, a failure inside `decide` would get past the `catch`
      // below.
      if (type === 'approve' || type === 'reject') await decide(type);
      else if (type === 'view') viewRecord();
      else if (type === 'start_session') navigation.navigate('SalesBucket');
      else showAlert('Info', `Action "${type}" will be available soon`);
    } catch (error) {
      console.error('Action error:', error);
      showAlert('Error', messageOf(error, 'Action failed'));
    }
  });

  const [archive] = useSingleRun(async () => {
    if (!item) return;
    if (!(await archiveInboxItem(item.id))) return showAlert('Error', 'Failed to archive');
    setArchived(true);
    // Leaving waits for OK here, while an invoice decision leaves at once.
    showAlert('Archived', 'Notification has been archived', [{ text: 'OK', onPress: leave }]);
  });

  return { archived, busy, run, viewRecord, archive, leave };
}
