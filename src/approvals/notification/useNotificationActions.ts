/*
 * Holds the behaviour behind the notice screen: marking as read, opening the record, deciding and
 * archiving. A pressed action enters through run, which passes it to decide, viewRecord or open by
 * its type. A decision on an approval moves on to the approval's own screen, while others are sent
 * as invoice decisions from here. The archived flag is local state, since the item from the route
 * params stays as it was.
 */
import { StackActions } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { approveInvoice, rejectInvoice } from '@/approvals/inbox/inboxActions';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { archiveInboxItem, markItemAsRead } from '@/approvals/inbox/inboxStatus';
import { useSession } from '@/sales/sessions/SessionContext';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';

const RECORD_SCREENS: Readonly<Record<string, 'Orders' | 'Customers' | 'Deliveries' | 'SalesBucket'>> = {
  sales_order: 'Orders',
  customer: 'Customers',
  delivery: 'Deliveries',
  sales_session: 'SalesBucket',
};

/** The params of the approval's own screen, for a notice that asks for an approval; else null. */
function approvalOf(item: InboxItem) {
  // A workflow approval names its instance itself. Otherwise the context may: entityType
  // "approval_workflow" with entityId "7" gives instanceId "7" and no step.
  if (item.isWorkflowApproval && item.instanceId) return { instanceId: item.instanceId, stepId: item.stepId };
  const { entityType, entityId } = item.context ?? {};
  return entityType === 'approval_workflow' && entityId ? { instanceId: entityId } : null;
}

/** What can be done with one notice. Opening it marks it read. */
export function useNotificationActions(item: InboxItem | undefined) {
  const { user, companyId } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const session = useSession();
  // The item counts for the first render alone; later changes come from archive.
  const [archived, setArchived] = useState(item?.isArchived ?? false);
  // Null when the notice is missing or already read, which turns the effect off. Depending on the
  // id and not on the item keeps a new object for the same notice from marking it again.
  const unreadId = item && !item.isRead ? item.id : null;
  useEffect(() => {
    if (unreadId) void markItemAsRead(unreadId);
  }, [unreadId]);

  function open(screen: (typeof RECORD_SCREENS)[string]) {
    // Not awaited, so the screen opens while the session is still being switched. A failed
    // openSession is caught inside turnToSession.
    if (screen === 'SalesBucket') void turnToSession();
    navigation.navigate(screen);
  }

  /** Makes the notice's sales session the current one, whose cart opens next. Some notices name its customer instead. */
  async function turnToSession() {
    const id = item?.context?.entityId;
    try {
      // Without an id no session is touched. An answer of false gets the hint below, a thrown
      // error goes to tellFailure.
      if (id && !(await session.openSession(id)))
        showAlert('Info', 'The session in this notice is not open with you. Check whose cart this is.');
    } catch (error) {
      tellFailure(error, 'Error');
    }
  }

  function viewRecord() {
    const { entityType = '', entityNumber = '' } = item?.context ?? {};
    // A "sales_order" opens Orders; a type outside the table gives undefined and ends in one of
    // the alerts.
    const screen = RECORD_SCREENS[entityType];
    if (screen) open(screen);
    else if (entityType === 'invoice') showAlert('Navigate', `View Invoice ${entityNumber}`);
    else showAlert('Info', 'Detail view coming soon');
  }

  async function decide(action: Decision, userId: string, company: string) {
    // Looked up before the invoice calls, so for an approval neither approve nor reject is carried
    // out here.
    const approval = item && approvalOf(item);
    // Takes this screen's place, so that "back" leads to the inbox and not to buttons for a decided request.
    if (approval) return navigation.dispatch(StackActions.replace('ApprovalDetail', approval));
    const record = { invoiceId: item?.context?.entityId ?? '', userId, companyId: company };
    const approved = action === 'approve';
    // A refusal comes back as success false and is told below; a thrown error lands in the catch
    // of run.
    const { success, message, cause } = approved
      ? await approveInvoice(record)
      : await rejectInvoice({ ...record, reason: 'Rejected from notification detail' });
    if (!success)
      return tellFailure(cause, 'Error', message || (approved ? 'Approval failed' : 'Rejection failed'));
    const done = approved ? 'Approved' : 'Rejected';
    showAlert(done, message || `${done} successfully`);
    // Reached after a success alone, and without waiting for the alert; archive, in contrast,
    // leaves on its OK button.
    leave();
  }

  const [run, busy] = useSingleRun(async (type: string) => {
    // Without a user or company the action buttons do nothing, viewing included. The separate view
    // button calls viewRecord directly and skips this check.
    if (!user || !companyId) return;
    try {
      if (type === 'approve' || type === 'reject') await decide(type, user.id, companyId);
      else if (type === 'view') viewRecord();
      else if (type === 'start_session') open('SalesBucket');
      else showAlert('Info', `Action "${type}" will be available soon`);
    } catch (error) {
      console.error('Action error:', error);
      showAlert('Error', messageOf(error, 'Action failed'));
    }
  });

  const [archive] = useSingleRun(async () => {
    if (!item) return;
    const failure = 'Failed to archive';
    try {
      // Turns an answer of false into an error, so both kinds of failure meet in the one catch.
      if (!(await archiveInboxItem(item.id))) throw new Error(failure);
    } catch (error) {
      return tellFailure(error, 'Error', failure);
    }
    // Set after success alone; it hides the action bar while the alert waits for OK.
    setArchived(true);
    showAlert('Archived', 'Notification has been archived', [{ text: 'OK', onPress: leave }]);
  });

  return { archived, busy, run, viewRecord, archive, leave };
}
