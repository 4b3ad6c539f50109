/*
 * Shows one approval request and carries a decision on it from a button to `decide`. Until a
 * detail has been read, a notice screen stands in, either loading or failed with a retry. A press
 * on a decision button only stores the choice in `asked`, which opens the sheet; confirming there
 * passes it on, and cancelling drops it. The comment lives in `useApprovalDetail`, so the sheet
 * edits it there and `decide` is called with the decision alone.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HeaderRight } from '@/app/navigation/HeaderRight';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { sourceLabel } from '@/approvals/approvalLook';
import type { Decision } from '@/approvals/approvalRecords';
import { showAlert } from '@/ui/asking/alerts';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { OutOfDate } from '@/ui/read/ReadView';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { theme } from '@/ui/theme';
import { ApprovalFlow } from './ApprovalFlow';
import { ApprovalSummaryCard } from './ApprovalSummaryCard';
import { DecisionButtons } from './DecisionButtons';
import { DecisionSheet } from './DecisionSheet';
import { useApprovalDetail } from './useApprovalDetail';

/** One request with its levels and decisions, and the buttons for whoever it waits for. */
export function ApprovalDetailScreen() {
  const { instanceId } = useRouteParams('ApprovalDetail');
  const { read, hasStep, comment, setComment, decide, deciding } = useApprovalDetail(instanceId);
  const detail = read.data;
  // The decision that awaits confirmation; null keeps the sheet closed. `deciding` is separate and
  // drives the buttons once a decision is under way.
  const [asked, setAsked] = useState<Decision | null>(null);
  const leave = useLeaveScreen();

  const confirm = () => {
    if (!asked) return;
    // Leaves `asked` as it is, so the sheet stays open and the typed comment isn't lost.
    if (!hasStep) {
      showAlert('Error', 'Cannot find your approval step');
      return;
    }
    // Closes the sheet before the decision runs. The next line can still use `asked`, because
    // setting state changes only the value that the next render sees.
    setAsked(null);
    void decide(asked);
  };
  // Clears the comment too, so that words typed for a rejection don't turn up in the sheet for an
  // approval.
  const cancel = () => {
    setAsked(null);
    setComment('');
  };

  const header = { title: 'Approval Details', onBack: leave, actions: <HeaderRight /> };
  // Goes by the data and not by `read.failed`: a detail at hand is shown even when the read counts
  // as failed.
  if (!detail)
    return (
      <NoticeScreen {...header} subtitle=" ">
        {!read.failed ? (
          <Loading label="Loading approval details..." />
        ) : (
          <Notice
            icon="alert-circle-outline"
            title="Failed to load approval details"
            actionLabel="Retry"
            onAction={read.retry}
          />
        )}
      </NoticeScreen>
    );
  // The buttons need both `canApprove` and the status 'in_progress', so a closed request shows
  // none, even if one of its levels is still pending for this user.
  return (
    <FloatingScreen {...header} subtitle={sourceLabel(detail.instance.sourceType)}>
      {(frame) => (
        <>
          <RefreshScroll {...frame} onRefresh={read.refresh}>
            <OutOfDate read={read} />
            <View style={styles.cards}>
              <ApprovalSummaryCard instance={detail.instance} />
              <ApprovalFlow steps={detail.steps} />
            </View>
          </RefreshScroll>
          {detail.canApprove && detail.instance.status === 'in_progress' && (
            <BottomActionBar>
              <DecisionButtons running={deciding} onDecide={setAsked} />
            </BottomActionBar>
          )}
          {asked && (
            <DecisionSheet
              decision={asked}
              comment={comment}
              onComment={setComment}
              onCancel={cancel}
              onConfirm={confirm}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  cards: { padding: theme.spacing.md, gap: theme.spacing.md },
});
