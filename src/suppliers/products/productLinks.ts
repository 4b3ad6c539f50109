/*
 * Reads and writes the rows of supplier_products, each of which joins a supplier to a product on
 * certain terms. Both reads build on activeLinks, which leaves out unlinked rows and puts
 * preferred ones first. Unlinking only clears is_active, so the row stays. New links get defaults
 * for missing terms, whereas an update touches just the columns it is given.
 */
import { supabase } from '@/app/backend/client';
import { emptyAsNull, pickDefined } from '@/app/backend/columns';
import { isDuplicate } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { DEFAULT_CURRENCY } from '@/app/company/tenantCurrency';
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { insertRelation, type RelationRecord, updateActive, updateOwn } from '../relations/relationRows';

/**
 * Columns in which an emptied text is stored as null. A column added here also becomes part of
 * Terms and can be updated.
 */
const TEXTS = [
  'contract_start_date',
  'contract_end_date',
  'contract_reference',
  'vendor_sku',
  'vendor_product_name',
] as const;
/**
 * An update passes these on as they are, so a lead time of 0 stays 0 and a null clears the figure.
 */
const FIGURES = ['cost_price', 'discount_percentage', 'moq', 'lead_time_days', 'warranty_months'] as const;
/**
 * The currency stands apart from TEXTS, so an update doesn't turn an empty one into null.
 */
type Terms = Record<(typeof TEXTS)[number] | 'currency', string | null> &
  Record<(typeof FIGURES)[number], number | null> & { is_preferred: boolean };

export interface LinkedProduct {
  id: string;
  name: string;
  sku: string | null;
}

export interface SupplierProductLinkRecord extends RelationRecord, Terms {
  product_id: string;
  is_active: boolean;
  updated_at: string;
  updated_by: string | null;
  /** Comes with a supplier's list. */
  product?: LinkedProduct | null;
}

/**
 * The cost is the one term without a default, hence required and not nullable here.
 */
interface LinkInput extends Partial<Terms> {
  supplier_id: string;
  product_id: string;
  cost_price: number;
}

const table = 'supplier_products';

/**
 * The preferred flag is the first sort key; an order added by a caller only sorts within the
 * preferred and within the others. is_active comes last in the match, so a caller can't override
 * it.
 */
const activeLinks = (columns: string, match: object) =>
  supabase
    .from(table)
    .select(columns)
    .match({ ...match, is_active: true })
    .order('is_preferred', { ascending: false });

/**
 * Reads all links unless a limit or an offset is given. A limit of 0 counts as none.
 */
export async function fetchSupplierProducts(
  supplierId: string,
  { limit, offset = 0 }: { limit?: number; offset?: number } = {},
): Promise<SupplierProductLinkRecord[]> {
  // A function and not a finished query, as readAll and the paged branch each build their own from
  // it.
  const links = () =>
    activeLinks('*, product:products(id, name, sku)', { supplier_id: supplierId }).order('created_at', {
      ascending: false,
    });
  if (!limit && !offset) return readAll(links);
  // The id settles ties in created_at, which could otherwise put a row on two pages or on none.
  // Both ends of the range are included: offset 40 with 20 rows asks for 40 to 59.
  const { data } = await links()
    .order('id')
    .range(offset, offset + (limit || 20) - 1)
    .throwOnError()
    .overrideTypes<SupplierProductLinkRecord[], { merge: false }>();
  return data ?? [];
}

/** No screen uses it yet. Who supplies a product: the preferred supplier, then the cheapest. */
export const fetchProductSuppliers = (productId: string) =>
  readAll<SupplierProductLinkRecord & { supplier: Pick<SupplierRecord, 'id' | 'name' | 'code'> }>(() =>
    activeLinks('*, supplier:suppliers(id, name, code)', {
      product_id: productId,
      company_id: getUserAndCompany().companyId,
    }).order('cost_price'),
  );

/** Each product has one preferred supplier: a new one takes the flag from the former. */
export const linkProductToSupplier = ({ supplier_id, ...input }: LinkInput, id = newId()) =>
  insertRelation<SupplierProductLinkRecord>(
    table,
    { id, supplier_id, subject: ['product_id'] },
    {
      ...emptyAsNull(input, [...TEXTS, 'warranty_months']),
      product_id: input.product_id,
      cost_price: input.cost_price,
      currency: input.currency || DEFAULT_CURRENCY,
      discount_percentage: input.discount_percentage || 0,
      moq: input.moq || 1,
      lead_time_days: input.lead_time_days || 7,
      is_preferred: input.is_preferred ?? false,
      is_active: true,
    },
  ).catch((error) => {
    // Other failures go on untouched, so that callers can still tell them apart.
    if (!isDuplicate(error)) throw error;
    // The original error stays available as the cause.
    throw new Error('This product is already linked to this supplier', { cause: error });
  });

/** The supplier and the product of a link never change. */
export const updateSupplierProduct = async (
  id: string,
  changes: Partial<Terms>,
  known?: SupplierProductLinkRecord,
) =>
  updateActive<SupplierProductLinkRecord>(
    table,
    { id },
    {
      ...emptyAsNull(pickDefined(changes, TEXTS)),
      ...pickDefined(changes, [...FIGURES, 'currency', 'is_preferred']),
    },
    { known, stamps: { updated_by: getUserAndCompany().userId } },
  );

/**
 * The terms remain in the inactive row, but neither read returns it any more.
 */
export async function unlinkProductFromSupplier(id: string): Promise<void> {
  await updateOwn(table, id, { is_active: false });
}

/**
 * The product is matched along with the link's id, so the two have to belong together. The flag of
 * the former supplier isn't cleared here, though the tests rely on its being gone after the call.
 */
export const setPreferredSupplier = (product_id: string, id: string) =>
  updateActive(table, { id, product_id }, { is_preferred: true });
