/*
 * Holds the state of receiving one delivery and the actions that move it from step to step.
 * `start` creates the receipt, `edit` changes counts in memory, `save` writes the lines, and
 * `submit` asks before `receive` brings them into stock. Later actions need what earlier ones
 * leave behind: without `grn` and `warehouseId`, saving and receiving return at once. A failure is
 * told to the user and leaves the step where it was.
 */
import { useCallback, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { noteChange } from '@/ui/lateTaps';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import { counted } from '@/ui/words';
import { createGoodsReceipt, getCurrentGoodsReceipts } from '../receipts/receipts';
import { getPurchaseOrderItemsForGRN } from '../receipts/receivableOrders';
import type { ReceiveFlowData } from './flowData';
import {
  acceptAllUnlessChanged,
  acceptedLines,
  lacksReason,
  type ReceiveLine,
  receiptStatusOf,
  toReceiveLines,
  withRows,
} from './lines';
import { readReceivingAgain } from './readReceivingAgain';
import { receiveLinesIntoStock } from './receiveLines';
import { blockingMessages } from './requirements';
import { CountedMeanwhile, saveLines } from './saveLines';
import { useEvidence } from './useEvidence';

/**
 * A step is an index into this list, so the names and the constants below must keep the same order
 * and number.
 */
export const RECEIVE_STEPS = ['Verify PO', 'Scan Items', 'Verify', 'Evidence', 'Complete'] as const;
const [VERIFY_PO, SCAN, VERIFY, EVIDENCE, COMPLETE] = [0, 1, 2, 3, 4];

export type Wizard = ReturnType<typeof useWizard>;

/** The state of receiving one delivery, step by step. Counts are saved when a step is left. */
export function useWizard(companyId: string, userId: string | null, data: ReceiveFlowData) {
  // `ownDraft.current` is compared with receipt ids in `start`, so that a receipt begun by this
  // screen doesn't raise the question about other receipts.
  const { record, id: ownDraft } = useNewRecord();
  // With an existing receipt the wizard opens at Scan Items. The raw setter is called `showStep`
  // because step changes go through `setStep`, which calls `noteChange` first.
  const [step, showStep] = useState(data.grn ? SCAN : VERIFY_PO);
  const setStep = (next: number) => {
    noteChange();
    showStep(next);
  };
  const [grn, setGrn] = useState(data.grn);
  const [warehouseId, setWarehouseId] = useState(data.poWarehouseId);
  // The initialiser runs on the first render only; a later change of `data` doesn't touch lines
  // that are being counted.
  const [lines, setLines] = useState<readonly ReceiveLine[]>(() =>
    toReceiveLines(data.poItems, data.existingItems),
  );
  const [note, setNote] = useState(data.grn?.notes ?? '');
  const numbers = useNumberFields();
  const evidence = useEvidence(companyId, userId, grn?.id, data);
  const requirements = data.presentation?.evidence_requirements ?? [];
  // Worked out anew on each render from the evidence and the note. `submit` does nothing while
  // this list has entries.
  const blocking = blockingMessages(requirements, { ...evidence, note });

  // Finds the line by its `poItem` and leaves denied lines as they are. `isCounted` is set after
  // `change` has run, so an edit marks the line as counted whatever `change` returns. The updater
  // form of `setLines` is what allows the empty dependency list.
  const edit = useCallback(
    ({ poItem }: ReceiveLine, change: (line: ReceiveLine) => ReceiveLine) =>
      setLines((all) =>
        all.map((line) =>
          line.poItem === poItem && !line.deniedReason ? { ...change(line), isCounted: true } : line,
        ),
      ),
    [],
  );

  const [start, starting] = useSingleRun(async () => {
    // After stepping back from Scan Items the receipt already exists, so this only moves forward,
    // without a second receipt or a reset of the counts.
    if (grn) return setStep(SCAN);
    if (!warehouseId) return;
    try {
      // A colleague may have counted the same goods. What an earlier press has begun without an answer is this receipt, not another.
      const receipts = await getCurrentGoodsReceipts(companyId, data.poId);
      const told = receipts
        .filter(({ id }) => id !== ownDraft.current)
        .map(({ grn_number, status }) =>
          status === 'draft'
            ? `${grn_number} was begun for this order and not submitted. To go on with it, tap it under “In Progress” in Receiving.`
            : `${grn_number} has brought goods of this order into stock since yesterday.`,
        );
      const question = `${told.join(' ')} Start another receipt only for pieces that no other receipt brings into stock.`;
      if (told.length && !(await confirm('Already Counted?', question, 'Start Another'))) return;
      // A colleague may have received some of it since.
      setLines(toReceiveLines(await getPurchaseOrderItemsForGRN(companyId, data.poId), []));
    } catch (error) {
      return tellFailure(error, 'Could not start receipt');
    }
    const input = {
      purchase_order_id: data.poId,
      supplier_id: data.supplierId,
      warehouse_id: warehouseId,
    };
    // Reached only when both reads succeeded and any question was answered with yes. `grn` and the
    // step change in `saved`, so Scan Items never opens without a receipt.
    await record({
      what: `the receipt for ${data.poNumber ?? 'this order'}`,
      write: (id) => createGoodsReceipt(companyId, userId, { ...input, id }),
      saved(draft) {
        setGrn(draft);
        setStep(SCAN);
      },
      refusal: (error) => ['Could not start receipt', messageOf(error)],
    });
  });

  // Changes the lines in memory only. They are written by `save`, when Verify is left.
  function verify() {
    setLines((all) => all.map(acceptAllUnlessChanged));
    setStep(VERIFY);
  }

  const [save, saving] = useSingleRun(async () => {
    if (!grn || !warehouseId) return;
    const unexplained = lines.find(lacksReason);
    if (unexplained) {
      return showAlert(
        'Rejection reason required',
        `"${unexplained.name}" has rejected quantity — a reason is required before continuing.`,
      );
    }
    try {
      const rows = await saveLines(grn, warehouseId, lines);
      setLines((all) => withRows(all, rows));
    } catch (error) {
      // This error carries rows of its own. They are merged into the lines before the failure is
      // told, and the user stays on Verify with the updated lines.
      if (error instanceof CountedMeanwhile) setLines((all) => withRows(all, error.rows));
      return tellFailure(error, 'Could not save receipt lines');
    }
    setStep(EVIDENCE);
  });

  // Does the receiving for `submit` and, as `retry`, for lines that were refused. Complete is
  // shown whenever `receiveLinesIntoStock` returns, and the receipt's status is then derived from
  // the lines it gave back.
  const [receive, submitting] = useSingleRun(async () => {
    if (!grn || !warehouseId) return;
    const linkedDocumentId = evidence.linkedDocument?.id;
    try {
      const received = await receiveLinesIntoStock({
        ...{ receipt: grn, userId, warehouseId, lines, note, linkedDocumentId },
      });
      setLines(received);
      // The copy held here follows what was submitted: a note of blanks only becomes null.
      setGrn({ ...grn, status: receiptStatusOf(received), notes: note.trim() || null });
      setStep(COMPLETE);
    } catch (error) {
      tellFailure(error, 'Submit failed');
    }
    // Runs after a failure as well, since the catch above doesn't return.
    readReceivingAgain();
  });

  async function submit() {
    // Missing evidence stops this silently; a delivery without accepted lines gets an alert. Both
    // are checked before the question is asked.
    if (!grn || !warehouseId || blocking.length) return;
    const count = acceptedLines(lines).length;
    if (!count) return showAlert('Nothing to receive', 'No item has an accepted quantity greater than zero.');
    const question = `Receive ${counted(count, 'line')} into stock for ${grn.grn_number || 'this receipt'}? Inventory moves atomically and cannot be undone from this screen.`;
    if (await confirm('Submit GRN', question, 'Submit')) await receive();
  }

  // `retry` skips the checks and the question of `submit`. `stepBack` from Evidence (3) leads to
  // Verify (2); it is null on the first and last step and while saving or submitting, so the step
  // can't change under a running write.
  return {
    ...{ data, step, grn, warehouseId, lines, note, numbers, evidence, requirements, blocking },
    ...{ starting, saving, submitting },
    ...{ setWarehouseId, setNote, edit, start, verify, save, submit },
    /** Sends the lines again that were refused. */
    retry: receive,
    /** Null where going back closes the screen. */
    stepBack: step > VERIFY_PO && step < COMPLETE && !saving && !submitting ? () => setStep(step - 1) : null,
  };
}
