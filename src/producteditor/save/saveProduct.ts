import { given } from '@/app/backend/columns';
import { messageOf } from '@/app/backend/failures';
import { S3_FOLDERS, uploadImageToS3 } from '@/app/backend/files/uploads';
import { createProduct, updateProduct } from '@/inventory/catalogue/products';
import { checkSkuExists } from '@/inventory/catalogue/skus';
import type { ProductInput } from '@/inventory/records';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import { showAlert } from '@/ui/asking/alerts';
import type { Draft } from '../form/draft';
import type { ProductFormData } from '../form/formData';
import { hasInitials, isStoredSku, makeSku } from '../sku/skuRules';
import { type Column, editedColumns, inputOf, photoName } from './productInput';

export interface Save {
  draft: Draft;
  form: ProductFormData;
  /** Taken or picked on this phone, and not uploaded yet. */
  photo: string | null;
  suppliers?: SupplierName[];
  /** The columns of all tries so far. One may have landed unseen, so a value that was set back must be sent too. */
  sent: Set<Column>;
  /** The save has made a SKU, which the form is to show. */
  onSku: (sku: string) => void;
}

/** Writes the product and answers whether that worked. What goes wrong on the way is told in alerts. */
export async function saveProduct(save: Save): Promise<boolean> {
  const { draft, sent } = save;
  const form = { ...save.form, sku: await settleSku(save) };
  const input = inputOf(form);
  const image = save.photo ? await upload(save.photo, input) : {};
  console.log(
    '[AddProduct] Saving product with low_stock_threshold:',
    input.low_stock_threshold,
    'formData.low_stock_threshold:',
    form.low_stock_threshold,
  );
  try {
    if (draft.isStored) {
      for (const column of editedColumns(draft.start, form)) sent.add(column);
      const changes = { ...given(input, [...sent]), ...image };
      console.log('[AddProduct] Updating product:', draft.id, changes);
      if (Object.keys(changes).length) await updateProduct(draft.id, changes);
    } else {
      await createProduct({ ...input, ...image, id: draft.id });
    }
    return true;
  } catch (error) {
    const failure = `Failed to ${draft.isStored ? 'update' : 'create'} product`;
    console.error(`${failure}:`, error);
    const message = messageOf(error, failure);
    if (isSkuTaken(message)) {
      const sku = await renewSku(save);
      showAlert('Duplicate SKU', `SKU conflict detected. Auto-adjusted to "${sku}". Please tap Save again.`);
    } else {
      showAlert('Error', message);
    }
    return false;
  }
}

const isSkuTaken = (message: string) =>
  message.includes('products_company_sku_unique') ||
  (message.includes('duplicate key') && message.includes('sku'));

async function renewSku({ draft, form, suppliers, onSku }: Save) {
  const sku = await makeSku(draft, form, suppliers);
  onSku(sku);
  return sku;
}

async function settleSku(save: Save): Promise<string> {
  const { draft, form } = save;
  const typed = form.sku.trim();
  if (isStoredSku(draft, form)) return typed;
  if (!typed) return hasInitials(form) ? renewSku(save) : '';
  if ((await checkSkuExists(typed, draft.id)) === null) return typed;
  const sku = await renewSku(save);
  showAlert('SKU Auto-Adjusted', `SKU was already taken. Adjusted to "${sku}".`);
  return sku;
}

async function upload(photo: string, input: ProductInput) {
  const result = await uploadImageToS3(photo, S3_FOLDERS.PRODUCTS, photoName(input));
  if (result.success) return { image_url: result.url };
  showAlert('Warning', 'Image upload failed, continuing without image');
  return {};
}
