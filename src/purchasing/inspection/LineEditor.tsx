/*
 * Lets an inspector decide how much of one received line is accepted, and saves that decision. The
 * choice, typed quantity and reason are turned into a payload on each render, and the same payload
 * drives the visible fields, the checks and the save. Pressing the button runs the checks in
 * order. They end in a message, a question or a direct save, and a successful save hands the
 * updated line to the parent.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { getCurrentUserId } from '@/app/backend/client';
import { useAppNavigation } from '@/app/navigation/navigation';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Panel } from '@/ui/cards/Panel';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { NumberField } from '@/ui/fields/NumberField';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { buildQAPayload, decisionOf, type LineForQA, obstacleTo, QA_REJECTION_REASONS } from './decisions';
import { completeGRNItemInspection } from './inspection';

/**
 * `as const` keeps the values as exact literals, so the selected one fits the type of `decision`.
 */
const DECISIONS = [
  { label: 'Pass all', value: 'pass_all' },
  { label: 'Partial', value: 'partial' },
  { label: 'Fail all', value: 'fail_all' },
] as const;

/** The inspector's form for one line. It reads the stored decision once, so each line needs a `key` of its own. */
export function LineEditor({ line, onSaved }: { line: LineForQA; onSaved: (line: LineForQA) => void }) {
  const navigation = useAppNavigation();
  const numbers = useNumberFields();
  const [decision, setDecision] = useState(decisionOf(line));
  // Starts at the accepted quantity, or at the received one when none is stored. It is kept while
  // another decision is chosen, so going back to Partial brings the number back.
  const [typed, setTyped] = useState<number | null>(line.accepted_qty ?? line.received_qty);
  const [reason, setReason] = useState(line.rejection_reason ?? '');
  const [notes, setNotes] = useState(line.qa_notes ?? '');
  // What was accepted before this inspection, with null counted as 0. A decision equal to it needs
  // no question about stock.
  const stored = line.accepted_qty ?? 0;
  /** The storekeeper's own reason comes before those that an inspector picks from. */
  const reasons = [...new Set([line.rejection_reason ?? '', ...QA_REJECTION_REASONS])].filter(Boolean);
  // Derived and not stored, so it cannot lag behind the fields. An emptied quantity counts as 0
  // here.
  const payload = buildQAPayload(decision, line.received_qty, typed ?? 0, reason);

  // `onSaved` runs only after the backend call succeeds. A failure returns early, so the parent
  // does not move on and the entries stay in the form.
  const [save, isSaving] = useSingleRun(async () => {
    try {
      await completeGRNItemInspection(line, payload, getCurrentUserId(), notes);
    } catch (error) {
      // A colleague may have changed the line, so it is read again.
      void readAgain(['qa']);
      return tellFailure(error, 'Inspection failed');
    }
    // Gives the parent the line as saved without waiting for a new read. Notes of only spaces
    // become null.
    onSaved({ ...line, ...payload, qa_notes: notes.trim() || null });
  });

  /** Made-to-order goods are kept for their customer and have no stock to adjust. */
  async function askWithoutStock() {
    const change = `This decision changes the accepted quantity from ${stored} to ${payload.accepted_qty}.`;
    const rest =
      'The purchase order and the customer’s order follow. Made-to-order goods need no stock adjustment.';
    if (await confirm('Change the accepted quantity?', `${change} ${rest}`, 'Save')) await save();
  }

  // The order of the checks counts: first a missing reason, then an obstacle, which stops the save
  // outright, and only then the question whether the quantity changed. With 10 stored and 7 now
  // accepted, a reason is needed for the 3, and then the change itself has to be confirmed. With
  // 10 still accepted it saves at once.
  function complete() {
    const decided = payload.accepted_qty;
    if (payload.rejected_qty > 0 && !payload.rejection_reason) {
      return showAlert('Reason required', 'Select a rejection reason for the rejected quantity.');
    }
    const obstacle = obstacleTo(decided, line);
    if (obstacle) return showAlert(...obstacle);
    if (decided === stored) return void save();
    // Must come before the stock alert, which would otherwise send made-to-order goods to an
    // adjustment they do not need.
    if (line.custom_product_id) return void askWithoutStock();
    // Opening the adjustment screen does not save the inspection. The inspector has to come back,
    // complete it again and choose "Adjusted — Save".
    showAlert(
      'Stock adjustment required',
      `This decision changes the accepted quantity from ${stored} to ${decided}, but ${stored} already entered stock at receipt and nothing reverses it automatically. Record a Stock Adjustment first, then complete this inspection.`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Adjusted — Save', onPress: () => void save() },
        // Android makes the last button the main one.
        { text: 'Open Stock Adjustment', onPress: () => navigation.navigate('StockAdjustment') },
      ],
    );
  }

  // The quantity field shows only for Partial, but the reasons show whenever something is
  // rejected, so failing all asks for one too. A number that cannot be read disables the button,
  // so no decision rests on it.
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
          <Text style={cardStyles.detail}>Rejection reason (required)</Text>
          <ChoiceChips
            options={reasons.map((value) => ({ value, label: value }))}
            selected={reason}
            onSelect={setReason}
          />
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
