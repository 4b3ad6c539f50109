/** No screen uses this file yet. */

import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { failedTo, isPassing } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { askSuppliersByIds } from '@/inventory/suppliers/supplierLookups';
import { fetchDefaultOperatingCompany } from './operatingCompanies';

interface SupplierEntity {
  id: string;
  operating_company_id: string | null;
  supplier_group: EntityLink | EntityLink[] | null;
}

interface EntityLink {
  operating_company_id: string | null;
}

export async function getOperatingCompanyForSupplier(supplierId: string): Promise<string | null> {
  const companyId = getCurrentCompanyId();
  if (!companyId) return null;
  const { data, error } = await supabase.rpc('get_supplier_operating_company', {
    p_supplier_id: supplierId,
    p_company_id: companyId,
  });
  if (error) console.error('Error getting OC for supplier:', error);
  return data;
}

/**
 * The operating company that sells each supplier's goods: the supplier's own, else its group's, else the default. Throws without a
 * network, since a sale would be written for the wrong one.
 */
export async function getOperatingCompaniesForSuppliers(
  supplierIds: string[],
): Promise<Map<string, string | null>> {
  if (!supplierIds.length) return new Map();
  const { data, error } = await askSuppliersByIds<SupplierEntity>(
    supplierIds,
    'id, operating_company_id, supplier_group:supplier_groups(operating_company_id)',
  );
  if (isPassing(error)) throw failedTo('fetch suppliers', error);
  if (error) {
    console.error('Error fetching supplier OCs:', error);
    return new Map();
  }
  const fallback = (await fetchDefaultOperatingCompany())?.id ?? null;
  return new Map(
    data.map((supplier) => {
      const group = oneOf(supplier.supplier_group);
      return [supplier.id, supplier.operating_company_id || group?.operating_company_id || fallback];
    }),
  );
}
