import type { Office } from '../testRows';
import { loadReceiveFlow } from './flowData';
import {
  type ReceiveLine,
  receiptStatusOf,
  toReceiveLines,
  withAccepted,
  withReceived,
  withRows,
} from './lines';
import { type Delivery, receiveLinesIntoStock } from './receiveLines';
import { saveLines } from './saveLines';

/** What is received, or that and what is accepted of it. */
type Count = number | readonly [received: number, accepted: number];

/** A phone that has opened the draft, counted its lines and saved them. */
export async function countDraft(
  { companyId, userId, main }: Office,
  grnId: string,
  counts: readonly Count[],
  more: Partial<Delivery> = {},
) {
  const { grn, poItems, existingItems } = await loadReceiveFlow(companyId, { grnId });
  if (!grn) throw new Error('No draft');
  let receipt = grn;
  let lines: readonly ReceiveLine[] = toReceiveLines(poItems, existingItems).map((line, index) => {
    const [received = 0, accepted = received] = [counts[index] ?? 0].flat();
    return withAccepted(withReceived(line, received), accepted);
  });
  async function save() {
    lines = withRows(lines, await saveLines(receipt, main, lines));
  }
  await save();
  return {
    save,
    /** Also for the lines that were refused before. */
    async submit() {
      lines = await receiveLinesIntoStock({ receipt, userId, warehouseId: main, note: '', ...more, lines });
      receipt = { ...receipt, status: receiptStatusOf(lines) };
      return lines;
    },
  };
}
