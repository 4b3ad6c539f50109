import { roundToCents } from '@/ui/amounts/money';
import type { CustomProductRecord, CustomProductSpec } from './customProducts';

/** What a made-to-order item is put together from, in the order in which it is asked. */
export const KINDS = ['category', 'subcategory', 'material', 'finish', 'supplier'] as const;
export type Kind = (typeof KINDS)[number];

export const byKind = <Value>(of: (kind: Kind) => Value) =>
  Object.fromEntries(KINDS.map((kind) => [kind, of(kind)])) as Record<Kind, Value>;

/** An entry of one of the company's lists. */
export interface LookupEntry {
  id: string;
  name: string;
  icon?: string | null;
  description?: string | null;
  /** Of a type: its category. */
  parent_id?: string | null;
  parent_name?: string;
  /** Of a material or finish: a factor on cost, recorded with the item and never applied to a price. */
  cost_modifier?: number;
  group?: string | null;
  /** Of a category: the groups of materials and finishes that go with it. */
  allowed_material_groups?: string[] | null;
  allowed_finish_groups?: string[] | null;
}

export type LookupLists = Record<Kind, LookupEntry[]>;

/** The item under construction. */
export interface CustomProductDraft {
  choices: Record<Kind, LookupEntry | null>;
  color: string;
  dimensions: string;
  quantity: number;
  /** Null while the field is empty. */
  costPrice: number | null;
  sellingPrice: number | null;
  notes: string;
  estimatedDays: number;
}

export const NO_DRAFT: CustomProductDraft = {
  choices: { category: null, subcategory: null, material: null, finish: null, supplier: null },
  color: '',
  dimensions: '',
  quantity: 1,
  costPrice: null,
  sellingPrice: null,
  notes: '',
  estimatedDays: 30,
};

/**
 * The item after a choice. Choosing another category clears the type, which belongs to the old one; choosing a type also chooses its
 * category.
 */
export function withChoice(
  draft: CustomProductDraft,
  kind: Kind,
  entry: LookupEntry | null,
  lists?: LookupLists,
): CustomProductDraft {
  const choices = { ...draft.choices, [kind]: entry };
  if (kind === 'category' && entry?.id !== draft.choices.category?.id) choices.subcategory = null;
  if (kind === 'subcategory' && entry) {
    choices.category = lists?.category.find(({ id }) => id === entry.parent_id) ?? choices.category;
  }
  return { ...draft, choices };
}

/** A new draft after an earlier item. What its specification does not name comes from the lists, by the row's ids. */
export function draftOf(product: CustomProductRecord, lists: LookupLists): CustomProductDraft {
  const spec = product.specifications ?? {};
  const choice = (kind: Kind): LookupEntry | null => {
    const id = spec[`${kind}_id`] || product[`${kind}_id`];
    const entry = lists[kind].find((listed) => listed.id === id);
    const name = spec[`${kind}_name`] || entry?.name;
    if (!name) return null;
    const modifier = kind === 'material' || kind === 'finish' ? spec[`${kind}_modifier`] : undefined;
    return { ...entry, id: id ?? '', name, cost_modifier: modifier ?? entry?.cost_modifier };
  };
  return {
    choices: byKind(choice),
    color: spec.color ?? '',
    dimensions: spec.dimensions ?? '',
    quantity: 1,
    costPrice: product.cost_price || null,
    sellingPrice: product.selling_price || null,
    // Without a category it was named by hand, in a quote. The new item is named after its choices, so its maker reads the old name here.
    notes: [!product.category_id && product.name, spec.notes].filter(Boolean).join(', '),
    estimatedDays: spec.estimated_delivery_days || product.estimated_delivery_days || 30,
  };
}

export function specOf({ choices, ...draft }: CustomProductDraft): CustomProductSpec {
  const { category, subcategory, material, finish, supplier } = choices;
  return {
    category_id: category?.id || null,
    category_name: category?.name ?? '',
    subcategory_id: subcategory?.id || null,
    subcategory_name: subcategory?.name ?? '',
    material_id: material?.id || null,
    material_name: material?.name ?? '',
    material_modifier: material?.cost_modifier ?? 1,
    finish_id: finish?.id || null,
    finish_name: finish?.name ?? '',
    finish_modifier: finish?.cost_modifier ?? 1,
    supplier_id: supplier?.id || null,
    supplier_name: supplier?.name ?? '',
    color: draft.color,
    dimensions: draft.dimensions,
    notes: draft.notes,
    estimated_delivery_days: draft.estimatedDays,
  };
}

/** Of one unit, as it will be stored; 0 while there is none. */
export const priceOf = ({ sellingPrice }: CustomProductDraft) => roundToCents(sellingPrice ?? 0);

export const buildProductName = ({ choices, color }: CustomProductDraft) =>
  [(choices.subcategory ?? choices.category)?.name, choices.material?.name, choices.finish?.name, color]
    .filter(Boolean)
    .join(' - ');

export function generateCustomSku({ choices }: CustomProductDraft): string {
  const start = (name = '') => name.slice(0, 3).toUpperCase();
  const number = String(Math.floor(Math.random() * 10_000)).padStart(4, '0');
  return `CSTM-${start(choices.category?.name)}-${choices.material ? start(choices.material.name) : 'XXX'}-${number}`;
}
