import { insert, mayFail, type Write } from '@/app/backend/commit/writes';

interface Source {
  productId?: string | null;
  sourceType: string;
  sourceId?: string | null;
  lineRef?: string | null;
}

interface IdentityWorkItem extends Source {
  companyId: string;
  /** The barcode and the name by which the backend can recognise the goods. */
  facts: object;
}

const queueDedupeKey = ({ productId, sourceType, sourceId, lineRef }: Source) =>
  ['q', sourceType, sourceId || '-', lineRef || '-', productId || '-'].join('|');

/** Queues a new product, so that the backend can identify the goods. When that is refused, the product is still saved. */
export const enqueueIdentityWork = (item: IdentityWorkItem): Write =>
  mayFail([
    insert('product_identity_queue', {
      company_id: item.companyId,
      product_id: item.productId,
      source_type: item.sourceType,
      source_id: item.sourceId ?? null,
      source_line_ref: item.lineRef ?? null,
      facts: item.facts,
      dedupe_key: queueDedupeKey(item),
    }),
  ]);
