-- The foreign keys that a query may join by name. In a hosted project any other one can be called anything, so here it gets a name that
-- nobody would guess: a query names its column instead, as in `roles!role_id`.
do $$
declare
  key record;
begin
  for key in select conrelid::regclass as table, conname, oid from pg_constraint
  where contype = 'f' and connamespace = 'public'::regnamespace and conparentid = 0 and conname not in (
    'account_mappings_credit_account_id_fkey', 'account_mappings_debit_account_id_fkey', 'bom_components_component_product_id_fkey',
    'cod_settlements_driver_id_fkey', 'cod_settlements_settled_by_fkey', 'crm_leads_assigned_to_fkey', 'crm_leads_created_by_fkey',
    'customer_visits_customer_id_fkey', 'customer_visits_logged_by_fkey', 'customer_visits_session_id_fkey',
    'customers_assigned_sales_rep_id_fkey', 'customers_created_by_fkey', 'delivery_notes_driver_id_fkey',
    'expense_categories_coa_id_fkey', 'goods_receipts_linked_document_id_fkey', 'goods_receipts_purchase_order_id_fkey',
    'goods_receipts_supplier_id_fkey', 'goods_receipts_warehouse_id_fkey', 'invoices_customer_id_fkey', 'invoices_sales_order_id_fkey',
    'purchase_order_items_product_id_fkey', 'purchase_order_items_sales_order_item_id_fkey',
    'purchase_orders_operating_company_id_fkey', 'purchase_orders_supplier_id_fkey', 'purchase_orders_warehouse_id_fkey',
    'quotes_created_by_fkey', 'sales_orders_created_by_fkey', 'sales_orders_sales_representative_id_fkey',
    'sales_sessions_salesman_worker_id_fkey', 'task_activities_created_by_fkey', 'task_attachments_uploaded_by_fkey',
    'task_comments_user_id_fkey', 'tasks_assigned_to_fkey', 'tasks_created_by_fkey', 'transactions_account_id_fkey',
    'transactions_customer_id_fkey', 'transactions_expense_category_id_fkey', 'transactions_invoice_id_fkey',
    'transactions_supplier_id_fkey', 'vendor_bill_items_product_id_fkey', 'vendor_bill_items_purchase_order_item_id_fkey',
    'vendor_bills_goods_receipt_id_fkey', 'vendor_bills_purchase_order_id_fkey', 'vendor_bills_supplier_id_fkey',
    'wos_designations_reports_to_designation_id_fkey', 'wos_leave_applications_leave_type_id_fkey',
    'wos_leave_applications_worker_id_fkey', 'wos_workers_department_id_fkey'
  ) loop
    execute format('alter table %s rename constraint %I to %I', key.table, key.conname, 'key_' || key.oid);
  end loop;
end $$;
