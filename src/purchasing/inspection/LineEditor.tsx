import { useRef, useState } from 'react';
import { Text } from 'react-native';
import { useAccess } from '@/app/access/access';
import { getCurrentUserId } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { Panel } from '@/ui/cards/Panel';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { NumberField } from '@/ui/fields/NumberField';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { shared } from '../looks';
import type { GoodsReceiptItemRecord as Line } from '../records';
import { buildQAPayload, decisionOf, QA_REJECTION_REASONS } from './decisions';
import { completeGRNItemInspection } from './inspection';

const DECISIONS = [
  { label: 'Pass all', value: 'pass_all' },
  { label: 'Partial', value: 'partial' },
  { label: 'Fail all', value: 'fail_all' },
] as const;
const REASONS = QA_REJECTION_REASONS.map((reason) => ({ value: reason, label: reason }));

/** Starts from its line's stored decision: give another line another key. */
export function LineEditor({ line, onSaved }: { line: Line; onSaved: (line: Line) => void }) {
  const navigation = useAppNavigation();
  const { canOpen } = useAccess();
  const numbers = useNumberFields();
  const [decision, setDecision] = useState(decisionOf(line));
  const [typed, setTyped] = useState<number | null>(line.accepted_qty ?? line.received_qty);
  const [reason, setReason] = useState(line.rejection_reason ?? '');
  const [notes, setNotes] = useState(line.qa_notes ?? '');
  /** The accepted quantity for which a stock adjustment has been asked for. */
  const askedFor = useRef<number | null>(null);
  const payload = buildQAPayload(decision, line.received_qty, typed ?? 0, reason);

  const [save, isSaving] = useSingleRun(async () => {
    try {
      await completeGRNItemInspection(line.company_id, line.id, payload, getCurrentUserId(), notes);
    } catch (error) {
      return showAlert('Inspection failed', messageOf(error));
    }
    onSaved({ ...line, ...payload, qa_notes: notes.trim() || null });
  });

  function complete() {
    const [stored, decided] = [line.accepted_qty, payload.accepted_qty];
    if (payload.rejected_qty > 0 && !payload.rejection_reason) {
      return showAlert('Reason required', 'Select a rejection reason for the rejected quantity.');
    }
    if (decided === stored) return void save();
    const wasAsked = askedFor.current === decided;
    askedFor.current = decided;
    showAlert(
      'Stock adjustment required',
      `This decision changes the accepted quantity from ${stored} to ${decided}, but ${stored} already entered stock at receipt and nothing reverses it automatically. Record a Stock Adjustment first, then complete this inspection.`,
      [
        { text: 'Cancel', style: 'cancel' },
        ...(canOpen('StockAdjustment')
          ? [{ text: 'Open Stock Adjustment', onPress: () => navigation.navigate('StockAdjustment') }]
          : []),
        ...(wasAsked ? [{ text: 'Adjusted — Save', onPress: () => void save() }] : []),
      ],
    );
  }

  return (
    <Panel caption={`INSPECT: ${line.description || line.sku || 'ITEM'}`}>
      <Segments options={DECISIONS} selected={decision} onSelect={setDecision} />
      {decision === 'partial' && (
        <NumberField
          label={`Accepted qty (of ${line.received_qty})`}
          fields={numbers}
          value={typed}
          onChange={setTyped}
        />
      )}
      {payload.rejected_qty > 0 && (
        <>
          <Text style={shared.detail}>Rejection reason (required)</Text>
          <ChoiceChips options={REASONS} selected={reason} onSelect={setReason} />
        </>
      )}
      <TextField
        multiline
        label="Inspection notes (optional)"
        placeholder="Observations recorded on the line item"
        value={notes}
        onChangeText={setNotes}
      />
      <Button
        title="Complete Inspection"
        disabled={numbers.unreadable}
        loading={isSaving}
        onPress={complete}
      />
    </Panel>
  );
}
