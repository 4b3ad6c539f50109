import { supabase } from '@/app/backend/client';
import { isDuplicate } from '@/app/backend/failures';

interface Source {
  productId?: string | null;
  sourceType: string;
  sourceId?: string | null;
  lineRef?: string | null;
}

export interface IdentityWorkItem extends Source {
  companyId: string;
  /** What identifies the goods. */
  facts: object;
}

export const queueDedupeKey = ({ productId, sourceType, sourceId, lineRef }: Source) =>
  ['q', sourceType, sourceId || '-', lineRef || '-', productId || '-'].join('|');

/** Leaves a product for the backend to match with others of its kind. One source queues one product once. */
export async function enqueueIdentityWork(item: IdentityWorkItem): Promise<void> {
  const { error } = await supabase.from('product_identity_queue').insert({
    company_id: item.companyId,
    product_id: item.productId,
    source_type: item.sourceType,
    source_id: item.sourceId ?? null,
    source_line_ref: item.lineRef ?? null,
    facts: item.facts,
    dedupe_key: queueDedupeKey(item),
  });
  if (error && !isDuplicate(error)) throw new Error(error.message, { cause: error });
}
