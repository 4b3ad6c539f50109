import type { Office } from '../testRows';
import { loadReceiveFlow } from './flowData';
import { toReceiveLines, withAccepted, withReceived } from './lines';
import { type Delivery, receiveRun } from './receiveRun';
import { saveLines } from './saveLines';

/** What is received, or that and what is accepted of it. */
type Count = number | readonly [received: number, accepted: number];

/** A phone that has opened the draft, counted its lines and saved them. */
export async function countDraft(
  { companyId, userId, main }: Office,
  grnId: string,
  counts: readonly Count[],
  delivery: Partial<Delivery> = {},
) {
  const { grn, poItems, existingItems } = await loadReceiveFlow(companyId, { grnId });
  if (!grn) throw new Error('No draft');
  let lines = toReceiveLines(poItems, existingItems).map((line, index) => {
    const [received = 0, accepted = received] = [counts[index] ?? 0].flat();
    return withAccepted(withReceived(line, received), accepted);
  });
  const save = () =>
    saveLines(grn, main, lines, ({ poItem }, row) => {
      lines = lines.map((line) => (line.poItem === poItem ? { ...line, row } : line));
    });
  await save();
  const run = receiveRun({ draft: grn, userId, warehouseId: main });
  const { retryFailed, retryWarnings, sendAgain, takeAsInStock, leave } = run;
  const submit = () => run.submit({ note: '', ...delivery, lines });
  return { save, submit, retryFailed, retryWarnings, sendAgain, takeAsInStock, leave };
}
