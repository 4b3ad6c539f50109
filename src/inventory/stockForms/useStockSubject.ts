import { useId, useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import { fetchProduct } from '../catalogue/products';
import type { ListedProduct } from '../records';
import { getProductWarehouseStock } from '../stock/stockLevels';
import { totalsOf } from '../stock/stockTotals';
import { listWarehouses } from '../warehouses/warehouses';

export type StockSubject = ReturnType<typeof useStockSubject>;

/**
 * Reads what a stock form shows: the product that the route names or the user picks, its stock in each warehouse, and the warehouses.
 * When the user comes back to the screen, stock and warehouses are read again, and the chosen product stays.
 */
export function useStockSubject(productId: string | undefined, logAs: string) {
  // Each form has its own cache entry, so that it never opens with figures that an earlier form has read.
  const question = ['inventory', 'form', useId()];
  const given = useRead({
    question: [...question, 'product', productId],
    read: async () => (productId ? fetchProduct(productId) : null),
    fresh: true,
    logAs,
  });
  const warehouses = useRead({ question: [...question, 'warehouses'], read: listWarehouses, logAs });
  const [picked, pick] = useState<ListedProduct>();
  const product = picked ?? given.data ?? null;
  const stockOf = picked?.id ?? productId ?? '';
  const stock = useRead({
    question: [...question, 'stock', stockOf],
    read: () => getProductWarehouseStock(stockOf),
    enabled: !!stockOf,
    logAs: 'Failed to load stock:',
  });

  const reads = [given, warehouses];
  const waiting =
    reads.find(({ status }) => status === 'failed') ?? reads.find(({ status }) => status === 'loading');
  const retry = () => {
    for (const read of [...reads, stock]) if (read.error) read.retry();
  };
  // The stock comes first, since without it the form shows only dashes.
  const failed = [stock, warehouses].find(({ error }) => error);
  return {
    /** The read that is still loading or has failed, without which the form can't be shown. */
    waiting: waiting && { status: waiting.status, error: waiting.error, retry },
    /** The failed read that is reported above the form. One is enough, since they usually fail together. */
    failed: failed && { status: failed.status, error: failed.error, retry },
    product,
    pick,
    warehouses,
    stock,
    totalStock: stock.data ? totalsOf(stock.data).total_stock : product?.total_stock,
  };
}
