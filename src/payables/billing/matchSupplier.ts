import { readAll } from '@/app/backend/readAll';
import { suppliersOf } from '@/inventory/suppliers/supplierLookups';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import { findSupplierByName } from './findSupplierByName';

/** The id of the supplier whose name a scanned invoice carries. */
export async function matchSupplier(
  companyId: string,
  vendorName: string,
  find = findSupplierByName,
): Promise<string | undefined> {
  return find(vendorName, await readAll<SupplierName>(() => suppliersOf(companyId)))?.id;
}
