import { changeTime, isChangedAt } from '@/app/backend/changeTime';
import { isNoRow } from '@/app/backend/failures';
import { type GoodsReceipt, getGoodsReceipt, updateGoodsReceiptStatus } from '../receipts/receipts';
import type { GoodsReceiptStatus } from '../records';

/** The receipt is not as this phone left it. */
export class AlreadySubmitted extends Error {
  constructor() {
    super('This receipt has already been submitted or approved on another device.');
  }
}

/**
 * One phone's hold on a receipt's status. It is written only from the status that this phone knows, so that of two phones with
 * the same draft one gets it. A write whose answer got lost is known again by its time.
 */
export function holdReceipt(draft: GoodsReceipt) {
  const { id, company_id } = draft;
  let known = draft;
  const sent: { at: string; status: GoodsReceiptStatus }[] = [];

  async function moveTo(status: GoodsReceiptStatus): Promise<void> {
    const at = changeTime();
    sent.push({ at, status });
    try {
      known = await updateGoodsReceiptStatus(id, company_id, status, { from: [known.status], at });
    } catch (error) {
      const isMissed = isNoRow((error as Error).cause);
      const found = await getGoodsReceipt(company_id, id).catch(() => undefined);
      if (found === undefined) throw error;
      const isOwn =
        found && sent.some((write) => write.status === found.status && isChangedAt(found, write.at));
      if (!isOwn) throw isMissed ? new AlreadySubmitted() : error;
      known = found;
      if (found.status === status) return;
      if (!isMissed) throw error;
      await moveTo(status);
    }
  }

  return { moveTo, receipt: () => known };
}
