import { fetchSuppliersNamedLike } from '@/inventory/suppliers/supplierLookups';
import { findSupplierByName, firstWord } from './findSupplierByName';

/** The id of the supplier whose name a scanned invoice carries. */
export async function matchSupplier(companyId: string, vendorName: string): Promise<string | undefined> {
  const word = firstWord(vendorName);
  return word
    ? findSupplierByName(vendorName, await fetchSuppliersNamedLike(companyId, word))?.id
    : undefined;
}
