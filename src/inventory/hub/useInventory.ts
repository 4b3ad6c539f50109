import { useAppSelector } from '@/app/store';
import { useRead } from '@/ui/read/useRead';
import { fetchKitComponentIds } from '../catalogue/kits';
import { fetchProducts } from '../catalogue/products';
import { fetchWarehouses } from '../warehouses/warehouses';

export type Inventory = Awaited<ReturnType<typeof readInventory>>;

async function readInventory() {
  const [products, warehouses, kitComponentIds] = await Promise.all([
    fetchProducts(),
    fetchWarehouses(),
    fetchKitComponentIds(),
  ]);
  return { products, warehouses, kitComponentIds };
}

/** One answer for all three tabs, so that their figures belong together. */
export function useInventory() {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  return useRead({
    question: ['inventory', 'hub', companyId],
    read: readInventory,
    enabled: !!companyId,
    logAs: 'Failed to load inventory data:',
  });
}
