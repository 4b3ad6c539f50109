import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { PromptModal } from '@/ui/asking/PromptModal';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Button } from '@/ui/kit';
import type { Read } from '@/ui/read/useRead';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { barButtons } from '../barButtons';
import type { DocumentUploadRecord } from '../records';
import { getTargetTable } from './postTarget';
import { hasErrorIssue } from './reviewSteps';
import type { Corrections } from './useCorrections';
import type { ReviewActions } from './useReviewActions';

interface ActionAreaProps {
  document: DocumentUploadRecord;
  read: Read<DocumentUploadRecord>;
  corrections: Corrections;
  actions: ReviewActions;
  notes: string;
}

/** What can be done with the document in its status. */
export function ActionArea(props: ActionAreaProps) {
  const { status } = props.document;
  if (status === 'review') return <Deciding {...props} />;
  if (status === 'validated') return <Posting {...props} />;
  return ['pending', 'processing', 'failed', 'rejected'].includes(status) ? <Waiting {...props} /> : null;
}

const Bar = ({ above, children }: { above?: ReactNode; children: ReactNode }) => (
  <BottomActionBar>
    <View style={styles.bar}>
      {above}
      <View style={cardStyles.row}>{children}</View>
    </View>
  </BottomActionBar>
);

function Waiting({ document: { status }, read, actions }: ActionAreaProps) {
  const isOver = status === 'failed' || status === 'rejected';
  const color = isOver ? '#B91C1C' : '#B45309';
  const words = status === 'pending' ? 'Waiting for processing...' : 'AI is processing...';
  return (
    <Bar
      above={
        <View style={[styles.state, { backgroundColor: isOver ? '#fee2e2' : '#fef3c7' }]}>
          {read.refreshing && !isOver ? (
            <ActivityIndicator size="small" color={color} />
          ) : (
            <Ionicons name={isOver ? 'alert-circle-outline' : 'hourglass-outline'} size={20} color={color} />
          )}
          <View>
            <Text style={[cardStyles.strong, { color }]}>{isOver ? 'Processing failed' : words}</Text>
            {!isOver && <Text style={cardStyles.small}>Auto-refreshing every 3 seconds</Text>}
          </View>
        </View>
      }
    >
      <Button
        title="Refresh"
        variant="secondary"
        loading={read.refreshing}
        onPress={() => void read.refresh()}
        style={barButtons.side}
      />
      <Button
        title="Reprocess"
        loading={actions.busy}
        onPress={actions.handleReprocess}
        style={barButtons.main}
      />
    </Bar>
  );
}

function Deciding({ document, corrections, actions, notes }: ActionAreaProps) {
  const [isAsking, setAsking] = useState(false);
  // Kept outside the dialog, so that the reason is still there after a rejection that failed.
  const [reason, setReason] = useState('');
  return (
    <Bar>
      <Button
        title="Reject"
        variant="danger"
        disabled={actions.busy}
        onPress={() => setAsking(true)}
        style={barButtons.side}
      />
      <Button
        title={corrections.data ? 'Save & Approve' : 'Approve'}
        disabled={hasErrorIssue(document) || corrections.unreadable}
        loading={actions.busy}
        onPress={actions.handleApprove}
        style={barButtons.main}
      />
      <PromptModal
        visible={isAsking}
        title="Reject Document"
        message="Enter reason for rejection:"
        defaultValue={reason || notes}
        confirmLabel="Reject"
        onCancel={() => setAsking(false)}
        onConfirm={(text) => {
          setAsking(false);
          setReason(text);
          void actions.handleReject(text);
        }}
      />
    </Bar>
  );
}

function Posting({ document, corrections, actions }: ActionAreaProps) {
  const { data } = corrections;
  return (
    <Bar
      above={
        <View style={[styles.state, styles.target]}>
          <Text style={cardStyles.text}>Will post to: {getTargetTable(document.document_type).label}</Text>
        </View>
      }
    >
      <Button
        title={data ? 'Cancel' : 'Edit First'}
        variant="secondary"
        disabled={actions.busy}
        onPress={corrections.toggle}
        style={barButtons.side}
      />
      <Button
        title={data ? 'Save & Post' : 'Post to ERP'}
        disabled={corrections.unreadable}
        loading={actions.busy}
        onPress={data ? () => actions.handleSaveAndPost(data) : actions.handlePost}
        style={barButtons.main}
      />
    </Bar>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 10 },
  state: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 10, borderRadius: 10 },
  target: { backgroundColor: '#d1fae5' },
});
