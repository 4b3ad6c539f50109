import { useTenant } from '@/app/useTenant';
import { fetchProductLookupOptions, hasProductLookupData } from '@/inventory/lookups/lookups';
import { fetchSuppliersForProducts } from '@/inventory/suppliers/suppliers';
import { useRead } from '@/ui/read/useRead';

export type Lists = ReturnType<typeof useLists>;

/** Reads the lists that the pickers offer. In a company without categories there are none, and the category is typed as text. */
export function useLists() {
  const companyId = useTenant().id;
  const lookups = useRead({
    question: ['product lookups', companyId],
    read: async () => ((await hasProductLookupData()) ? fetchProductLookupOptions() : null),
    logAs: 'Failed to load lookup data:',
  });
  const suppliers = useRead({
    question: ['suppliers', 'for products', companyId],
    read: fetchSuppliersForProducts,
    logAs: 'Failed to load suppliers:',
  });
  return { lookups, suppliers };
}
