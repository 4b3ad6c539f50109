/** What the rows of all lookup tables have in common. */
interface Lookup {
  id: string;
  company_id: string;
  name: string;
  is_active: boolean;
}

/** With a `parent_id` it is a subcategory. */
export interface ProductCategoryRecord extends Lookup {
  slug: string | null;
  parent_id: string | null;
  icon: string | null;
  description: string | null;
  default_hsn_code: string | null;
  default_gst_rate: number | null;
  allowed_material_groups: string[] | null;
  allowed_finish_groups: string[] | null;
  sort_order: number;
}

interface PriceFactor extends Lookup {
  description: string | null;
  /** The factor by which it changes the cost: 1.2 makes the product 20% dearer. */
  cost_modifier: number;
  sort_order: number;
}

export interface ProductMaterialRecord extends PriceFactor {
  material_group: string | null;
}

export interface ProductFinishRecord extends PriceFactor {
  finish_group: string | null;
}

export interface ProductStyleRecord extends Lookup {
  description: string | null;
}

export interface ProductSizeRecord extends Lookup {
  category_id: string | null;
  dimensions: Record<string, unknown>;
}

export interface ProductPriceTierRecord extends Lookup {
  min_price: number;
  /** Null for no upper bound. */
  max_price: number | null;
  description: string | null;
}

export interface ProductLookupOptions {
  categories: (ProductCategoryRecord & { parent_name: string | null })[];
  materials: ProductMaterialRecord[];
  finishes: ProductFinishRecord[];
  styles: ProductStyleRecord[];
  sizes: (ProductSizeRecord & { category_name?: string | null })[];
  features: unknown[];
  price_tiers: ProductPriceTierRecord[];
}
