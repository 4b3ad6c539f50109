/*
 * Fetches what the receiving hub needs and turns it into a flat list of rows. The snapshot is read
 * once for a company, and `hubRows` then works on it without further requests, so it can run again
 * with each change of the search text. Headings, remarks and the inspection entry are rows like
 * the orders and receipts, which lets one list draw them all.
 */
import { occursIn } from '@/ui/words';
import { getDraftGoodsReceipts, getRecentSubmittedGoodsReceipts } from '../receipts/receipts';
import { getReceivablePurchaseOrders } from '../receipts/receivableOrders';
import type { GoodsReceiptListEntry, ReceivablePurchaseOrder } from '../records';

/**
 * What the hub shows. A draft whose order has arrived on another receipt, or was cancelled, is left out. One with goods that were counted
 * before the office closed their order stays.
 */
export async function fetchReceivingSnapshot(companyId: string) {
  // The three reads run side by side. If one fails, the whole snapshot fails, so the hub never
  // shows a section as empty because its read went wrong.
  const [awaiting, drafts, recent] = await Promise.all([
    getReceivablePurchaseOrders(companyId),
    getDraftGoodsReceipts(companyId),
    getRecentSubmittedGoodsReceipts(companyId, 5),
  ]);
  // Filtered here and not in `hubRows`, so the screen's "in progress" count and its list leave out
  // the same drafts.
  return { awaiting, drafts: drafts.filter(({ is_due }) => is_due), recent };
}

/**
 * `kind` tells which other field is present. The `id` must be unique across the whole list, not
 * just within a section.
 */
export type HubRow = { id: string } & (
  | { kind: 'heading' | 'remark' | 'inspection'; text: string }
  | { kind: 'order'; order: ReceivablePurchaseOrder }
  | { kind: 'draft' | 'recent'; receipt: GoodsReceiptListEntry }
);

/** The hub's sections as the rows of one list. */
export function hubRows(
  { awaiting, drafts, recent }: Awaited<ReturnType<typeof fetchReceivingSnapshot>>,
  typed: string,
): HubRow[] {
  // Trimmed first, so typing only spaces counts as no search.
  const text = typed.trim();
  // The heading stays even when its section is empty, followed by a remark. With "abc" typed and
  // no match the remark reads: No drafts match “abc”. With nothing typed it is `none`, which also
  // serves as the row's id and so must differ between sections.
  const section = (heading: string, plural: string, none: string, rows: HubRow[]): HubRow[] => [
    { id: heading, kind: 'heading', text: heading },
    ...(rows.length
      ? rows
      : [{ id: none, kind: 'remark' as const, text: text ? `No ${plural} match “${text}”.` : none }]),
  ];
  // Counts the recent receipts before the search is applied, and no older ones. Two with
  // `pending_qc` among them give "2 recent receipt(s) awaiting QA", whatever is typed.
  const toInspect = recent.filter(({ status }) => status === 'pending_qc').length;
  // Draft ids carry a prefix. Drafts and recent receipts come from separate reads, so a receipt
  // submitted in between could be in both, and the two rows would otherwise share an id.
  return [
    ...section(
      'AWAITING RECEIPT',
      'awaiting POs',
      'No purchase orders are awaiting receipt.',
      awaiting
        .filter((order) => occursIn(text, order.po_number, order.supplier_name))
        .map((order) => ({ id: order.id, kind: 'order', order })),
    ),
    ...section(
      'IN PROGRESS',
      'drafts',
      'No draft receipts in progress.',
      drafts
        .filter((receipt) => occursIn(text, receipt.grn_number, receipt.po_number, receipt.supplier_name))
        .map((receipt) => ({ id: `draft ${receipt.id}`, kind: 'draft', receipt })),
    ),
    {
      id: 'inspection',
      kind: 'inspection',
      text: toInspect
        ? `${toInspect} recent receipt(s) awaiting QA`
        : 'Inspect received goods, approve GRNs for billing',
    },
    ...section(
      'RECENT',
      'receipts',
      'No submitted receipts yet.',
      recent
        .filter((receipt) => occursIn(text, receipt.grn_number, receipt.po_number))
        .map((receipt) => ({ id: receipt.id, kind: 'recent', receipt })),
    ),
  ];
}
