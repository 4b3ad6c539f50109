const TARGETS: [types: string[], label: string, table: string][] = [
  [['purchase_invoice', 'invoice'], 'Vendor Bills (Payables)', 'vendor_bills'],
  [['goods_received_note', 'grn', 'delivery_note'], 'Goods Receipts', 'goods_receipts'],
  [['purchase_order'], 'Purchase Orders', 'purchase_orders'],
  [['expense_receipt', 'expense'], 'Expenses', 'expenses'],
  [['credit_note'], 'Vendor Credits', 'vendor_credits'],
];

/** What a document of this type becomes. The backend finds that out for itself; this is for the user. */
export function getTargetTable(type: string | null) {
  const [, label = 'Vendor Bills', table = 'vendor_bills'] =
    TARGETS.find(([types]) => types.includes(type?.toLowerCase() ?? '')) ?? [];
  return { label, table };
}
