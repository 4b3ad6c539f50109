import { requireCompanyId } from '@/app/backend/ownCompany';
import { useAppSelector } from '@/app/store';
import { useRead } from '@/ui/read/useRead';
import { fetchKitComponentIds } from '../catalogue/kits';
import { listProducts, withStock } from '../catalogue/products';
import { readCostedStock } from '../stock/stockLevels';
import { listWarehouses, withHoldings } from '../warehouses/warehouses';

export type Inventory = Awaited<ReturnType<typeof readInventory>>;

/** The stock rows are read once, for the products and for the warehouses. */
async function readInventory() {
  const companyId = requireCompanyId();
  const [products, warehouses, stock, kitComponentIds] = await Promise.all([
    listProducts(companyId),
    listWarehouses(),
    readCostedStock(companyId),
    fetchKitComponentIds(),
  ]);
  return {
    products: withStock(products, stock),
    warehouses: withHoldings(warehouses, stock),
    kitComponentIds,
  };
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
