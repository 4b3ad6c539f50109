import { isNoRow } from '@/app/backend/failures';
import { isChangedAt } from '@/app/backend/writing/changeTime';
import { type GoodsReceipt, getGoodsReceipt, updateGoodsReceiptStatus } from '../receipts/receipts';
import type { GoodsReceiptStatus } from '../records';

/** The receipt is not as this phone left it. */
export class AlreadySubmitted extends Error {
  constructor() {
    super('This receipt has already been submitted or approved on another device.');
  }
}

/**
 * One phone's hold on a receipt. Of two phones with the same draft one gets it, since the status is written only from the one that
 * this phone knows. Every write leaves the run's `stamp`, a `changeTime()`: without it, a receipt that has left the drafts is in
 * somebody else's hands. By it, the phone also knows its own writes again after a lost answer or a restart.
 */
export function holdReceipt(draft: GoodsReceipt, stamp: string) {
  const { id, company_id } = draft;
  let known = draft;
  const sent = new Set<GoodsReceiptStatus>();

  async function moveTo(status: GoodsReceiptStatus): Promise<void> {
    sent.add(status);
    try {
      known = await updateGoodsReceiptStatus(id, company_id, status, {
        from: [known.status],
        since: known.status === 'draft' ? undefined : stamp,
        at: stamp,
      });
    } catch (error) {
      const isMissed = isNoRow((error as Error).cause);
      const found = await getGoodsReceipt(company_id, id).catch(() => undefined);
      if (found === undefined) throw error;
      const isOwn = found && sent.has(found.status) && isChangedAt(found, stamp);
      if (!isOwn) throw isMissed ? new AlreadySubmitted() : error;
      known = found;
      if (found.status === status) return;
      if (!isMissed) throw error;
      await moveTo(status);
    }
  }

  return {
    moveTo,
    /** Throws `AlreadySubmitted` when the receipt has been taken away. */
    keep: () => moveTo(known.status),
    receipt: () => known,
  };
}
