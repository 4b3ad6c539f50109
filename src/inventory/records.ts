/** A row of `products`. */
export interface ProductRecord {
  id: string;
  company_id: string;
  name: string;
  sku: string | null;
  barcode: string | null;
  description: string | null;
  /** The top-level category's name; `category_id` is the most specific one chosen. */
  category: string | null;
  subcategory: string | null;
  brand: string | null;
  category_id: string | null;
  material_id: string | null;
  finish_id: string | null;
  style_id: string | null;
  size_id: string | null;
  price_tier_id: string | null;
  supplier_id: string | null;
  hsn_code: string | null;
  tax_rate: number | null;
  cost_price: number | null;
  selling_price: number | null;
  mrp: number | null;
  max_discount_percent: number | null;
  image_url: string | null;
  images: unknown[] | null;
  qr_code_url: string | null;
  is_customizable: boolean | null;
  config_schema: object | null;
  track_inventory: boolean | null;
  low_stock_threshold: number | null;
  is_kit: boolean;
  status: 'active' | 'inactive' | 'discontinued';
  is_deleted: boolean;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string | null;
}

/** Summed over all warehouses. */
export interface StockTotals {
  total_stock: number;
  reserved_stock: number;
  available_stock: number;
}

export interface ProductWithStock extends ProductRecord, StockTotals {
  suppliers: { name: string } | null;
  supplier_name: string | null;
}

/** A product in the catalogue's list, with the columns that the list shows. */
export type ListedProduct = StockTotals &
  Pick<
    ProductWithStock,
    | 'id'
    | 'name'
    | 'sku'
    | 'barcode'
    | 'category'
    | 'image_url'
    | 'selling_price'
    | 'cost_price'
    | 'low_stock_threshold'
    | 'status'
    | 'is_deleted'
    | 'is_kit'
    | 'supplier_id'
    | 'created_at'
    | 'updated_at'
    | 'created_by'
    | 'suppliers'
    | 'supplier_name'
    | 'qr_code_url'
  >;

export interface ProductInput
  extends Partial<
    Omit<
      ProductRecord,
      | 'id'
      | 'company_id'
      | 'images'
      | 'qr_code_url'
      | 'config_schema'
      | 'is_kit'
      | 'is_deleted'
      | 'created_by'
      | 'updated_by'
      | 'created_at'
      | 'updated_at'
    >
  > {
  /** Made on the phone, so that a second try after a lost answer makes no second product. */
  id?: string;
  name: string;
}

/** A row of `warehouses`. */
export interface WarehouseRecord {
  id: string;
  company_id: string;
  name: string;
  code: string | null;
  warehouse_type: string;
  address_line1: string | null;
  address_line2: string | null;
  city: string | null;
  state: string | null;
  postal_code: string | null;
  country: string | null;
  manager_id: string | null;
  phone: string | null;
  email: string | null;
  is_default: boolean;
  /** Only the web application goes by this. The phone never removes more than a warehouse holds. */
  allows_negative_stock: boolean;
  is_active: boolean;
  created_by: string | null;
  created_at: string;
  updated_at: string;
}

export interface WarehouseInput
  extends Partial<Omit<WarehouseRecord, 'company_id' | 'created_by' | 'created_at' | 'updated_at'>> {
  name: string;
}

export interface WarehouseSummary extends WarehouseRecord {
  manager: { name: string } | null;
  manager_name: string | null;
  product_count: number;
  /** At cost. */
  total_stock_value: number;
}

/** A row of `warehouse_stock`: one product in one warehouse. */
export interface WarehouseStockRecord {
  id: string;
  company_id: string;
  product_id: string;
  warehouse_id: string;
  quantity_on_hand: number;
  quantity_reserved: number;
  /** Kept by the backend. */
  quantity_available: number;
  reorder_point: number;
  reorder_quantity: number;
  last_movement_at: string | null;
  updated_at: string;
  product?: ProductRecord | null;
  warehouse?: WarehouseRecord | null;
}

/** A row of `inventory_movements`. A stock row holds the sum of its movements. */
export interface InventoryMovementRecord {
  id: string;
  company_id: string;
  product_id: string;
  warehouse_id: string;
  movement_type: string;
  /** Positive into the warehouse, negative out of it. */
  quantity: number;
  quantity_before: number;
  quantity_after: number;
  reference_type: string | null;
  unit_cost: number;
  notes: string | null;
  created_by: string | null;
  created_at: string;
}
