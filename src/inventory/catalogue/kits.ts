/*
 * Reads the component lines of kits for the current company. Both readers start from one query
 * that leaves out inactive lines: the first gathers the component products over all kits, the
 * second gives one kit's lines in order, each with the SKU and cost price of its product.
 */
import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';

/** A line of a kit's bill of materials, which the office maintains. */
interface BomComponentRecord {
  id: string;
  company_id: string;
  parent_product_id: string;
  component_product_id: string;
  component_name: string;
  quantity: number;
  unit: string | null;
  cost_ratio: number | null;
  is_optional: boolean | null;
  sequence_order: number;
  is_active: boolean;
}

export interface KitComponent
  extends Pick<
    BomComponentRecord,
    'id' | 'component_product_id' | 'component_name' | 'quantity' | 'cost_ratio'
  > {
  component_sku: string | null;
  unit: string;
  cost_price: number;
  is_optional: boolean;
}

/**
 * The company filter sits here, so a query that does not start from this one has to add it itself.
 */
const activeLines = (companyId: string, columns: string) =>
  supabase.from('bom_components').select(columns).match({ company_id: companyId, is_active: true });

/** The products that are part of some kit. */
export async function fetchKitComponentIds(): Promise<Set<string>> {
  const companyId = getCurrentCompanyId();
  // Without a company the answer is an empty set, whereas getKitComponents requires one.
  if (!companyId) return new Set();
  const lines = await readAll<BomComponentRecord>(() => activeLines(companyId, 'id, component_product_id'));
  return new Set(lines.map((line) => line.component_product_id));
}

type Line = BomComponentRecord & { product: { sku: string | null; cost_price: number | null } | null };

export async function getKitComponents(kitId: string): Promise<KitComponent[]> {
  const companyId = requireCompanyId();
  // Two columns of a line hold product ids, so the join names the foreign key of the component;
  // otherwise it would be unclear which product is meant.
  const lines = await readAll<Line>(() =>
    activeLines(companyId, '*, product:products!bom_components_component_product_id_fkey(sku, cost_price)')
      .eq('parent_product_id', kitId)
      .order('sequence_order'),
  );
  // A line without a joined product stays in the list, with null as its SKU and 0 as its cost
  // price.
  return lines.map((line) => ({
    id: line.id,
    component_product_id: line.component_product_id,
    component_name: line.component_name,
    component_sku: line.product?.sku ?? null,
    quantity: Number(line.quantity),
    unit: line.unit || 'pcs',
    cost_ratio: line.cost_ratio,
    cost_price: Number(line.product?.cost_price) || 0,
    is_optional: line.is_optional ?? false,
  }));
}
