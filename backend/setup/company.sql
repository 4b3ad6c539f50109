-- Enters a company with all that the app needs to know of it. Its people follow in employees.sql. Change what stands above "Nothing to
-- change below", and run the file once.
begin;

create temp table given on commit drop as select
  'Oak and Ash Furniture' as company, 'EUR' as currency, 'Europe/Berlin' as timezone, 'Germany' as country, 'Berlin' as city,
  'VAT' as tax_name, 19 as tax_rate, 30 as days_of_leave, 15 as days_of_sick_leave;

-- What products are sorted by: a category, and the kinds in it. Furniture that is made to order is made of these materials and finishes.
create temp table goods (category, kind) on commit drop as values
  ('Living room', 'Sofas'), ('Living room', 'Tables'), ('Bedroom', 'Beds'), ('Bedroom', 'Wardrobes');
create temp table makings (materials, finishes) on commit drop as values (array['Oak', 'Ash', 'Linen'], array['Natural', 'Oiled', 'Painted']);

-- Whether the roles decide on bills and leave; which discount they may give, in per cent; and what they may open, beside their own attendance
-- and leave. Whoever sells needs a discount of at least 1, since 0 means any. The words in capitals stand below.
-- Keep the roles that nobody has yet, and leave `admin`, the owner's, as it is. Of the others change the label, which people read, and not the
-- name, by which the app knows them. A new role for people who deliver has `driver` in its name.
create temp table access (role, label, approves, discount, screens) on commit drop as values
  ('sales_manager', 'Sales Manager', true, 20, 'SELLING DISPATCH frontoffice broadcast manufacturingqueue teamdashboard'),
  ('salesperson', 'Sales Consultant', false, 10, 'SELLING'),
  ('receptionist', 'Receptionist', false, 0,
    'frontoffice sessions customers customercreate leads followups reviews inventory products qrscanner orders'),
  ('cashier', 'Cashier', false, 0, 'cashiersettlement payments expenses invoices orders customers'),
  ('accountant', 'Accountant', true, 0, 'BILLS financehub transactions invoices payments expenses cashiersettlement quotes quotedetail
    orders customers inventory products compliancealerts'),
  ('warehouse', 'Warehouse Keeper', false, 0, 'STOCK DISPATCH receiving manufacturingqueue purchaseorders podetail createpo vendorreturns
    suppliers documentcapture orders'),
  ('purchaser', 'Purchaser', false, 0, 'BILLS manufacturingqueue createpo receiving inventory products qrscanner orders'),
  ('dispatcher', 'Dispatcher', false, 0, 'DISPATCH driverroute orders'),
  ('driver', 'Driver', false, 0, 'driverroute deliveries drivercollections'),
  ('hr_supervisor', 'HR Supervisor', true, 0, 'teamdashboard compliancealerts'),
  ('admin', 'admin', true, 40, 'SELLING BILLS DISPATCH STOCK frontoffice broadcast financehub transactions payments expenses cashiersettlement
    driverroute drivercollections manufacturingqueue createpo receiving teamdashboard compliancealerts');

-- What the words in capitals stand for. Everybody has OWN.
create temp table bundles (bundle, screens) on commit drop as values
  ('SELLING', 'customerselect salesbucket checkout customproduct qrscanner inventory products quotes quotedetail orders invoices customers
    customercreate mysessions sessions leads followups reviews'),
  ('BILLS', 'vendorbills vendorcredits vendorreturns documentinbox documentcapture purchaseorders podetail suppliers'),
  ('DISPATCH', 'deliveries deliveryassignment'),
  ('STOCK', 'inventory products addproduct editproduct qrscanner stockadjustment stocktransfer productmigration'),
  ('OWN', 'punch myschedule attendancehistory leaveapply leavelist payslip');

-- Nothing to change below.

do $$ begin
  if exists (select from companies join given on company = company_name) then raise exception 'This company is there already.'; end if;
end $$;
create temp table entered on commit drop as select gen_random_uuid() as company_id, * from given;
insert into companies (id, company_name, currency, timezone, country, city, fiscal_year_start, settings)
  select company_id, company, currency, timezone, country, city, 1, jsonb_build_object('currency', currency) from entered;

insert into roles (company_id, name, display_name) select company_id, role, label from entered, access;
create temp table held on commit drop as
  select company_id, roles.id as role_id, access.* from roles join entered using (company_id) join access on role = name;
insert into mobile_screen_permissions (company_id, role_id, screen_name, can_view, can_create, can_edit, can_delete, can_approve, data_scope)
  select distinct company_id, role_id, screen, true, true, true, role = 'admin', approves,
    case when role = 'salesperson' and screen in ('quotes', 'orders', 'invoices', 'customers', 'sessions', 'leads') then 'own' else 'all' end
  from held, regexp_split_to_table(screens || ' OWN', '\s+') word left join bundles on bundle = word,
    regexp_split_to_table(coalesce(bundles.screens, word), '\s+') screen;
insert into qr_scan_permissions (company_id, role_id, role_name, can_view_details, can_see_material, can_see_finish, can_see_size,
    can_add_to_bucket, can_apply_discount, max_discount_percent, can_see_cost_price, can_see_margin, can_see_supplier, can_adjust_stock,
    can_transfer_stock, can_edit_product)
  select company_id, role_id, role, true, true, true, true, screens like '%SELLING%', discount > 0, discount,
    role in ('admin', 'sales_manager', 'accountant', 'purchaser'), role in ('admin', 'sales_manager', 'accountant'),
    role in ('admin', 'sales_manager', 'accountant', 'purchaser', 'warehouse'),
    role in ('admin', 'warehouse'), role in ('admin', 'warehouse'), role in ('admin', 'warehouse')
  from held;
-- Without the tab "operations" the scanner adjusts and transfers stock only when it is opened from Inventory.
insert into mobile_navigation_configs (company_id, role_id, enabled_tabs, dashboard_persona_id, dashboard_persona)
  select company_id, role_id, '{home,operations,crm,sales}', role, jsonb_build_object('display_name', label) from held;

insert into modules (id, name, category) values ('settings', 'Settings', 'core'), ('sales', 'Sales', 'commerce'),
  ('crm', 'Customers', 'commerce'), ('inventory', 'Inventory', 'operations'), ('deliveries', 'Deliveries', 'operations'),
  ('purchasing', 'Purchasing', 'operations'), ('accounting', 'Accounting', 'finance'), ('workforce', 'Workforce', 'people')
  on conflict do nothing;
insert into company_modules (company_id, module_id) select company_id, modules.id from entered, modules;

insert into tax_configurations (company_id, tax_name, tax_rate) select company_id, tax_name, tax_rate from entered;
insert into product_categories (company_id, name, default_gst_rate)
  select distinct company_id, category, tax_rate from entered, goods;
insert into product_categories (company_id, name, default_gst_rate, parent_id)
  select company_id, kind, tax_rate, parent.id from goods join product_categories parent on name = category join entered using (company_id);
insert into product_materials (company_id, name) select company_id, unnest(materials) from entered, makings;
insert into product_finishes (company_id, name) select company_id, unnest(finishes) from entered, makings;
insert into warehouses (company_id, name, code, city, country, is_default)
  select company_id, 'Main Warehouse', 'MAIN', city, country, true from entered;

insert into chart_of_accounts (company_id, account_code, account_name, account_type, account_subtype, normal_balance, is_system_account)
  select company_id, chart.*, true from entered, (values
    ('1010', 'Cash on Hand', 'asset', 'cash', 'debit'),
    ('1020', 'Petty Cash', 'asset', 'cash', 'debit'),
    ('1110', 'Main Bank Account', 'asset', 'bank', 'debit'),
    ('1210', 'Trade Receivables', 'asset', 'receivable', 'debit'),
    ('1300', 'Inventory', 'asset', 'inventory', 'debit'),
    ('2110', 'Trade Payables', 'liability', 'payable', 'credit'),
    ('2500', 'VAT Payable', 'liability', 'other_liability', 'credit'),
    ('3100', 'Owner''s Capital', 'equity', 'capital', 'credit'),
    ('3400', 'Owner''s Drawings', 'equity', 'drawings', 'debit'),
    ('4100', 'Sales Revenue', 'revenue', 'sales_revenue', 'credit'),
    ('4500', 'Other Income', 'revenue', 'other_revenue', 'credit'),
    ('5001', 'Cost of Goods Sold - General', 'expense', 'cost_of_goods', 'debit'),
    ('5010', 'Purchases', 'expense', 'cost_of_goods', 'debit'),
    ('5030', 'Purchase Returns', 'expense', 'cost_of_goods', 'credit'),
    ('5110', 'Salaries & Wages', 'expense', 'salary_expense', 'debit'),
    ('5130', 'Rent Expense', 'expense', 'operating_expense', 'debit'),
    ('5140', 'Utilities', 'expense', 'operating_expense', 'debit'),
    ('5220', 'Fuel Expenses', 'expense', 'operating_expense', 'debit'),
    ('5320', 'Bank Charges', 'expense', 'interest_expense', 'debit'),
    ('5510', 'Inventory Write-off Expense', 'expense', 'other_expense', 'debit'),
    ('5999', 'Miscellaneous Expense', 'expense', 'other_expense', 'debit')) chart;
create temp table chart on commit drop as
  select company_id, id, account_code as code from chart_of_accounts join entered using (company_id);
insert into accounts (company_id, account_name, account_type, coa_id, is_default)
  select company_id, name, type, id, true from (values ('Till', 'cash', '1010'), ('Bank', 'bank', '1110')) one (name, type, code)
  join chart using (code);
insert into account_mappings (company_id, event_type, debit_account_id, credit_account_id)
  select debit.company_id, event, debit.id, credit.id from (values
    ('payment_received', '1010', '1210'), ('advance_receipt', '1010', '1210'), ('capital_contribution', '1010', '3100'),
    ('refund_received', '1010', '5030'), ('other_receipt', '1010', '4500'), ('payment_made', '2110', '1010'),
    ('expense_paid', '5999', '1010'), ('salary_paid', '5110', '1010'), ('owner_withdrawal', '3400', '1010'),
    ('loan_interest_paid', '5320', '1010'), ('refund_given', '1210', '1010'), ('petty_cash', '5999', '1020'),
    ('vendor_bill', '5010', '2110'), ('vendor_bill_tax', '2500', '2110'), ('inventory_writeoff', '5510', '1300'),
    ('inventory_gain', '1300', '4500'), ('cogs_recorded', '5001', '1300'), ('cogs_reversal', '1300', '5001')) rule (event, debited, credited)
  join chart debit on debit.code = debited join chart credit on credit.code = credited;
insert into expense_categories (company_id, category_name, category_code, coa_id)
  select company_id, name, short, id from (values ('Rent', 'RENT', '5130'), ('Utilities', 'UTIL', '5140'), ('Fuel', 'FUEL', '5220'),
    ('Salaries', 'SALA', '5110'), ('Miscellaneous', 'MISC', '5999')) one (name, short, code)
  join chart using (code);

insert into task_trigger_rules (company_id, rule_name, trigger_event, entity_type, due_date_offset_hours, custom_task_config, auto_assign_to_role_id)
  select entered.company_id, rule, event, 'goods_receipt', hours, config::jsonb, role_id from entered cross join (values
    ('Inspect received goods', 'goods_receipt.created', 'warehouse', 24, '{"title": "Inspect the goods of {receipt_number}",
      "priority": "high", "capability": "inspect_goods", "open_while": ["draft", "partial", "pending_qc"]}'),
    ('Bill received goods', 'goods_receipt.billable', 'accountant', 96, '{"title": "Record the vendor bill for {receipt_number}",
      "capability": "create_vendor_bill", "resolves_on": "vendor_bill.created", "open_while": ["approved"]}'))
    one (rule, event, role, hours, config)
  left join held using (role);
-- The buttons that lead from these tasks to their screens.
insert into internal.capability_presentations (company_id, capability, label, screen_route)
  select company_id, button.* from entered, (values ('inspect_goods', 'Quality Inspection', 'QualityInspection'),
    ('create_vendor_bill', 'Vendor Bills', 'VendorBills')) button;

insert into wos_departments (company_id, name) select company_id, 'Sales' from entered;
insert into wos_leave_types (company_id, name, code, annual_quota, is_paid)
  select company_id, type.* from entered, lateral (values ('Annual Leave', 'AL', days_of_leave, true),
    ('Sick Leave', 'SL', days_of_sick_leave, true), ('Unpaid Leave', 'UL', 0, false)) type;
commit;
