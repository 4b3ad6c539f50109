import { causeOf, messageOf } from '@/app/backend/failures';
import { S3_FOLDERS, uploadImageToS3 } from '@/app/backend/files/uploads';
import { createProduct, updateProduct } from '@/inventory/catalogue/products';
import { checkSkuExists } from '@/inventory/catalogue/skus';
import type { ProductInput } from '@/inventory/records';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import { showAlert } from '@/ui/asking/alerts';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import type { Draft } from '../form/draft';
import type { ProductFormData } from '../form/formData';
import { isNameLongEnough, isStoredSku, makeSku } from '../sku/skuRules';
import { inputOf, photoName, type productEdits } from './productInput';

interface Save {
  draft: Draft;
  form: ProductFormData;
  /** Finds what the user has changed of a stored product. */
  editsIn: ReturnType<typeof productEdits>;
  /** The file of a new photo on this phone, or null. */
  photo: string | null;
  /** The addresses of photos that were uploaded by earlier presses, so that none is uploaded twice. */
  uploaded: Map<string, string>;
  suppliers?: SupplierName[];
  /** Called with a SKU that was made while saving, to show it in the form. */
  onSku: (sku: string) => void;
}

/** Thrown when a colleague has just saved another product with this SKU. By then the form shows a new SKU, and the user can save again. */
class SkuTaken extends Error {}

/**
 * Saves the product with its photo. If its SKU is taken it gets another one. When that happens, or the photo can't be uploaded, an alert
 * says so and the product is saved all the same. Answers null when the user chose to keep what a colleague has changed.
 */
export async function saveProduct(save: Save): Promise<unknown> {
  const { draft, editsIn } = save;
  const form = { ...save.form, sku: await settleSku(save) };
  const input = inputOf(form);
  const image = save.photo ? await upload(save.photo, save.uploaded, input) : {};
  console.log(
    '[AddProduct] Saving product with low_stock_threshold:',
    input.low_stock_threshold,
    'formData.low_stock_threshold:',
    form.low_stock_threshold,
  );
  const id = draft.id.current;
  try {
    if (!draft.stored) return await createProduct({ ...input, ...image, id });
    const changes = { ...editsIn(form), ...image };
    console.log('[AddProduct] Updating product:', id, changes);
    if (!Object.keys(changes).length) return draft.stored;
    return await replaceIfAgreed(draft.stored, (known) => updateProduct(id, changes, known));
  } catch (error) {
    if (!isSkuTaken(messageOf(error))) throw error;
    const sku = await renewSku(save);
    throw new SkuTaken(`SKU conflict detected. Auto-adjusted to "${sku}". Please tap Save again.`, {
      cause: error,
    });
  }
}

/** The title and the text of the alert after a refused save. */
export const refusalOf = (error: unknown, failure: string): [string, string] => [
  causeOf(error, SkuTaken) ? 'Duplicate SKU' : 'Error',
  messageOf(error, failure),
];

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
  if (isStoredSku(draft, form)) return form.sku;
  if (!typed) return isNameLongEnough(form) ? renewSku(save) : '';
  if ((await checkSkuExists(typed, draft.id.current)) === null) return typed;
  const sku = await renewSku(save);
  showAlert('SKU Auto-Adjusted', `SKU was already taken. Adjusted to "${sku}".`);
  return sku;
}

async function upload(photo: string, uploaded: Save['uploaded'], input: ProductInput) {
  const known = uploaded.get(photo);
  if (known) return { image_url: known };
  const result = await uploadImageToS3(photo, S3_FOLDERS.PRODUCTS, photoName(input));
  if (result.success) {
    uploaded.set(photo, result.url);
    return { image_url: result.url };
  }
  showAlert('Warning', 'Image upload failed, continuing without image');
  return {};
}
