import { requireCompanyId } from '@/app/backend/ownCompany';
import { useAppSelector } from '@/app/store';
import { useRead } from '@/ui/read/useRead';
import { fetchKitComponentIds } from '../catalogue/kits';
import { listProducts, withStock } from '../catalogue/products';
import { readCostedStock } from '../stock/stockLevels';
import { listWarehouses, withHoldings } from '../warehouses/warehouses';

export type Inventory = Awaited<ReturnType<typeof readInventory>>;

/** Reads products, warehouses and stock at once. The stock rows serve both the products' totals and the warehouses' values. */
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

/** The data of all three tabs in one read, so that their figures are of the same moment. */
export function useInventory() {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  return useRead({
    question: ['inventory', 'hub', companyId],
    read: readInventory,
    enabled: !!companyId,
    logAs: 'Failed to load inventory data:',
  });
}
