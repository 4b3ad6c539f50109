/*
 * Takes an inspector through one receipt line by line and then lets the receipt be approved. The
 * receipt and its lines come from one read, and a list of opened line ids decides which form is
 * visible. Saving a line updates the held data, starts a new read and moves on to the next pending
 * line. Approval unlocks once no line is pending, and its success is reported to the parent.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { MISSION } from '@/app/assistant/useMission';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DEEP_AMBER, SLATE } from '@/ui/cards/inks';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button, Card } from '@/ui/kit';
import { Loading, Notice } from '@/ui/notices/Notice';
import { OutOfDate } from '@/ui/read/ReadView';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { dotted } from '@/ui/words';
import { Page } from '../Page';
import { getGoodsReceipt } from '../receipts/receipts';
import type { GoodsReceiptItemRecord as Line } from '../records';
import { look } from '../statusLooks';
import { isPending, type LineForQA } from './decisions';
import { approveGoodsReceipt, getGRNItemsForQA } from './inspection';
import { LineEditor } from './LineEditor';

/**
 * Looked up by `qa_status`. A status without an entry gets the pending look.
 */
const LINE_LOOKS = {
  pending: look('Pending', '#475569', '#F1F5F9'),
  passed: look('Passed', '#15803D', '#DCFCE7'),
  failed: look('Failed', '#B91C1C', '#FEE2E2'),
  partial: look('Partial', DEEP_AMBER, '#FEF3C7'),
  not_required: look('Not required', SLATE, '#F8FAFC'),
};

/**
 * Shared by the question before approval and the message after it, so both say the same.
 */
const NOTHING_TO_BILL = 'Nothing was accepted, so there is nothing to bill.';

/**
 * Moves a line's id to the front without repeating it: b with [a, b, c] gives [b, a, c]. The
 * others stay in the list, which keeps their forms mounted.
 */
const inFront = ({ id }: Line, ids: readonly string[]) => [id, ...ids.filter((other) => other !== id)];

interface ReceiptInspectionProps {
  companyId: string;
  receiptId: string;
  onBack: () => void;
  onApproved: () => void;
}

