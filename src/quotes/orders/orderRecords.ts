/** A row of `sales_orders`. */
export interface SalesOrderRecord {
  id: string;
  company_id: string;
  order_number: string;
  order_date: string;
  quote_id: string | null;
  customer_id: string | null;
  business_model_id: string | null;
  status: string;
  /** Follows the order's invoices. */
  payment_status: string;
  original_price: number;
  discount_amount: number;
  /** A further discount, called the special discount. */
  waived_amount: number;
  taxable_amount: number;
  tax_amount: number;
  freight_charges: number;
  insurance_charges: number;
  order_other_charges: unknown;
  /** What the customer owes for the order. */
  grand_total: number;
  final_price: number;
  expected_delivery_date: string | null;
  shipping_address: string | null;
  notes: string | null;
  created_by: string | null;
  sales_representative_id: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
  customer?: OrderCustomer | null;
  items?: SalesOrderItemRecord[];
}

interface OrderCustomer {
  id: string;
  name: string;
  email: string | null;
  phone: string | null;
  address: string | null;
  city: string | null;
  status: string | null;
}

/** A row of `sales_order_items`. Discount, tax and amounts are those of the whole line. */
export interface SalesOrderItemRecord {
  id: string;
  company_id: string;
  order_id: string;
  product_id: string | null;
  custom_product_id: string | null;
  name: string;
  sku: string | null;
  description: string | null;
  quantity: number;
  quantity_delivered: number;
  unit_price: number;
  cost_price: number;
  discount_percentage: number;
  discount_amount: number;
  tax_percentage: number;
  tax_amount: number;
  taxable_amount: number;
  final_price: number;
  notes: string | null;
  supplier_id: string | null;
  operating_company_id: string | null;
}

interface OrderUser {
  id: string;
  name: string | null;
}

/** An order as the list shows it, with what its invoices have brought in. */
export interface SalesOrderListRow extends SalesOrderRecord {
  sales_rep: OrderUser | null;
  created_by_user: OrderUser | null;
  items: SalesOrderItemRecord[];
  items_count: number;
  total_paid: number;
  balance_due: number;
}
