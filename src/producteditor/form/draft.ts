import { fetchProduct } from '@/inventory/catalogue/products';
import type { ProductRecord } from '@/inventory/records';
import { formOf, type ProductFormData } from './formData';

/** The product that a form is about. */
export interface Draft {
  /** A new product gets its id before it is saved; see `useNewRecord`. */
  id: { readonly current: string };
  /** The product as the form read it; null for a new one. */
  stored: ProductRecord | null;
  /** The form as it opened. */
  start: ProductFormData;
}

export const newDraft = (id: Draft['id'], start: ProductFormData): Draft => ({ id, stored: null, start });

export async function loadProductForEdit(productId: string): Promise<Draft> {
  const product = await fetchProduct(productId);
  const { id, name, low_stock_threshold, total_stock } = product;
  console.log('[AddProduct] Loaded product for edit:', { id, name, low_stock_threshold, total_stock });
  const start = formOf(product);
  console.log('[AddProduct] Setting formData.low_stock_threshold to:', start.low_stock_threshold);
  return { id: { current: id }, stored: product, start };
}
