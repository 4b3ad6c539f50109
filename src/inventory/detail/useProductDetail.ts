/*
 * Reads one product for display and provides sharing and deleting it. The product and its
 * warehouse stock come from one read, a summary of its transactions from a second, and a kit's
 * components from a third that waits for the first to show it is a kit. Callers get the three
 * reads and one refresh that covers them. Deleting asks for confirmation first and leaves the
 * screen once it has succeeded.
 */
import { isNoRow, messageOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { shareText } from '@/platform/links/share';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { getKitComponents } from '../catalogue/kits';
import { deleteProduct, fetchProduct } from '../catalogue/products';
import type { ProductWithStock } from '../records';
import { fetchProductTransactionSummary } from '../stock/figures';
import { getProductWarehouseStock } from '../stock/stockLevels';
import { totalsOf } from '../stock/stockTotals';

/** Null when there is no such product. Its totals are those of the rows that are shown with it. */
async function readDetail(productId: string) {
  // An empty id ends here with null and asks the backend nothing; the counts below are held back
  // by the same test.
  if (!productId) return null;
  try {
    const [product, stock] = await Promise.all([
      fetchProduct(productId),
      getProductWarehouseStock(productId),
    ]);
    // The totals are spread last, so they replace any fields of the same name on the product.
    return { product: { ...product, ...totalsOf(stock) }, stock };
  } catch (error) {
    if (isNoRow(error)) return null;
    throw error;
  }
}

/** The counts and a kit's contents are read by themselves: the product shows without them. */
export function useProductDetail(productId: string) {
  const logAs = 'Failed to load product:';
  const question = ['inventory', 'product', productId];
  const detail = useRead({ question: [...question, 'stock'], read: () => readDetail(productId), logAs });
  // False until the product has loaded, so the components are read only once it is known to be a
  // kit.
  const isKit = !!detail.data?.product.is_kit;
  const kit = useRead({
    question: [...question, 'kit'],
    read: () => getKitComponents(productId),
    enabled: isKit,
    logAs,
  });
  const counts = useRead({
    question: [...question, 'counts'],
    read: () => fetchProductTransactionSummary(productId),
    enabled: !!productId,
    logAs,
  });
  const refresh = () => Promise.all([detail.refresh(), kit.refresh(), counts.refresh()]);
  return { detail, kit, counts, refresh };
}

export function shareProduct({ name, sku, selling_price, total_stock }: ProductWithStock) {
  const lines = [
    name,
    `SKU: ${sku || 'N/A'}`,
    `Price: ${formatCurrency(selling_price)}`,
    `Stock: ${total_stock}`,
  ];
  shareText({ title: name, message: lines.join('\n') }).catch((error) =>
    console.error('Failed to share:', error),
  );
}

export function useDeleteProduct({ id, name }: ProductWithStock) {
  const leave = useLeaveScreen();
  // The error handler is the second argument of then, so a failure in leaving the screen is not
  // reported as a failed deletion.
  const [remove, isDeleting] = useSingleRun(() =>
    deleteProduct(id).then(leave, (error) =>
      tellFailure(error, 'Error', messageOf(error, 'Failed to delete product')),
    ),
  );
  const ask = () =>
    showAlert('Delete Product', `Are you sure you want to delete "${name}"? This action cannot be undone.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => void remove() },
    ]);
  return [ask, isDeleting] as const;
}