export function ReceiptInspection({ companyId, receiptId, onBack, onApproved }: ReceiptInspectionProps) {
  const read = useRead({
    question: ['qa', 'items', companyId, receiptId],
    async read() {
      // Read together, so the draft check and the lines arrive at the same time. If either fails,
      // the whole read fails.
      const [receipt, lines] = await Promise.all([
        getGoodsReceipt(companyId, receiptId),
        getGRNItemsForQA(companyId, receiptId),
      ]);
      return { receipt, lines };
    },
    retries: 2,
  });
  /** The ids of the lines whose forms have been opened, the one on the screen first. */
  const [opened, setOpened] = useState<readonly string[]>([]);
  const { receipt, lines = [] } = read.data ?? {};
  // False while the receipt is not loaded. The Approve button is still off then, because there are
  // no lines.
  const isDraft = receipt?.status === 'draft';
  const pending = lines.filter(isPending);
  // One accepted line is enough. This changes only the wording around approval, not whether it is
  // allowed.
  const isBillable = lines.some(({ accepted_qty }) => accepted_qty > 0);
  // Prefers the line already in front, then the first pending one, then the first of all. If it is
  // not in front yet, the state is set during this render and React renders again at once. The ids
  // match on that pass, so it does not loop.
  const current = lines.find(({ id }) => id === opened[0]) ?? pending[0] ?? lines[0];
  // The line stays in the form until its decision is saved here, even if the list shows it as inspected by then. Otherwise whoever presses
  // again after a lost answer would decide on the next line.
  if (current && current.id !== opened[0]) setOpened(inFront(current, opened));

  /** Shows the saved decision at once, so it stays on the screen even when reading the list again fails. */
  function advance(saved: LineForQA) {
    // Replaces just the saved line in the held data, which also brings the pending count up to
    // date.
    read.change((held) => ({
      ...held,
      lines: held.lines.map((line) => (line.id === saved.id ? saved : line)),
    }));
    // The prefix covers the queue's read as well as this one, since both questions begin with
    // `qa`.
    void readAgain(['qa']);
    // `pending` dates from the render that made this function and may still hold the saved line,
    // so that line is skipped by id.
    const next = pending.find(({ id }) => id !== saved.id);
    // Moves on only if the saved line is still in front, so an inspector who turned to another
    // line meanwhile is not pulled away. With a and b pending, saving a gives [b, a]. With none
    // left, the first line comes to the front.
    setOpened((ids) => (ids[0] === saved.id ? inFront(next ?? lines[0] ?? saved, ids) : ids));
    if (!next) showAlert('All items inspected', 'You can now approve the GRN.');
  }

  // A failed approval returns early, so the receipt stays open for another try. After success the
  // reads are started but not awaited, and the parent is told straight away.
  const [approve, isApproving] = useSingleRun(async () => {
    try {
      await approveGoodsReceipt(companyId, receiptId);
    } catch (error) {
      return tellFailure(error, 'Approve failed');
    }
    showAlert('GRN approved', isBillable ? 'The receipt is now billable.' : NOTHING_TO_BILL);
    for (const prefix of [['qa'], MISSION]) void readAgain(prefix);
    onApproved();
  });
  // Asks first and calls `approve` only on a yes, so the button shows no loading state while the
  // question is open.
  async function askToApprove() {
    const meaning = isBillable
      ? 'Approval marks the receipt QA-complete and makes it billable. This is recorded on the receipt.'
      : `Approval marks the receipt QA-complete. ${NOTHING_TO_BILL}`;
    if (await confirm('Approve this GRN?', meaning, 'Approve')) await approve();
  }

  const supplier = receipt?.supplier?.name ?? 'Inspection';
  // With 5 lines and 2 pending the subtitle says 3/5 inspected. The key of each form includes its
  // quantities and status, because the form reads them only when it mounts. If a colleague changes
  // accepted 8 to 6, the form starts again from 6 and drops what was entered for that line. Notes
  // are not in the key, so a change in them alone does not restart it.
  return (
    <Page
      title={receipt?.grn_number ?? 'Quality Inspection'}
      subtitle={
        read.data ? `${supplier} · ${lines.length - pending.length}/${lines.length} inspected` : supplier
      }
      onBack={onBack}
      footer={
        <View style={cardStyles.stack}>
          {pending.length > 0 && (
            <Text
              style={[cardStyles.detail, { color: DEEP_AMBER, textAlign: 'center' }]}
            >{`${pending.length} item(s) still pending inspection`}</Text>
          )}
          <Button
            size="lg"
            title="Approve GRN"
            disabled={!lines.length || pending.length > 0 || isDraft}
            loading={isApproving}
            onPress={askToApprove}
          />
        </View>
      }
    >
      <OutOfDate flush read={read} />
      {read.status === 'loading' && <Loading />}
      {read.status === 'failed' && (
        <Notice
          icon="feather:wifi-off"
          title="Could not load items"
          message="This is a load failure, not an empty receipt. Go back and retry."
          actionLabel="Retry"
          onAction={read.retry}
        />
      )}
      {read.data && !lines.length && (
        <Notice
          icon="cube-outline"
          title="No line items on this receipt"
          message="Nothing to inspect — a complete answer, not a loading state."
        />
      )}
      {lines.map((line) => (
        <LineRow
          key={line.id}
          line={line}
          isCurrent={line === current}
          onPress={() => setOpened(inFront(line, opened))}
        />
      ))}
      {current && isDraft && (
        <Notice
          icon="hourglass-outline"
          title="Still a draft"
          message="Its goods have not entered stock. They can be inspected once the receipt is submitted in Receiving."
        />
      )}
      {!isDraft &&
        // The other forms are only hidden, so that what was entered is still there after a look at another line.
        lines
          .filter(({ id }) => opened.includes(id))
          .map((line) => (
            <View
              key={`${line.id} ${line.received_qty} ${line.accepted_qty} ${line.qa_status}`}
              style={line !== current && { display: 'none' }}
            >
              <LineEditor line={line} onSaved={advance} />
            </View>
          ))}
    </Page>
  );
}

/**
 * The border is 2 wide on every row and only its colour depends on the selection, so choosing a
 * line does not shift the layout. Quantities not yet set are shown as 0.
 */
const LineRow = ({ line, isCurrent, onPress }: { line: Line; isCurrent: boolean; onPress: () => void }) => (
  <Card
    style={[
      cardStyles.row,
      { borderWidth: 2 },
      isCurrent && { borderColor: '#22C55E', backgroundColor: '#F0FDF4' },
    ]}
    onPress={onPress}
  >
    <View style={cardStyles.texts}>
      <Text numberOfLines={1} style={cardStyles.title}>
        {line.description || line.sku || 'Item'}
      </Text>
      <Text style={cardStyles.detail}>
        {dotted(
          line.sku,
          `Received ${line.received_qty}${line.unit ? ` ${line.unit}` : ''}`,
          `Accepted ${line.accepted_qty ?? 0}`,
          `Rejected ${line.rejected_qty ?? 0}`,
        )}
      </Text>
    </View>
    <LookBadge look={LINE_LOOKS[line.qa_status] ?? LINE_LOOKS.pending} />
  </Card>
);
