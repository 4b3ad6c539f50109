/*
 * Turns the input for a made-to-order product into one `custom_products` row and commits it.
 * `createCustomProduct` has `customProductRow` build the whole row first, with the signed-in user
 * and company in it, and then hands that row to `commitOnce` under its own id. Details with a key
 * in `KEPT_ELSEWHERE` stay out of the stored JSON, so the two row types overlap only in part. A
 * failure on the way comes back as an answer with `success: false` and is not thrown.
 */
import { commitOnce } from '@/app/backend/commit/commitRecord';
import { insert } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { failedAnswer } from '../failedAnswer';

/** How a made-to-order item is to be made. All keys are always there: what was not chosen is null, or empty, or 1. */
export interface CustomProductSpec {
  category_id: string | null;
  category_name: string;
  subcategory_id: string | null;
  subcategory_name: string;
  material_id: string | null;
  material_name: string;
  material_modifier: number;
  finish_id: string | null;
  finish_name: string;
  finish_modifier: number;
  supplier_id: string | null;
  supplier_name: string;
  color: string;
  dimensions: string;
  notes: string;
  estimated_delivery_days: number;
}

/** A row of `custom_products`. Of the specification it keeps what has no column of its own. */
export interface CustomProductRecord {
  id: string;
  name: string;
  sku: string | null;
  cost_price: number | null;
  selling_price: number | null;
  estimated_delivery_days: number | null;
  supplier_id: string | null;
  category_id: string | null;
  subcategory_id: string | null;
  material_id: string | null;
  finish_id: string | null;
  /**
   * Partial, because rows written here hold at most `color`, `dimensions` and `notes` of the known
   * keys. Names and modifiers have to be found again through the ids.
   */
  specifications: Partial<CustomProductSpec> | null;
  created_at: string;
}

interface CustomProductInput {
  /** Made on the phone, so that a second try after a lost answer writes no second product. */
  id?: string;
  name: string;
  sku?: string;
  description?: string;
  supplierId?: string | null;
  costPrice: number;
  sellingPrice: number;
  estimatedDeliveryDays?: number;
  categoryId?: string | null;
  subcategoryId?: string | null;
  materialId?: string | null;
  finishId?: string | null;
  specifications?: Partial<CustomProductSpec>;
}

/**
 * Keys that are dropped from the stored JSON. The names and modifiers go too, although the row has
 * no column for them: it carries only the ids they belong to.
 */
const KEPT_ELSEWHERE: ReadonlySet<string> = new Set([
  'category_id',
  'category_name',
  'subcategory_id',
  'subcategory_name',
  'material_id',
  'material_name',
  'material_modifier',
  'finish_id',
  'finish_name',
  'finish_modifier',
  'supplier_id',
  'supplier_name',
  'estimated_delivery_days',
]);

/**
 * Builds the row without writing it. Empty texts and ids become null, while the two prices pass
 * unchanged, so a price of 0 stays 0. Missing delivery days become 30, and so does 0, because `||`
 * is used: 0 gives 30, 14 stays 14.
 */
export function customProductRow(input: CustomProductInput) {
  const { userId, companyId } = getUserAndCompany();
  const specifications = Object.entries(input.specifications ?? {}).filter(
    ([key]) => !KEPT_ELSEWHERE.has(key),
  );
  return {
    id: input.id ?? newId(),
    company_id: companyId,
    name: input.name,
    sku: input.sku || null,
    description: input.description || null,
    supplier_id: input.supplierId || null,
    cost_price: input.costPrice,
    selling_price: input.sellingPrice,
    estimated_delivery_days: input.estimatedDeliveryDays || 30,
    category_id: input.categoryId || null,
    subcategory_id: input.subcategoryId || null,
    material_id: input.materialId || null,
    finish_id: input.finishId || null,
    specifications: Object.fromEntries(specifications),
    created_by: userId,
  };
}

/** No screen uses it yet. */
export async function createCustomProduct(
  input: CustomProductInput,
): Promise<{ success: boolean; customProductId?: string; error?: string; cause?: unknown }> {
  try {
    // Inside the `try`, so that an error while the row is built also becomes an answer. Without
    // `input.id` each call gets a fresh id, and a second try then counts as another product.
    const row = customProductRow(input);
    await commitOnce(row.id, row, [insert('custom_products', row)]);
    return { success: true, customProductId: row.id };
  } catch (error) {
    return failedAnswer(error, 'Failed to create custom product', 'Failed to create custom product:');
  }
}
