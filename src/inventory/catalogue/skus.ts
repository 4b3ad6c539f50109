import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { literalPattern } from '@/app/backend/searchText';
import { encodeBase36_3, initialsOf, SEQUENCE_CODES } from './skuCodes';

/**
 * These functions propose a SKU that no other product has, deleted ones included. A colleague may take the same one before the product
 * is saved: then the backend refuses it, and the editor proposes another. Without an answer from the backend they propose one unchecked.
 */

function otherProducts(companyId: string, ownId?: string) {
  const query = supabase.from('products').select('id, name, sku').eq('company_id', companyId);
  return ownId ? query.neq('id', ownId) : query;
}

/** The taken SKUs that begin with these letters, in upper case. Null when they can't be read. */
async function skusBeginning(stem: string, ownId: string | undefined, caller: string) {
  const companyId = getCurrentCompanyId();
  if (!companyId) return null;
  try {
    const rows = await readAll<{ id: string; sku: string }>(() =>
      otherProducts(companyId, ownId).ilike('sku', `${literalPattern(stem)}%`),
    );
    return new Set(rows.map(({ sku }) => sku.toUpperCase()));
  } catch (error) {
    console.error(`[${caller}] Error:`, error);
    return null;
  }
}

/** The base, the product's initials and the lowest free sequence code. */
export async function getNextFullSku(base: string, productName: string, ownId?: string): Promise<string> {
  const stem = base ? `${base}-${initialsOf(productName)}` : initialsOf(productName);
  const taken = await skusBeginning(stem, ownId, 'getNextFullSku');
  if (!taken) return `${stem}01`;
  for (let number = 0; number < SEQUENCE_CODES; number++) {
    const sku = stem + encodeBase36_3(number);
    if (!taken.has(sku.toUpperCase())) return sku;
  }
  return stem + encodeBase36_3(Date.now());
}

/** No screen uses it yet. The older numbering: the base itself, else the base with the first free number. */
export async function getNextAvailableSku(base: string, ownId?: string): Promise<string> {
  const taken = await skusBeginning(base, ownId, 'getNextAvailableSku');
  if (!taken?.has(base.toUpperCase())) return base;
  for (let number = 1; number <= 999; number++) {
    if (!taken.has(`${base}-${number}`.toUpperCase())) return `${base}-${number}`;
  }
  return `${base}-${Date.now()}`;
}

/** The name of another product with this SKU, or null. */
export async function checkSkuExists(sku: string, ownId?: string): Promise<string | null> {
  const companyId = getCurrentCompanyId();
  if (!companyId) return null;
  const { data, error } = await otherProducts(companyId, ownId).eq('sku', sku).order('is_deleted').limit(1);
  if (error) console.error('[checkSkuExists] Error:', error);
  return data?.[0]?.name ?? null;
}
